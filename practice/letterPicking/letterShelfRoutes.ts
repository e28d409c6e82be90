/*
 * Answers what is asked while goods are taken from shelves, and books what follows for serial
 * numbers, counts and seals. The routes check a serial number or a box before the goods move; the
 * bookings then change the same shared state, chiefly the map from serial number to shelf in
 * `LetterGoods`. `countToZero` serves both sides, so an empty shelf has the same effect whichever
 * way it is reported. Requests outside the letter goods, or other than a count of 0, are given
 * back as `pass`.
 */
import type { Hono } from 'hono'
import { sum } from '@/lib/exact'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find } from '../common/orders'
import type { Bookings } from '../common/ReceivedWork'
import type { AreaKind } from '../common/Warehouse'
import { Packages } from '../greenBoxPicking/Packages'
import { operationsOf, pass } from '../operations'
import { upToDate } from '../picking/pickingRoutes'
import { idsOf, lockAndAllocate } from '../voicePicking/voiceRoutes'
import type { World } from '../World'
import { LetterGoods } from './LetterGoods'
import { letterLines } from './letterLines'
import { linesIn } from './letterOrderRoutes'
import { LetterStore, occupiedBox } from './LetterStore'

/** What a picker asks during a walk: shelves, serial numbers and green boxes; and the count of an empty shelf. */
export function letterShelfRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const goods = world.use(LetterGoods)

  answers('GetAllocatedProductByParentLocationIDv1', (request) => {
    // Having facts is what marks an order as one of this tool; any other gets `pass` in place of a
    // reply.
    if (!goods.orderFacts.has(request.strVoucherConcern)) return pass
    // The allocation comes first because `letterLines` works on its `objLocation`. Its fields are
    // spread last, so they replace fields of the same name in the reply.
    const reply = lockAndAllocate(world, request)
    return { ...reply, ...letterLines(world, request.strVoucherConcern, reply.objLocation) }
  })
  answers('GetProductInstockBySC', ({ strVoucherConcern, listParentLocationID }, { currentUser }) => {
    // This runs before the lines are read, so that the quantities below are taken after it.
    upToDate(world, currentUser.UserName)
    // Without a list of areas, the whole order is shown.
    const lines = listParentLocationID
      ? idsOf(listParentLocationID).flatMap((areaId) => linesIn(world, strVoucherConcern, areaId))
      : find(world.orders, strVoucherConcern)[0]!.lines
    const dtbAllocatedProduct = lines.map(({ product, requested, picked }) => {
      // Rows are matched by the product object itself and over the whole warehouse, not just the
      // areas asked for.
      const on = (kind: AreaKind) =>
        world.warehouse.stock.filter((row) => row.product === product && row.location.area.kind === kind)
      // The symbol is that of the first pick row, while the stock is summed over all pick rows of
      // the product: rows of 5 and 7 show the first shelf and 12. Without a pick row the symbol is
      // empty and the sum has nothing to add.
      return {
        PRODUCTNAME: product.name,
        ISMUSTHAVE: goods.productFacts.get(product.id)?.isMustHave ? 'True' : 'False',
        INVENTORYSTATUSNAME: 'Mới',
        QUANTITY: requested,
        PICKEDQUANTITY: picked,
        LOCATIONSYMBOL: on('pick')[0]?.location.symbol ?? '',
        INSTOCKQUANTITY: sum(on('pick'), ({ quantity }) => quantity),
        FROMLOCATIONINSTOCKQUANTITY: sum(on('reserve'), ({ quantity }) => quantity),
      }
    })
    return { IsError: false, dtbAllocatedProduct }
  })
  answers('GetPutAwatyProductStock', ({ strProductID, FromLocationID, Imei, strLocationSymbol }) => {
    if (strProductID !== goods.phone.id) return pass
    // An unknown serial number gives undefined, which differs from any shelf id, so it is refused
    // just like one on another shelf.
    if (goods.imeis.get(Imei) !== FromLocationID) throw new Error(`IMEI ${Imei} không có trên kệ ${strLocationSymbol}`)
    return { IsError: false }
  })
  answers('StockCountProductInLocation', ({ ToLocationID, strProductID, decQuantity }) => {
    // Only an empty shelf is handled here.
    if (decQuantity !== 0) return pass
    world.change(() => countToZero(world, ToLocationID, strProductID))
    return { IsError: false }
  })
  answers('CheckPackageStatusNew', ({ strPackageNumber, strVoucherConcern }) => {
    const packages = world.use(Packages)
    // Once a package has a place, its former uses no longer keep it from being taken;
    // `occupiedBox` is tested even then.
    const hasLeft = packages.places.has(packages.idOf(strPackageNumber))
    const uses = packages.parcels.map(({ number, order }) => ({ PACKAGENUMBER: number, VOUCHERCONCERN: order }))
    // A box used by the same order isn't reported, so a picker can go on filling it. For a box in
    // use by order A, a question for A gives an empty result and one for B gives that use.
    const Result = [occupiedBox, ...(hasLeft ? [] : uses)].filter(
      (use) => use.PACKAGENUMBER === strPackageNumber && use.VOUCHERCONCERN !== strVoucherConcern,
    )
    return { IsError: false, Result }
  })
}

