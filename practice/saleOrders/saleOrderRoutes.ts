/*
 * Answers the picking calls for sale orders by turning a scanned code into orders through
 * SaleOrders, then into the rows that the app expects. Looking up an order, joining its pickers
 * and asking for shelves are separate calls. The picker list links the first two: it decides
 * whether a lookup warns that someone else is already at work.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AllocatedProduct } from '@/module/whs/data/picking/records'
import type { Order } from '../common/orders'
import { outputLocation } from '../common/sampleWarehouse'
import { operationsOf, pass } from '../operations'
import type { World } from '../World'
import { SaleOrders } from './SaleOrders'
import { suggestShelves } from './suggestShelves'

/** Sale orders by their code, their bin or their picker, and the shelves for their lines. */
export function saleOrderRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const sales = world.use(SaleOrders)

  // Codes that aren't sale orders are passed on, so lookUp doesn't get to throw for them here.
  answers('GetAllocatedProductBySO', ({ strVoucherConcern, strUsername }) =>
    sales.named(strVoucherConcern).length > 0 ? lookUp(world, strVoucherConcern, strUsername) : pass,
  )
  answers('GetAllocatedProductBySOAndLogPickingUser', ({ strVoucherConcern, strUsername }) => {
    const reply = lookUp(world, strVoucherConcern, strUsername)
    // With a warning, the user isn't added yet: joining takes a separate AddPickingUser call.
    // Without one, the lookup itself records the user.
    if (!reply.MessageWarnning) sales.addPicker(strVoucherConcern, strUsername)
    return reply
  })
  // A group code adds the user to each order in the group.
  for (const operation of ['AddPickingUser', 'AddPickingUserForFollowSO'] as const)
    answers(operation, ({ strVoucherConcern, strUsername }: { strVoucherConcern: string; strUsername: string }) => {
      if (sales.named(strVoucherConcern).length === 0) return pass
      sales.addPicker(strVoucherConcern, strUsername)
      return { IsError: false }
    })

  answers('GetVoucherConcernForUser', ({ strUsername }) => {
    // Assigned orders stay listed while at least one line is short of its requested quantity. The
    // 17-character code is padded with three spaces to 20, so a receiver has to trim it.
    const rows = (sales.assigned.get(strUsername) ?? [])
      .flatMap((code) => sales.named(code))
      .filter(({ lines }) => lines.some(({ picked, requested }) => picked < requested))
      .map((order) => ({ VOUCHERCONCERN: order.code.padEnd(20), LISTLOCATIONID: sales.zonesOf(order) }))
    return { IsError: false, t: JSON.stringify(rows) }
  })
  answers('GetPackageVoucherConcernByPackageNumber', ({ strPackageNumber }) => {
    const inBin = sales.packed.filter(({ number }) => number === strPackageNumber)
    // The server knows an empty bin too.
    const orders = inBin.length > 0 ? inBin.map(({ order }) => order) : [null]
    // An empty or unknown bin yields one row with a null order, not an empty list.
    return { IsError: false, t: JSON.stringify(orders.map((VOUCHERCONCERN) => ({ VOUCHERCONCERN }))) }
  })

  // The three operations differ in name only and share one way of allocating.
  for (const operation of ['SuggestedLocation', 'SuggestedLocationByLight', 'SuggestedLocationByLightNew'] as const)
    answers(operation, ({ lstRequestLocationProduct }) => ({
      IsError: false,
      ...suggestShelves(world, lstRequestLocationProduct),
    }))
}

/**
 * Accepts an order or group code and merges the lines of all its orders into one reply.
 */
function lookUp(world: World, code: string, userName: string) {
  const sales = world.use(SaleOrders)
  const orders = sales.named(code)
  if (orders.length === 0) throw new Error(`Không tìm thấy đơn hàng ${code}`)
  const pickers = orders.flatMap((order) => sales.pickers.get(order.code) ?? [])
  // False for a user who is already a picker, and undefined when nobody is. Order 2 starts with
  // picker 1002, so 1001 is warned by that name until added to the list.
  const other = !pickers.includes(userName) && world.users.get(pickers[0] ?? '')
  return {
    IsError: false,
    Result: orders.flatMap((order) => linesOf(order, sales)),
    VoucherConcern: orders.map((order) => order.code).join(','),
    intOutputLocationID: sales.otherOutputs.get(code) ?? outputLocation,
    MessageWarnning: other
      ? `Đơn hàng ${code} đang được ${other.UserName} - ${other.FullName} lấy. Bạn có muốn lấy cùng?`
      : '',
  }
}

/**
 * Quantities are in base units, so the unit named is that of the product's first pack.
 */
function linesOf({ code, lines }: Order, sales: SaleOrders): AllocatedProduct[] {
  return lines.map(({ product, requested, picked }) => ({
    VoucherConcernList: [{ VoucherConcern: code, Quantity: requested }],
    ProductID: product.id,
    ProductName: product.name,
    InventoryStatusID: 1,
    SubGroupID: product.subgroup.id,
    MainGroupID: product.subgroup.maingroup.id,
    MainGroupName: product.subgroup.maingroup.name,
    RequestQuantity: requested,
    PickedQuantity: picked,
    LstLocationID: String(sales.areaOf(product).id),
    LstLocationSymbol: sales.areaOf(product).symbol,
    QuantityUnit: product.packs[0]!.name,
    ExpiredDate: null,
  }))
}
