import { sum } from '@/lib/exact'
import { bundles } from '@/lib/lists'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { orderOf } from '../../shared/run/pickDetails'
import { slotOf, type Slot } from './slots'

// What is said to the controller of the lights, and what it answers. Items of one kind are joined by ",".

/** One order's lines at a stop, and the slot that shows them. */
export interface Light {
  slot: number
  lines: RequestProduct[]
}

/** One for each order that has a slot, in the order of the lines. */
export function lightsOf(lines: RequestProduct[], slots: Slot[]): Light[] {
  return bundles(lines, orderOf).flatMap((ofOrder) => {
    const slot = slotOf(slots, orderOf(ofOrder[0]!))
    return slot ? { slot, lines: ofOrder } : []
  })
}

/** Each slot shows the end of its order's code and waits: "a1.0101". */
export function confirmationText(waiting: Slot[]): string {
  return waiting.map(({ Index, VoucherConcern }) => `a${Index}.${VoucherConcern.slice(-4)}`).join(',')
}

const packLetters: Record<string, string> = { Thùng: 'P', Lốc: 'L' }

/** In packs where nothing loose goes with them: "1.24,12.2P". */
export function quantityText(lights: Light[]): string {
  const item = (light: Light) => {
    const packs = light.lines.map((line) => line.ConvertQuantityUnit)
    if (!packs.every(({ ExchangeQuantity, BasicQuantity }) => ExchangeQuantity > 0 && BasicQuantity <= 0))
      return inBaseUnits(light)
    const letter = packLetters[packs[0]!.ExchangeQuantityUnitName?.trim() ?? ''] ?? ''
    return `${light.slot}.${sum(packs, ({ ExchangeQuantity }) => ExchangeQuantity)}${letter}`
  }
  return lights.map(item).join(',')
}

/** What is still to do once a slot is done: the last first, and all in base units. */
export function restText(lights: Light[]): string {
  return lights.toReversed().map(inBaseUnits).join(',')
}

function inBaseUnits({ slot, lines }: Light): string {
  return `${slot}.${sum(lines, (line) => line.InstockQuantity * line.ExchangeQuantity)}`
}

export function offText(slots: number[]): string {
  return slots.map((slot) => '0.' + slot).join(',')
}

/** The slots that a text of quantities names. */
export function slotsIn(text: string): number[] {
  return text.split(',').map((item) => Number.parseInt(item, 10))
}

/** `slot` is NaN where the frame names none. Of several answers in one frame only the first counts. */
export type Answer = { kind: 'confirmed' | 'picked'; slot: number } | { kind: 'broken' }

export function readFrame(frame: string): Answer {
  if (frame.includes('a')) return { kind: 'confirmed', slot: Number.parseInt(frame.split('.')[1] ?? '', 10) }
  return frame.split(',')[0]!.includes('.') ? { kind: 'picked', slot: slotsIn(frame)[0]! } : { kind: 'broken' }
}
