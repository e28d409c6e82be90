import type { App } from '@/app/App'
import { Cache_AppVersion } from '@/app/storageKeys'

/** Asks the phone which version is installed, and keeps it for those who can't wait for the answer. */
export async function readAppVersion({ device, $localstorage }: App): Promise<void> {
  $localstorage.set(Cache_AppVersion, await device.appVersion.read())
}
