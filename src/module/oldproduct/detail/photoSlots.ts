import type { PhotoRow } from '../shared/records'

export interface PhotoSlot extends PhotoRow {
  /** The reviewer has marked the photo as faulty. */
  ISIMAGEERROR: boolean
}

export const slotHeadings: Record<string, string> = {
  1: '1. Hình mặt trước',
  2: '2. Hình mặt sau',
  3: '3. Hình phụ kiện',
  4: '4. Hình chụp tự do',
}

const noPhoto = -1

export const holdsPhoto = (slot: PhotoSlot) => slot.IMAGEID !== noPhoto

/** The stored photos in their order, with an empty slot for each of the four that is missing. */
export function photoSlots(stored: PhotoRow[]): PhotoSlot[] {
  const empty = Object.keys(slotHeadings)
    .filter((order) => !stored.some(({ DISPLAYORDER }) => String(DISPLAYORDER) === order))
    .map((DISPLAYORDER) => ({ IMAGEID: noPhoto, DISPLAYORDER, IMAGEMOBILE: '' }))
  return [...stored, ...empty]
    .sort((one, other) => Number(one.DISPLAYORDER) - Number(other.DISPLAYORDER))
    .map((row) => ({ ...row, ISIMAGEERROR: false }))
}