/** Serial numbers follow their goods; shelves are counted to 0, and boxes sealed. The stock itself is moved elsewhere. */
export function letterBookings(world: World): Bookings {
  const goods = world.use(LetterGoods)
  return {
    'WHS.WHS_PAPRODUCT_CHANGELOCATION': ({
      V_ROOTPRODUCTID,
      V_ACTIONTYPE,
      V_FROMLOCATIONID,
      v_TOLOCATIONID,
      v_IMEI,
    }) => {
      // Other goods and other action types carry no serial number to follow, so they end here
      // without an error.
      if (V_ROOTPRODUCTID !== goods.phone.id || V_ACTIONTYPE !== 2) return
      // The shelf is compared before the move, so a wrong one throws and leaves the serial number
      // where it was.
      if (goods.imeis.get(String(v_IMEI)) !== V_FROMLOCATIONID) throw new Error(`IMEI ${v_IMEI} không có trên kệ`)
      // The new shelf is stored as a number because the checks compare with `!==`, where the text
      // of an id would never match.
      goods.imeis.set(String(v_IMEI), Number(v_TOLOCATIONID))
    },
    'WHS.NONEEXCUTEPROCEDURE': ({ ACTION, TOLOCATIONID, PRODUCTID, VOUCHERCONCERN, PACKAGENUMBER, LSTSEAL }) => {
      // A count is booked here and then leaves at the next line, as does any action other than the
      // sealing.
      if (ACTION === 'STOCKCOUNT') countToZero(world, Number(TOLOCATIONID), String(PRODUCTID))
      if (ACTION !== 'ACTIVESEALPACKAGE') return
      // The seal codes come as one text, so `A1,A2` becomes two codes.
      const seal = { order: String(VOUCHERCONCERN), box: String(PACKAGENUMBER), codes: String(LSTSEAL).split(',') }
      world.use(LetterStore).seals.push(seal)
    },
  }
}

function countToZero(world: World, locationId: number, productId: string): void {
  const goods = world.use(LetterGoods)
  // Rows stay in the stock with quantity 0, and there may be several for one shelf and product.
  // The id is trimmed because ids can come padded with blanks.
  for (const row of world.warehouse.stock) {
    if (row.location.id === locationId && row.product.id === productId.trim()) row.quantity = 0
  }
  // Serial numbers go with the phones; a later check of one of them throws, since it no longer has
  // a shelf.
  if (productId === goods.phone.id) for (const imei of goods.imeisAt(locationId)) goods.imeis.delete(imei)
}
