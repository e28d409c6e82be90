import { inFramedList } from '@/lib/framedList'

/** The newest released version, as the server describes it. */
export interface ServerVersion {
  /** "2.9.10" */
  Version: string
  /** Every store has to upgrade. */
  IsUpgradeAll?: boolean
  /** The stores that have to, framed by commas. */
  StoreIDList?: string
}

/** The version that a platform can install; empty on one without an installer. Packages for iOS are numbered in five characters. */
export function installableVersion(platform: string, Version: string): string {
  switch (platform.toLowerCase()) {
    case 'android':
    case 'windowsphone':
      return Version
    case 'ios':
      return Version.trim().slice(0, 5)
    default:
      return ''
  }
}

/** Is `version` newer than `installed`? Compared number by number: 1.5.10 is older than 1.6.0. */
export function isNewer(version: string, installed: string): boolean {
  const [ours, others] = [numbers(version), numbers(installed)]
  const changed = ours.findIndex((number, place) => number !== (others[place] ?? 0))
  return changed >= 0 && ours[changed]! > (others[changed] ?? 0)
}

function numbers(version: string): number[] {
  return version.split('.').map((part) => Number.parseInt(part, 10) || 0)
}

/** The version that this store's devices have to be upgraded to; empty when there is none. */
export function dueVersion(server: ServerVersion, platform: string, installed: string, storeId?: number): string {
  const version = installableVersion(platform, server.Version)
  const due =
    version &&
    installed &&
    isNewer(version, installed) &&
    (server.IsUpgradeAll || inFramedList(server.StoreIDList, storeId))
  return due ? version : ''
}
