import { exact } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type { GroceryLine } from '@/module/whs/data/picking/operations/suggestions'
import { countedUnit, type CountedUnit } from '../../shared/units/countedUnit'

/** A line as the picker works on it. Its `Quantity` is an empty text while its box is empty. */
export interface BasketLine extends GroceryLine {
  /** What was suggested: no more may be typed. */
  RemainQuantity: number
  /** In kilograms, once it was weighed here. */
  totalWeight?: number
}

/** How much an order asks for, and what of it was picked before. */
export type Demand = Pick<GroceryLine, 'RequestQuantity' | 'PickedQuantity'>

export function isFullyPicked({ RequestQuantity, PickedQuantity }: Demand): boolean {
  return PickedQuantity >= RequestQuantity
}

export function hasPacks({ ConvertQuantityUnit }: GroceryLine): boolean {
  return ConvertQuantityUnit?.ExchangeQuantity > 0
}

/** The aisle is the last part of a row's code. */
export function GetLineSymbol(strLocation: string | null | undefined): string {
  return strLocation?.split('-').at(-1) ?? ''
}

/** The line's own unit in the basket follows its quantity. */
export function setQuantity(line: BasketLine, quantity: number): void {
  line.Quantity = quantity
  for (const unit of line.listExchangeQuantityUnit)
    if (unit.EXCHANGEQUANTITY === line.ExchangeQuantity) unit.QUANTITY = quantity
}

/** Brings a typed quantity within its bounds. Gives a text for the picker when it was too large. */
export function CheckReduceQuantity(line: BasketLine): string | undefined {
  const { Quantity, RemainQuantity, ConvertQuantityUnit: packs } = line
  if (typeof Quantity !== 'number') return
  setQuantity(line, Math.min(Math.max(0, Quantity), RemainQuantity))
  if (Quantity <= RemainQuantity) return
  const limit = hasPacks(line)
    ? `${packs.ExchangeQuantity} ${packs.ExchangeQuantityUnitName}`
    : `${RemainQuantity} ${line.QuantityUnit}`
  return `Vui lòng không điều chỉnh "vượt" quá số lượng yêu cầu ${limit}`
}

/** Its quantity, as far as the order still asks for it. */
export function takeOf({ Quantity, RequestQuantity, PickedQuantity }: BasketLine): number {
  return Math.min(Quantity, exact(RequestQuantity - PickedQuantity))
}

/** Fewer than suggested are counted in the line's own unit: those of other rates still hold what was suggested. */
export function basketUnit(line: BasketLine): CountedUnit {
  const { listExchangeQuantityUnit: units, ProductID, Quantity, RemainQuantity, ExchangeQuantity } = line
  if (takeOf(line) <= 0) return countedUnit([], ProductID, 0)
  const isShort = Quantity < RemainQuantity
  const counting = units.filter(({ EXCHANGEQUANTITY }) => !isShort || EXCHANGEQUANTITY === ExchangeQuantity)
  return countedUnit(counting, ProductID, Quantity)
}

/** What leaves the shelves is what the basket is said to hold, to two decimals. */
export function agreesWithBasket(lines: BasketLine[]): boolean {
  const inBaseUnits = (packs: number, rate: number) => ((packs * 1000 * (rate * 1000)) / 1_000_000).toFixed(2)
  return lines.every((line) => {
    if (!(takeOf(line) > 0 && demandOf(line, lines).PickedQuantity < line.RequestQuantity)) return true
    const unit = basketUnit(line)
    return inBaseUnits(takeOf(line), line.ExchangeQuantity) === inBaseUnits(unit.QUANTITY, unit.EXCHANGEQUANTITY)
  })
}

/** The lines that are booked: none of goods whose earlier lines meet the order. `withZeros`: also those lowered to 0. */
export function linesToBook(lines: BasketLine[], withZeros: boolean): BasketLine[] {
  const totals = new Map<Demand, number>()
  return lines.filter((line) => {
    const demand = demandOf(line, lines)
    const total = totals.get(demand) ?? demand.PickedQuantity
    const isBooked = (withZeros || takeOf(line) > 0) && total < line.RequestQuantity
    if (isBooked) totals.set(demand, exact(total + takeOf(line)))
    return isBooked
  })
}

/** Of a product in one stock status, such as a free one beside those that were bought: its first line tells it for all. */
export function demandOf(line: BasketLine, lines: BasketLine[]): Demand {
  return lines.find((other) => isSame(other, line, ['ProductID', 'InventoryStatusID']))!
}
