/*
 * Answers the preparation screens about types, products, combos and requests, all from the shared
 * `Requests` state. A kit goes from the search for a product to its components, then to a request
 * made from the chosen quantities, and at last to the shelves to take them from. Requests for
 * returns are made here too, but with lines from the return order itself.
 */
import type { Hono } from 'hono'
import { day } from '@/lib/dates'
import { sum } from '@/lib/exact'
import { bundles } from '@/lib/lists'
import { foldVietnamese } from '@/lib/text'
import type { PickingDetail } from '@/module/whs/data/picking/operations/preparation'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { outputLocation } from '../common/sampleWarehouse'
import { operationsOf } from '../operations'
import type { World } from '../World'
import { pictureOf, preparedLines } from './preparedLines'
import { pickingTypes, Requests } from './Requests'

/** The app hands back what it doesn't read. */
type Component = PickingDetail & { PRODUCTID?: string }

/** The types, the making of any request, and the kits. */
export function kitRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes, 'record')
  const state = world.use(Requests)
  const { products } = world.warehouse
  const ok = { IsError: false }

  answers('GetPickingType', () => ({ ...ok, dtPickingType: JSON.stringify(pickingTypes) }))
  answers('GetProductHazelCast', ({ strKeyword, inttakenumber }) => {
    // Keyword and names are folded in the same way, so they can be compared whatever the accents
    // typed. A name may match in part, an id or lot only as a whole; an empty keyword matches
    // every product.
    const words = foldVietnamese(strKeyword.trim())
    const found = products.filter(
      ({ id, name, packs }) =>
        id === words || foldVietnamese(name).includes(words) || packs.some(({ lot }) => lot === words),
    )
    return {
      ...ok,
      listpmproduct: found.slice(0, inttakenumber).map(({ id, name }) => ({ productid: id, productname: name })),
    }
  })
  answers('GetPicking', ({ dteSearch, intStatusID, intPickingTypeID }) => {
    // Shows requests created on the day asked for. '-1' as status lets through any status, because
    // it is always in the list compared with.
    const rows = state.requests
      .filter(
        ({ typeId, created, isCancelled }) =>
          typeId === intPickingTypeID && !isCancelled && day(created) === day(new Date(dteSearch)),
      )
      .filter(({ status }) => ['-1', String(status)].includes(intStatusID))
      .map(({ id, created, creator, status }) => ({
        PICKINGID: id,
        PICKINGNAME: pickingTypes[0]!.PICKINGTYPENAME,
        CREATEDDATE: day(created),
        CREATEDUSER: creator.UserName,
        FULLNAME: creator.FullName,
        STATUSID: status,
      }))
    return { ...ok, dtPicking: JSON.stringify(rows) }
  })
  answers('DeletePicking', ({ intPickingID }) => {
    const request = state.find(intPickingID)
    // Only a request with status 1 can be cancelled, as `count` sets 2 or 3 with the first
    // quantity picked. It is marked and not removed, which keeps the ids of later requests unique.
    if (request.status !== 1) throw new Error('Yêu cầu đã được lấy hàng, không thể hủy')
    request.isCancelled = true
    return ok
  })
  answers('GetInfoProductCombo', ({ strProductID }) => {
    // The map is keyed by product objects, so an id has to be searched among its entries. The
    // empty fallback leaves both names undefined for the check that follows.
    const [combo, components] = [...state.combos].find(([{ id }]) => id === strProductID) ?? []
    if (!combo || !components) throw new Error(`Sản phẩm ${strProductID} không phải là combo`)
    // Quantities are for one combo, matching the QUANTITY of 1 in the answer.
    const LISTPICKINGDETAILBO = components.map(([{ id }, quantity]): Component => ({
      PRODUCTID: id,
      MASTERQUANTITY: quantity,
      EXCHANGEQUANTITY: 1,
      QUANTITY: quantity,
      BASEQUANTITY: quantity,
    }))
    const named = { PRODUCTID: combo.id, PRODUCTNAME: combo.name, IMGURL: pictureOf(combo.id) }
    return { ...ok, objPRODUCTCOMBOBO: { ...named, QUANTITY: 1, LISTPICKINGDETAILBO } }
  })
  answers('InsertPickingDetail', ({ ListPickingDetailBO }) => {
    // The first line speaks for the whole request: its type, user, store and order code are used,
    // so the list must not be empty.
    const { PICKINGTYPEID, CREATEDUSER, STOREID, VOUCHERCONCERN } = ListPickingDetailBO[0]!
    const order = state.returns.find(({ code }) => code === VOUCHERCONCERN)
    if (order && state.ofOrder(order.code)) throw new Error(`Đơn hàng ${order.code} đã có yêu cầu lấy hàng`)
    // For a return, the app's lines are ignored and the order's own are shared, so picking shows
    // in both. For a kit, lines of the same product are joined: base quantities of 10 and 5 become
    // one line of 15.
    const lines =
      order?.lines ??
      bundles<Component>(ListPickingDetailBO, (line) => line.PRODUCTID).map((same) => ({
        product: products.find(({ id }) => id === same[0]!.PRODUCTID)!,
        requested: sum(same, (line) => line.BASEQUANTITY!),
        picked: 0,
        output: 0,
      }))
    // Both the user and each component's product must be known; the assertions don't check it at
    // run time.
    const creator = world.users.get(CREATEDUSER!)!
    return {
      ...ok,
      longPickingID: state.add({ typeId: PICKINGTYPEID!, creator, storeId: STOREID!, lines, code: order?.code }).id,
    }
  })
  operationsOf<PickingProductFactory>(routes)('SuggestLocationPreparation', ({ strPickingID }) => {
    const request = state.find(strPickingID)
    // Lists every line of the request with its progress, while `preparedLines` is given the kit
    // area alone to work in.
    const Result = request.lines.map(({ product: { id, name, packs }, requested, picked }) => ({
      PickingID: request.id,
      ProductID: id,
      MainProductID: id,
      ProductName: name,
      ImageUrl: pictureOf(id),
      RequestQuantity: requested,
      PickedQuantity: picked,
      QuantityUnit: packs[0]!.name,
    }))
    return { ...ok, Result, ...preparedLines(world, request, [state.kitArea.id]), intOutputLocationID: outputLocation }
  })
}
