import type { ParentLocation, RequestProduct } from '@/module/whs/data/picking/records'
import { pickable } from '../../shared/run/stops'

/** Stands in the list when no area could be made; as an area to read it means all of them. */
export const allAreas: ParentLocation = {
  ParentLocationID: '-1',
  ParentLocationSymbol: '',
  charLocationSymbol: 'Không tìm thấy vị trí',
  StoreID: '-1',
  Status: false,
  IsCheck: false,
}

/** The areas that pick lines name, in the order in which they come up; null when a line names one without its code. */
export function GetParentLocation(
  lines: Pick<RequestProduct, 'LstLocationID' | 'LstLocationSymbol'>[],
): ParentLocation[] | null {
  const areas = new Map<string, ParentLocation>()
  for (const { LstLocationID, LstLocationSymbol } of lines) {
    if (!LstLocationID) continue
    const symbols = LstLocationSymbol?.split(',') ?? []
    for (const [index, id] of LstLocationID.split(',').entries()) {
      const symbol = symbols[index]
      if (symbol === undefined) return null
      if (areas.has(id)) continue
      areas.set(id, {
        ParentLocationID: id,
        ParentLocationSymbol: symbol,
        charLocationSymbol: symbol.trim().slice(0, 1),
        StoreID: symbol.slice(-4),
        Status: false,
        IsCheck: false,
      })
    }
  }
  return [...areas.values()]
}

/** True for the code of a shelf in the area, and for a list of areas that holds it. */
export function namesArea(symbol: string | null | undefined, { charLocationSymbol, StoreID }: ParentLocation): boolean {
  return typeof symbol === 'string' && symbol.includes(charLocationSymbol) && symbol.includes(StoreID)
}

/** True when nothing is left to pick in the area, as far as the lines read for it tell. */
export function CheckStatusLocation(lines: RequestProduct[], area: ParentLocation): boolean {
  const atShelf = lines.filter((line) => line.LocationSymbol)
  if (atShelf.some((line) => !line.LstLocationSymbol)) return false
  return !pickable(atShelf).some((line) => namesArea(line.LstLocationSymbol, area))
}

export function CheckAllStatusLocation(areas: ParentLocation[]): boolean {
  return areas.every(({ Status }) => Status)
}
