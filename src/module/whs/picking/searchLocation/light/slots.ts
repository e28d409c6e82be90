import type { AllocatedProduct } from '@/module/whs/data/picking/records'
import { orderOf } from '../../shared/run/pickDetails'

/** One light of the controller, and the order that is tied to it. */
export interface Slot {
  /** 1 to 12. */
  Index: number
  /** The order has cartons. */
  flag: boolean
  /** The picker has confirmed the order on this light. */
  IsConfirm: boolean
  /** Empty: the slot is free. */
  VoucherConcern: string
}

export const slotCount = 12

function freeSlot(Index: number): Slot {
  return { Index, flag: false, IsConfirm: false, VoucherConcern: '' }
}

export function isFree({ VoucherConcern }: Slot): boolean {
  return VoucherConcern === ''
}

export function lstbluetoothSOInit(): Slot[] {
  return Array.from({ length: slotCount }, (_, index) => freeSlot(index + 1))
}

/** Each order of the lines takes a free slot: one with cartons the last, any other the first. Without one it stays dark. */
export function placed(slots: Slot[], lines: Pick<AllocatedProduct, 'VoucherConcernList' | 'QuantityUnit'>[]): Slot[] {
  const table = [...slots]
  for (const order of new Set(lines.map((line) => orderOf(line).trim()))) {
    const flag = lines.some((line) => orderOf(line).trim() === order && line.QuantityUnit === 'Thùng')
    const place = flag ? table.findLastIndex(isFree) : table.findIndex(isFree)
    if (place >= 0) table[place] = { ...table[place]!, flag, VoucherConcern: order }
  }
  return table
}

export function freed(slots: Slot[], order: string): Slot[] {
  return slots.map((slot) => (slot.VoucherConcern === order.trim() ? freeSlot(slot.Index) : slot))
}

/** The lowest of the order's slots. */
export function slotOf(slots: Slot[], order: string): number | undefined {
  return slots.find(({ VoucherConcern }) => VoucherConcern === order.trim())?.Index
}
