import type { InternetServer } from './internetServer'
import type { NativeServices } from './nativeShell'
import { browserGeoLocationClient } from './position'
import type { DeviceCipher } from './storage/DeviceCipher'
import type { KeyValueStore } from './storage/keyValueStore'
import type { WebView } from './webView'

/** Route that the online half leaves for the app, as JSON: a name, or `[]` for none in particular. */
const handOverKey = 'switchpage_module'

/** Stands in for the shell's services in a plain browser, as far as the app needs them there. */
export function browserServices(storage: KeyValueStore, webView: WebView, cipher: DeviceCipher | null): NativeServices {
  const leave = ({ url }: { url: string }) => webView.leaveFor(url)
  const services: Record<string, Record<string, (argument: never) => unknown>> = {
    SwitchPage: {
      SwitchOnline: leave,
      SwitchOffline: leave,
      CheckRedirectUrl() {
        const left = storage.getItem(handOverKey)
        storage.removeItem(handOverKey)
        return left === null ? null : JSON.parse(left)
      },
    },
    InternetChecker: {
      CheckInternet,
      ExitApp: () => webView.exit(),
    },
    GeoLocationClient: browserGeoLocationClient,
    ZORVINotification: {
      setBadge: (count: number) => navigator.setAppBadge(count),
    },
    ...(cipher && {
      ZORVITextSecurity: {
        Encode: (rows: SecuredText[]) => secure(rows, (text) => cipher.encrypt(text)),
        Decode: (rows: string) => secure(JSON.parse(rows), (text) => cipher.decrypt(text)),
      },
    }),
  }
  return {
    async exec(service, action, args) {
      const run = services[service]?.[action]
      if (!run) throw `Không có dịch vụ ${service}.${action}`
      return run(args[0] as never)
    },
  }
}

/** A page can't open a connection of its own, so any answer to a request counts. */
async function CheckInternet({ serverAddress, serverTCPport, timeoutMS }: InternetServer): Promise<string> {
  const address = serverAddress.includes('/') ? serverAddress : `https://${serverAddress}:${serverTCPport}`
  // The files kept on the device answer GET alone.
  const request = fetch(address, {
    method: 'HEAD',
    mode: 'no-cors',
    cache: 'no-store',
    signal: AbortSignal.timeout(timeoutMS),
  })
  return request.then(
    () => 'OK',
    () => 'FAILED',
  )
}

interface SecuredText {
  key: string
}

async function secure(rows: SecuredText[], change: (text: string) => Promise<string>): Promise<string> {
  return JSON.stringify(await Promise.all(rows.map(async ({ key }) => ({ key, value: await change(key) }))))
}
