import type { App } from '@/app/App'
import type { Settings } from '@/app/settings'
import { internetServer, type InternetServer } from '@/device/internetServer'

/** What an operation sends to its native service: the action's name, then its arguments. */
type Call<Answer = unknown> = [action: string, ...args: unknown[]] & { answers?: Answer }

type Operations = Record<string, (this: Settings, ...given: never[]) => Call>

type Plugin<Rows extends Operations> = {
  [Name in keyof Rows]: Rows[Name] extends (this: Settings, ...given: infer Given) => Call<infer Answer>
    ? (...given: Given) => Promise<Answer>
    : never
}

/**
 * The script side of one of the maker's plugins in the native shell: `app.use(InternetChecker).CheckInternet()`.
 * Every operation rejects with whatever the native service reports. The rows see the app's settings as `this`.
 */
function plugin<Rows extends Operations>(service: string, rows: Rows): new (app: App) => Plugin<Rows> {
  return class {
    constructor({ device, settings }: App) {
      const operations = Object.entries(rows).map(([name, row]) => [
        name,
        (...given: never[]) => {
          const [action, ...args] = row.apply(settings, given)
          return device.native.exec(service, action, args)
        },
      ])
      Object.assign(this, Object.fromEntries(operations))
    }
  } as new (app: App) => Plugin<Rows>
}

/** Hands the user over between the online and the offline half of the app. */
export const ZORVISwitchUrl = plugin('SwitchPage', {
  SwitchOnline: (target: { url: string }) => ['SwitchOnline', target],
  SwitchOffline: (target: { url: string }) => ['SwitchOffline', target],
  /** Route that the online half chose, without "#/"; an empty list when it chose none, nothing when it handed nobody over. */
  CheckRedirectUrl: (): Call<string | [] | null | undefined> => ['CheckRedirectUrl'],
})

export const InternetChecker = plugin('InternetChecker', {
  /** "OK" when the server can be reached in time. */
  CheckInternet(this: Settings, server?: InternetServer): Call<string> {
    const { serverAddress, serverTCPport, timeoutMS } = server ?? internetServer(this.internetCheckHost)
    return ['CheckInternet', { serverAddress, serverTCPport, timeoutMS }]
  },
  /** Closes the app. */
  ExitApp: () => ['ExitApp'],
  GetStatusNetwork: () => ['GetStatusNetwork'],
})

/** The number on the app's icon. The plugin's own object is called so. */
export const bage = plugin('ZORVINotification', {
  setBadge: (badge: number) => ['setBadge', badge],
})

/** The shell's position client, on every platform but iOS. */
export const zorvigeolocation = plugin('GeoLocationClient', {
  /** 1 when the device's location service is on, 0 when it is off. */
  checkGPS: () => ['checkGPS'],
  /** Latitude and longitude in degrees with a comma between; empty when no position is known. */
  getCurrentLocation: () => ['getCurrentLocation'],
  /** Opens the device's location settings. */
  showSetting: () => ['showSetting'],
  init: () => ['init'],
  startService: () => ['startService'],
  stopService: () => ['stopService'],
  restartService: () => ['restartService'],
})

// No page uses the plugins from here on.

/** Both answer the JSON text of [{`key`: the text given, `value`: the other form}]. */
export const ZORVITextSecurity = plugin('ZORVITextSecurity', {
  Encode: (strArray: { key: string }[]): Call<string> => ['Encode', strArray],
  /** Takes the JSON text of such a list. */
  Decode: (strArray: string): Call<string> => ['Decode', strArray],
})

export const ZORVI_Utils = plugin('ZORVIUtils', {
  changeUrl: (url: string) => ['changeUrl', { url }],
  muteVolume: () => ['muteVolume'],
  unMuteVolume: () => ['unMuteVolume'],
})

/** Single sign-on of the maker's apps. */
export const KaltuSSO = plugin('KaltuSSO', {
  login: (arrayItem: unknown) => ['login', arrayItem],
})

export const ZORVIGetDeviceId = plugin('ZORVIGetDeviceId', {
  call: (_phone?: unknown) => ['GetDeviceId', {}],
})

// The next three open a sibling app: point of sale, phone, work.

export const ZORVICallTamvo = plugin('ZORVICallTamvo', {
  callSivra: (arrayItem: unknown) => ['callSivra', arrayItem],
})

export const ZORVICallKesmi = plugin('ZORVICallKesmi', {
  call: (phone: unknown) => ['call', { phone }],
})

export const ZORVICallDovra = plugin('ZORVICallDovra', {
  callDovra: (arrayItem: unknown) => ['callDovra', arrayItem],
})

export const ZORVICamera = plugin('ZORVICamera', {
  callcamera: () => ['callcamera', {}],
})

export const CameraStreamPlugin = plugin('CameraStreamPlugin', {
  start: () => ['start'],
  stop: () => ['stop'],
})

export const ZORVISilentCamera = plugin('SilentShot', {
  /** `destinationType` 0 is a file's address, `cameraDirection` 1 the front camera; 0 counts as not given. */
  takePicture: (
    quality?: number,
    destinationType?: number,
    targetWidth?: number,
    targetHeight?: number,
    cameraDirection?: number,
  ) => [
    'takePicture',
    {
      quality: quality || 80,
      destinationType: destinationType || 0,
      targetWidth: targetWidth || 320,
      targetHeight: targetHeight || 480,
      cameraDirection: cameraDirection || 1,
    },
  ],
  checkFrontCamera: () => ['checkFrontCamera'],
  checkPermission: () => ['checkPermission'],
})

export const ZORVISmartlock = plugin('ZORVISmartlock', {
  scanlock: (arrayItem: unknown) => ['scan', arrayItem],
  connectlock: (arrayItem: unknown) => ['connect', arrayItem],
  disconnectlock: (arrayItem: unknown) => ['disconnect', arrayItem],
  lockandunlock: (arrayItem: unknown) => ['lockandunlock', arrayItem],
  fingerprintlock: (arrayItem: unknown) => ['fingerprint', arrayItem],
})

export const ZORVIGetSpeedTest = plugin('ZORVIGetSpeedTest', {
  callspeedtest: () => ['callspeedtest', {}],
})

/** Captures identity papers. */
export const HyperSnapSDK = plugin('HyperSnapSDK', {
  HyperSnapSDK: (type: unknown) => ['HyperSnapSDK', { type }],
})

/** The bank's payment software. */
export const MbBankSDK = plugin('MbBankSDK', {
  MbBankSDK: (arrayItem: unknown) => ['MbBankSDK', arrayItem],
})
