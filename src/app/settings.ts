/**
 * What a deployment decides. The file `settings.json` beside the start page holds exactly this. Those in use lack what
 * comes new, so it has to be optional, also under `servers`, or to have a preset in `defaults`.
 */
export interface Settings {
  /** Base addresses, without a closing slash; the app appends each service's fixed path. */
  servers: {
    /** Mobile web services. */
    mobile: string
    /** Sign-on service. */
    signOn: string
    /** The online half of the app. */
    online: string
    /** Warehouse web services. */
    warehouse: string
    /** Logistics API. */
    logistics: string
    /** Gateway that stands before the logistics API. */
    gateway: string
    /** Evaluation service on the distribution centre's own network. */
    local: string
    /** Print service on the distribution centre's own network. */
    print: string
    /** A second print service that serves some of the stores; absent: `print` serves them all. */
    secondPrint?: string
    /** Pictures of products and returned devices; needed by the modules that show them. */
    images?: string
    /** The intranet portal, whose file store holds the attachments of mails; absent: none can be downloaded. */
    portal?: string
    /** The customer-relations web site, whose map shows where an order goes; absent: no map is offered. */
    customerSite?: string
  }
  /** Whole address of the content-update manifest. */
  contentUpdate: string
  /** Host whose port 443 tells whether the internet can be reached. While it doesn't answer, the queue stands still. */
  internetCheckHost: string
  /** Passphrase of the staff identity codes; that of their issuer. */
  identityCodePassphrase: string
  /** Access key of the scales behind the stores' print boxes. */
  scaleServiceKey: string
  /** Sender id under which Android devices register for push notifications. */
  pushSenderId?: string
  /** Maps of the delivery run. */
  maps?: {
    /** Address of the map's pictures, with "{z}", "{x}" and "{y}" in it; absent: pins stand on a plain ground. */
    tiles?: string
    /** Base address of a service with OSRM's `table` and `route` calls; absent: no run can be taken. */
    routing?: string
    /** Base address of the directions in the maps app; absent: the phone is handed a "geo:" address. */
    directions?: string
  }
  picking: {
    /** Location id to which the scanner, the light and the plain voice screens book their picks. */
    outputLocation: number
    /** Ids of the packing units that count as cartons in wholesale picking. */
    cartonUnits: number[]
  }
  /** Whole address of a service that tells a device its public address as `ip`; absent: no store can be reviewed. */
  publicAddressLookup?: string
  /** Address that takes the pages visited; empty: they aren't reported. */
  analyticsAddress: string
  /** Tracking id under which they are reported. */
  analyticsId: string
  /** The error log goes to the mobile web services; absent: it stays on the phone. */
  uploadErrorLog?: boolean
  /** Display names of the built-in work stores by store id. */
  storeNames: Record<string, string>
  /** Whose workers needn't count a shelf when they refill from it: these stores, and on one screen those of these brands. */
  countExempt: { stores: number[]; brands: number[] }
  /** A place that the workers of a store may scan in place of any suggested pick shelf. */
  putOverrides: { store: number; symbol: string; locationId: number }[]
  /** Ids of the areas whose pick shelves share a buffer shelf: those whose codes differ in the last part, or of one name. */
  bufferAreas: { bySymbol: number[]; byName: number[] }
  /** How the addresses of product pictures begin. The codes between floor worker and forklift driver leave it out. */
  UrlProductImage?: string
  /** What a plain browser passes for. */
  platform: string
  /** Mobile web services that let only a new enough app sign in. */
  productionServers?: string[]
  /** User name of the app stores' reviewers, who read no Vietnamese. */
  reviewAccount?: string
  /** Feature modules that add routes of their own. */
  modules: string[]
}

const required = ['contentUpdate', 'internetCheckHost', 'identityCodePassphrase'] as const

const defaults: Omit<Settings, 'servers' | (typeof required)[number]> = {
  scaleServiceKey: '',
  picking: { outputLocation: 3069, cartonUnits: [5, 504, 984] },
  analyticsAddress: '',
  analyticsId: '',
  storeNames: {},
  countExempt: { stores: [1488, 4100], brands: [8] },
  putOverrides: [{ store: 4100, symbol: 'CC-100', locationId: 283314 }],
  bufferAreas: {
    bySymbol: [286221, 286226, 286227, 286220, 286222, 286224, 286225, 286228, 286229, 286223, 286230, 286231, 229402],
    byName: [266328, 285327, 285330, 285331, 285451, 285452],
  },
  platform: 'Android',
  modules: [],
}

const servers = ['mobile', 'signOn', 'online', 'warehouse', 'logistics', 'gateway', 'local', 'print'] as const

/** Why the settings can't be used, in words for the person who installs the app. */
export class SettingsError extends Error {}

export function readSettings(text: string): Settings {
  let given: Partial<Settings> | null
  try {
    given = JSON.parse(text)
  } catch {
    throw new SettingsError('Tệp settings.json không phải là JSON hợp lệ.')
  }
  const missing = [
    ...servers.filter((name) => !isText(given?.servers?.[name])).map((name) => `servers.${name}`),
    ...required.filter((name) => !isText(given?.[name])),
  ]
  if (missing.length > 0) throw new SettingsError(`Tệp settings.json thiếu: ${missing.join(', ')}.`)
  return completed(given, defaults) as Settings
}

/** Each member that isn't given is as in `preset`. */
function completed(given: unknown, preset: unknown): unknown {
  if (typeof preset !== 'object' || Array.isArray(preset)) return given ?? preset
  const members = { ...(given as Record<string, unknown> | null) }
  for (const [name, value] of Object.entries(preset!)) members[name] = completed(members[name], value)
  return members
}

function isText(value: unknown): value is string {
  return typeof value === 'string' && value !== ''
}
