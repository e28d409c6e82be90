import type { DeviceCipher } from './DeviceCipher'
import type { KeyValueStore } from './keyValueStore'
import { browserGeoLocationClient } from './position'
import type { WebView } from './webView'

/** Services of the native shell, called by name. */
export interface NativeServices {
  /** Rejects with the service's own failure, or with a text when there is no such service. */
  exec(service: string, action: string, args: unknown[]): Promise<unknown>
}

declare global {
  interface Window {
    /** The bridge of the shell that hosts the page; absent in a plain browser. */
    nativeShell?: {
      /** Resolves when the services can be called. */
      ready: Promise<unknown>
      exec(success: (answer: unknown) => void, failure: (error: unknown) => void, service: string, action: string, args: unknown[]): void
    }
  }
}

export function isInShell(): boolean {
  return window.nativeShell !== undefined
}

export const shellServices: NativeServices = {
  exec: (service, action, args) => new Promise((resolve, reject) => window.nativeShell!.exec(resolve, reject, service, action, args)),
}

interface InternetServer {
  /** Host name, or in a plain browser a whole address. */
  serverAddress: string
  serverTCPport: number
  timeoutMS: number
}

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
  const request = fetch(address, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: AbortSignal.timeout(timeoutMS) })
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
