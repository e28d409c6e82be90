import { exact } from '@/lib/exact'
import type { AllocatedProduct, ParentLocation, RequestProduct } from '@/module/whs/data/picking/records'
import { rate } from '@/module/whs/shared/units/quantities'
import { orderOf } from '../../shared/run/pickDetails'
import { stopKey } from '../../shared/run/stops'
import { namesArea } from './pickAreas'

/** Of rows that say the same, the first stays: a line of two areas is read for each of them. Two deliveries are two rows. */
export function RemoveDuplicateLocation(rows: RequestProduct[]): RequestProduct[] {
  const seen = new Set<string>()
  return rows.filter((row) => {
    const key = JSON.stringify([
      row.AllocatedProductID,
      ...stopKey(row),
      row.InstockQuantity,
      row.ExpiredDate,
      row.BatchNo,
    ])
    return !seen.has(key) && seen.add(key)
  })
}

/** What tells in which area a line is picked: the code of its shelf, or those of its areas. */
export type AreaNamedBy = 'LocationSymbol' | 'LstLocationSymbol'

/** The lines that have a shelf in one of the areas, each once, in the order of the server's suggestions. */
export function inAreas(lines: RequestProduct[], areas: ParentLocation[], namedBy: AreaNamedBy): RequestProduct[] {
  const found = areas.flatMap((area) => lines.filter((line) => line.LocationSymbol && namesArea(line[namedBy], area)))
  return [...new Set(found)].sort((one, other) => one.Stt - other.Stt)
}

/** After a short pick a line still names the packs of its suggestion. What is left of it is told in base units. */
export function withoutTakenPacks(line: RequestProduct): RequestProduct {
  const { ConvertQuantityUnit: packs, InstockQuantity, ExchangeQuantity } = line
  const suggested = packs.ExchangeQuantity * (rate(packs.ExchangeQuantityRateDisplay) ?? 0) + packs.BasicQuantity
  if (exact(suggested) <= exact(InstockQuantity * ExchangeQuantity)) return line
  return { ...line, ConvertQuantityUnit: { ...packs, ExchangeQuantity: 0, BasicQuantity: InstockQuantity } }
}

function leftOfProducts(lines: AllocatedProduct[]): Map<string, number> {
  const left = new Map<string, number>()
  for (const { ProductID, RequestQuantity, PickedQuantity } of lines) {
    const product = ProductID.trim()
    left.set(product, exact((left.get(product) ?? 0) + RequestQuantity - (PickedQuantity ?? 0)))
  }
  return left
}

/** Whether the server has less left to pick of an order's product than the device, which holds a line once for each shelf. */
export function hasLessLeft(onServer: AllocatedProduct[], held: RequestProduct[]): boolean {
  const left = leftOfProducts(onServer)
  const lines = new Map(held.map((line) => [line.AllocatedProductID, line]))
  return [...leftOfProducts([...lines.values()])].some(
    ([product, quantity]) => quantity > Math.max(0, left.get(product) ?? 0),
  )
}

/** Nothing is left to pick of an order's lines. False where there are none. */
export function arePicked(lines: AllocatedProduct[]): boolean {
  const left = lines.map(({ RequestQuantity, PickedQuantity }) => exact(RequestQuantity - (PickedQuantity ?? 0)))
  return left.length > 0 && left.every((quantity) => quantity <= 0)
}

/** Unfinished lines that one shelf doesn't cover, one for each product of an order, with what all of its shelves give. */
function TotalInstockQuantity(lines: RequestProduct[]): RequestProduct[] {
  const merged = new Map<string, RequestProduct>()
  for (const line of lines) {
    if (line.InstockQuantity >= line.RequestQuantity || line.PickedQuantity >= line.RequestQuantity) continue
    const key = JSON.stringify([line.ProductID, orderOf(line)])
    const first = merged.get(key)
    merged.set(key, first ? { ...first, InstockQuantity: exact(first.InstockQuantity + line.InstockQuantity) } : line)
  }
  return [...merged.values()]
}

/** Why the sale orders can't be picked from the suggested shelves; undefined when those cover them. */
export function stockRefusal(lines: RequestProduct[]): string | undefined {
  const short = TotalInstockQuantity(lines).findLast(
    (line) => line.InstockQuantity < line.Quantity && orderOf(line).includes('SO'),
  )
  if (!short) return undefined
  const { ProductName, ProductID, RequestQuantity, InstockQuantity, QuantityUnit } = short
  return (
    `Không thể đi lấy hàng! Sản phẩm: ${ProductName} (${ProductID}) của đơn hàng: ${orderOf(short)} ` +
    `cần lấy là ${RequestQuantity} ${QuantityUnit} nhưng trong kho chỉ tồn ${InstockQuantity} ${QuantityUnit}`
  )
}
