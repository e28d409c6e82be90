import type { App } from '@/app/App'
import type { MainGroup, SubGroup } from '@/module/whs/data/picking/operations/orders'

const key = 'objPicking'

/** A picking code with what the server said of it. */
export interface PickingCode {
  /** The code itself. */
  voucherConcern: string
  /** Its orders, joined by commas. */
  lstVoucher: string
  /** Where their goods are brought. The server may not have said it: see `knowsOutputLocation`. */
  intOutputLocationID: number
}

export interface GroupedCode extends PickingCode {
  lstMainGroup: MainGroup[]
  lstSubGroup: SubGroup[]
}

/**
 * The code that any wholesale screen loaded last; null once it was finished, undefined when there never was one. Groups
 * are never read back: who holds them may have changed.
 */
export function storedPicking(app: App): PickingCode | null | undefined {
  const { $localstorage } = app
  return $localstorage.get(key) === null ? undefined : $localstorage.getTwice<PickingCode>(key)
}

export function storePicking(app: App, record: PickingCode | GroupedCode | null): void {
  app.$localstorage.setTwice(key, record)
}
