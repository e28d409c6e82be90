/*
 * Brings picked goods from the orders to a voucher and onto paper. `outputLines` reports what is
 * picked but not yet put out, `createVoucher` books such lines to a standby place and keeps the
 * voucher in `Output`, and `papersOf` renders it for the printer. They meet in the `output`
 * counter of the order line: each voucher raises it, which makes the next `outputLines` show less.
 */
import { html } from 'hono/html'
import type { WarningLine } from '@/module/whs/data/picking/operations/output'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { lineOf, type Order } from '../common/orders'
import { outputLocation } from '../common/sampleWarehouse'
import type { Product } from '../common/Warehouse'
import type { Paper } from '../printing/printing'
import type { World } from '../World'

/** Goods that wait for the truck. */
export interface Voucher {
  /**
   * Also the name of the printed paper, and what the printing route searches by.
   */
  code: string
  userName: string
  /** Code of the place where they stand. */
  place: string
  /**
   * Quantities are in base units, as the paper prints them with the name of the first pack.
   */
  lines: { order: string; product: Product; quantity: number }[]
}

/** What has left the warehouse. */
export class Output {
  /**
   * Grows by one with each call of `createVoucher`; the routes and the guides' tables read the
   * same list through `world.use(Output)`.
   */
  readonly vouchers: Voucher[] = []
}

/** What was picked and hasn't left yet; and what is still missing of products that have nothing to leave. */
export function outputLines(orders: Order[]): { ListOutputProduct: OutputLine[]; ListWarning: WarningLine[] } {
  const lines = orders.flatMap(({ code, lines }) =>
    lines.map(({ product: { id, name, packs }, requested, picked, output }): OutputLine => ({
      DevisionCode: code,
      ProductID: id,
      ExchangeProductID: id,
      RootProductID: id,
      ProductName: name,
      RequestQuantity: requested,
      Quantity: picked - output,
      OutputedQuantity: output,
      QuantityUnit: packs[0]!.name,
      ExchangeQuantity: 1,
      ExpiredDate: [],
      InventoryStatusID: 1,
      PackageID: 0,
      PackageDetailID: 0,
      PackageNumber: '',
      PackageType: 0,
    })),
  )
  // A line can be in only one of the two lists. Requested 10, picked 6 and put out 4 gives a
  // product line of 2 and no warning; requested 10, picked 4 and put out 4 gives only a warning. A
  // line with nothing picked yet is warned about too.
  return {
    ListOutputProduct: lines.filter(({ Quantity }) => Quantity > 0),
    ListWarning: lines
      .filter(({ Quantity, RequestQuantity, OutputedQuantity }) => Quantity === 0 && OutputedQuantity < RequestQuantity)
      .map(({ DevisionCode, ProductName, RequestQuantity, Quantity, OutputedQuantity }) => ({
        DevisionCode,
        ProductName,
        RequestQuantity,
        Quantity,
        OutputedQuantity,
      })),
  }
}

/** The goods go to where they wait for the truck; with `movedBy: 'phone'` once its own messages say so. */
export function createVoucher(
  world: World,
  userName: string,
  place: string,
  lines: OutputLine[],
  movedBy: 'server' | 'phone' = 'server',
): Voucher {
  const { warehouse, orders } = world
  // Only a place in a standby area will do; the symbol may have spaces around it but must
  // otherwise match exactly. An unknown one throws before anything is booked.
  const location = warehouse.locations.find(({ symbol, area }) => symbol === place.trim() && area.kind === 'standby')
  if (!location) throw new Error(`Không tìm thấy vị trí chờ ${place}`)
  const voucher: Voucher = { code: `PX${Date.now()}`, userName, place: location.symbol, lines: [] }
  world.change(() => {
    for (const { DevisionCode, ProductID, ProductName, Quantity } of lines) {
      const line = lineOf(orders, DevisionCode, ProductID)
      // Checked for each line before its goods move. With 6 picked and 4 put out, a quantity of 2
      // passes; sending the same 2 again would make 8 and is refused.
      if (line.output + Quantity > line.picked) throw new Error(`[EXISTED] ${ProductName} đã được xuất`)
      // With 'phone' the move must come from the app's own message, or the goods would be moved
      // twice. The counter and the voucher are updated here either way.
      if (movedBy === 'server')
        warehouse.move({ product: line.product.id, quantity: Quantity, from: outputLocation, to: location.id })
      line.output += Quantity
      voucher.lines.push({ order: DevisionCode, product: line.product, quantity: Quantity })
    }
  })
  world.use(Output).vouchers.push(voucher)
  return voucher
}

export function papersOf({ code, userName, place, lines }: Voucher): Paper[] {
  // Hono's `html` escapes the inserted values, so a name with `&` or `<` prints as text, while the
  // rows, made with `html` themselves, stay markup.
  const content = html`<!doctype html>
    <html lang="vi">
      <meta charset="utf-8" />
      <title>Phiếu xuất ${code}</title>
      <h1>Phiếu xuất ${code}</h1>
      <p>Nhân viên: ${userName}. Vị trí chờ lên xe: ${place}.</p>
      <table>
        <tr>
          <th>Lệnh chia</th>
          <th>Mã sản phẩm</th>
          <th>Sản phẩm</th>
          <th>Số lượng</th>
        </tr>
        ${lines.map(
          ({ order, product, quantity }) =>
            html`<tr>
              <td>${order}</td>
              <td>${product.id}</td>
              <td>${product.name}</td>
              <td>${quantity} ${product.packs[0]!.name}</td>
            </tr> `,
        )}
      </table>
    </html> `
  return [{ Name: code, PaperSize: 'A5', Content: String(content) }]
}
