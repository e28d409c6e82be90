import type { App } from '@/app/App'
import { Cache_AppVersion } from '@/app/storageKeys'
import type { Folder } from '@/device/storage/files'

/** The digits of a version side by side, read as one number: "2.8.01" gives 2801. No version gives 0. */
export function versionDigits(version: string | null | undefined): number {
  return Number.parseInt((version ?? '').replaceAll('.', ''), 10) || 0
}

/** Folder of the files that the app shares with its online half, which follows the same rule. */
export function deviceFolder(app: App): Folder {
  return app.root.IsAndroid && versionDigits(app.$localstorage.get(Cache_AppVersion)) > 2800 ? 'data' : 'root'
}
