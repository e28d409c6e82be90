import { isSame } from '@/lib/isSame'
import type { Accessory, SavedAccessory } from '../shared/records'

export interface AccessoryLine extends Accessory {
  selected?: boolean
  NOTE?: string | null
}

/** Ticked as the server has saved them; a line that it knows nothing of is unticked and keeps its note. */
export function asSaved(lines: AccessoryLine[], saved: SavedAccessory[]): AccessoryLine[] {
  return lines.map((line) => {
    const own = saved.filter((row) => isSame<Pick<Accessory, 'ACCESSORIESID'>>(row, line, ['ACCESSORIESID']))
    return { ...line, selected: own.some(({ ISSELECT }) => ISSELECT === 1), NOTE: (own.at(-1) ?? line).NOTE }
  })
}

/** The lines as an update words them. */
export function accessoryFields(lines: AccessoryLine[]) {
  const ticked = lines.filter(({ selected }) => selected)
  const change = ({ ACCESSORIESID, NOTE }: AccessoryLine) => ({ AccessoriesID: ACCESSORIESID, Description: NOTE })
  return {
    strAccessories: ticked.map(({ ACCESSORIESNAME }) => ACCESSORIESNAME).join(),
    strAccessoriesNote: ticked
      .map(({ NOTE }) => NOTE)
      .filter((note) => note && note !== 'null')
      .join(),
    lstAccessoriesId: ticked.map(change),
    lstRemoveAccessoriesId: lines.filter(({ selected }) => !selected).map(change),
  }
}
