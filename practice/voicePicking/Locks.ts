import type { AreaRow } from '@/module/whs/data/picking/records'
import type { Person } from '../common/people'

interface Lock {
  order: string
  areaId: number
  holder: Person
  since: string
}

/** Which picker has which area of an order. */
export class Locks {
  held: Lock[] = []

  /** All of the areas or none: throws when a colleague has one. */
  take(order: string, areaIds: number[], holder: Person): void {
    const there = this.held.filter((lock) => lock.order === order && areaIds.includes(lock.areaId))
    const foreign = there.find((lock) => lock.holder.UserName !== holder.UserName)
    if (foreign) throw new Error(`Khu vực đang được ${foreign.holder.UserName} - ${foreign.holder.FullName} lấy hàng`)
    const since = new Date().toLocaleString('vi-VN')
    const free = areaIds.filter((id) => !there.some(({ areaId }) => areaId === id))
    this.held.push(...free.map((areaId) => ({ order, areaId, holder, since })))
  }

  /** Without `areaIds`, all that the user holds. */
  giveBack(order: string, userName: string, areaIds?: number[]): void {
    const goes = (lock: Lock) =>
      lock.order === order && lock.holder.UserName === userName && (areaIds?.includes(lock.areaId) ?? true)
    this.held = this.held.filter((lock) => !goes(lock))
  }

  /** The area's row with who has it. */
  mark(order: string, area: AreaRow): AreaRow {
    const lock = this.held.find((one) => one.order === order && one.areaId === area.LOCATIONID)
    return { ...area, USERLOCK: lock?.holder.UserName, FULLNAME: lock?.holder.FullName, LOCKEDDATE: lock?.since }
  }
}
