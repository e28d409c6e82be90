/*
 * Plays the output of an ICT store, which a client asks for repeatedly until it is ready, and then
 * the papers of the resulting transfers. How often each order was asked for is kept in Dispatch,
 * so the count lasts between calls.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find } from '../common/orders'
import { operationsOf } from '../operations'
import { createVoucher, outputLines } from '../picking/output'
import type { World } from '../World'
import { Dispatch } from './Dispatch'
import { sheet } from './palletRoutes'

/** The output of an ICT store, which is ready at the third request with a transfer for each product, and its papers. */
export function ictRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const { ictRequests, main } = world.use(Dispatch)

  answers('OutProductICT', ({ strRequestPickupID: order, strUsername }) => {
    const asked = (ictRequests.get(order) ?? 0) + 1
    ictRequests.set(order, asked)
    // The first two answers carry no data, which is how the caller knows that the output is not
    // ready.
    if (asked < 3) return { isError: false }
    const orders = find(world.orders, order)
    const { ListOutputProduct } = outputLines(orders)
    // Requests after the third come through here too; with nothing left to send, no empty voucher
    // is made.
    if (ListOutputProduct.length > 0) createVoucher(world, strUsername, main.symbol, ListOutputProduct)
    // Ids follow the line's position: `SC2617000110` with two lines gives 26170001101 and
    // 26170001102, hence CO26170001101 and CK26170001101 for the first.
    const transfers = orders[0]!.lines.map((_, index) => `${order.slice(2)}${index + 1}`)
    const lstVoucherConcern = transfers.map((id) => ({ StoreChangeOrderID: 'CO' + id, StoreChangeID: 'CK' + id }))
    return { isError: false, data: { lstVoucherConcern, lstStoreChangeID: transfers.map((id) => 'CK' + id) } }
  })
  answers('GetDataPrintVoucherLoadXMLInvoiceBySC', ({ strVoucherConcern, strFullname }) => {
    // The ids arrive as one text with commas, and each becomes its own entry of print data.
    const models = (kind: string, title: string) =>
      JSON.stringify(
        strVoucherConcern.split(',').map((id) => ({ Data: sheet(kind + id, `${title} ${id}`, [strFullname]) })),
      )
    return {
      IsError: false,
      ListPrintModelSC: models('SC', 'Phiếu xuất chuyển kho'),
      ListPrintModelLDDNBBySC: models('LDDNB', 'Lệnh điều động nội bộ'),
    }
  })
}
