import { failureText } from '@/app/failures'
import { queueUnreadable } from '@/module/whs/shared/gates/syncTexts'

/** What tells the two screens apart that pick by sub-group. */
export interface Profile {
  title: string
  /** Loose lines are left for another screen. */
  onlyCartons: boolean
  /** Milliseconds; see `PickRun`. */
  sameShelfCover: number
  /** What the picker reads when the unsent work can't be counted. */
  notCounted: (reason: unknown) => string
}

export const allGoods: Profile = {
  title: 'LẤY HÀNG SỈ',
  onlyCartons: false,
  sameShelfCover: 0,
  notCounted: failureText,
}

export const cartonsOnly: Profile = {
  title: 'LẤY HÀNG SỈ (chẵn)',
  onlyCartons: true,
  sameShelfCover: 2_000,
  notCounted: () => queueUnreadable,
}
