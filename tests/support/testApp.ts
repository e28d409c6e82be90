import { App } from '@/app/App'
import type { Settings } from '@/app/settings'
import { MemoryDevice } from './memoryDevice'

export const testSettings: Settings = {
  servers: {
    mobile: 'https://mobile.test',
    signOn: 'https://signon.test',
    online: 'https://online.test',
    warehouse: 'https://warehouse.test',
    logistics: 'https://logistics.test',
    gateway: 'https://gateway.test',
    local: 'http://local.test',
    print: 'http://print.test',
  },
  contentUpdate: 'https://updates.test/updates/manifest.json',
  internetCheckHost: 'internet.test',
  identityCodePassphrase: 'abcde',
  scaleServiceKey: 'scale-key',
  analyticsAddress: '',
  analyticsId: '',
  picking: { outputLocation: 3069, cartonUnits: [5, 504, 984] },
  storeNames: { 1488: 'Kho Bình Dương', 1522: 'Kho Sóng Thần' },
  countExempt: { stores: [], brands: [] },
  putOverrides: [],
  bufferAreas: { bySymbol: [], byName: [] },
  platform: 'Android',
  modules: [],
}

/** Stands for the servers: gets each request, gives the JSON of the answer, or a `Response` of its own. */
export type Servers = (url: string, request: { method: string; headers: Headers; body: unknown }) => unknown

/** The real App on a phone in memory. `device`, `visited` and `requests` show what it did. */
export function testApp({
  device = new MemoryDevice(),
  servers = () => null,
  settings = {},
}: { device?: MemoryDevice; servers?: Servers; settings?: Partial<Settings> } = {}) {
  const requests: { url: string; body: unknown; headers: Headers }[] = []
  const visited: string[] = []
  // The clone keeps changes to nested settings from reaching later tests. Overrides replace whole
  // top-level keys, so a given `picking` must be complete.
  const app = new App({
    device,
    settings: { ...structuredClone(testSettings), ...settings },
    pages: {
      open: (path) => visited.push(path),
      replace: (path) => visited.push(path),
      back: () => visited.push('back'),
      mayLeave: async () => true,
    },
    fetch: async (url, init) => {
      const headers = new Headers(init?.headers)
      const body = decoded(init?.body, headers)
      requests.push({ url: String(url), body, headers })
      // Lets an aborted request fail even when `servers` never answers. Without a signal it stays
      // pending, and the answer alone decides.
      const givenUp = new Promise((_, reject) => init?.signal?.addEventListener('abort', reject))
      const answer = await Promise.race([
        servers(String(url), { method: init?.method ?? 'GET', headers, body }),
        givenUp,
      ])
      // Null and undefined both become the JSON `null` with status 200, so another status needs a
      // `Response`.
      return answer instanceof Response ? answer : new Response(JSON.stringify(answer ?? null))
    },
  })
  // Possible only now: the App is built with the device, and the device then gets the App's own
  // `fetch`.
  device.fetch = app.fetch
  return { app, device, requests, visited }
}

/** The fields of a form or the JSON of a text. */
function decoded(body: BodyInit | null | undefined, headers: Headers): unknown {
  // Tested by type first, because the headers passed in need not name the form type for such a
  // body.
  if (body instanceof URLSearchParams) return Object.fromEntries(body)
  if (typeof body !== 'string') return undefined
  return headers.get('Content-Type') === 'application/x-www-form-urlencoded'
    ? Object.fromEntries(new URLSearchParams(body))
    : JSON.parse(body)
}
