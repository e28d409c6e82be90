/*
 * Answers the requests of refilling by zone and books the work that comes back. The lists of
 * areas, products and further goods on a pallet all come from `zones.rows`, so a confirmed process
 * leaves them all at once. Work arrives in two ways, as direct confirmations or as queued
 * messages, and both end in the functions of `zoneBookings`. `Zones` holds the state they share,
 * including the settings that the guide's switches change.
 */
import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import type { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { palletOn, stockRow } from '../lineRefill/pallets'
import { logistics, operationsOf, pass } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import { refillTool } from '../replenishment/replenishment'
import type { World } from '../World'
import {
  bookPut,
  bookReturn,
  clearShelf,
  confirmProcess,
  keepFeedback,
  putAfterClearing,
  type DirectRow,
} from './zoneBookings'
import { zoneGuide } from './zoneGuide'
import { Zones } from './Zones'

/**
 * Takes the request's fields from the app's own factory method, so a change of its parameters
 * shows up here as a type error.
 */
type Fields<Name extends 'SuggestAddProductRemain' | 'SuggestReturnLocationAgain'> = Parameters<
  AddProductLocationFactory[Name]
>[0]

/** Refilling by zone: request processes, queued or direct bookings, and where the rest of a pallet goes. */
export const zoneRefill: PracticeArea = {
  prepare: (world) => world.use(Zones),
  routes(routes, world) {
    const zones = world.use(Zones)
    const answers = operationsOf<AddProductLocationFactory>(routes)
    const data = (value: unknown) => ({ IsError: false, Data: JSON.stringify(value) })
    // Runs a direct booking, or refuses it. The flag is reset before the error is thrown, so one
    // booking fails with nothing changed, and sending it again succeeds.
    const direct = (book: () => void) => {
      const refuses = zones.refusesNext
      zones.refusesNext = false
      if (refuses) throw new Error('Máy chủ từ chối')
      world.change(book)
      return { IsError: false }
    }

    answers('GetConfigForAddProductAlphabelt', () =>
      data({ IsMergeAddProductAlphabelt: zones.isMerged, IsHardPalletCode: zones.hasFixedPallets }),
    )
    // The processes stay visible from here on: later lists include them without another request.
    answers('SuggestPriorityLocation', () => {
      for (const process of zones.processes) process.isHidden = false
      return { IsError: false }
    })
    answers('WHSRequestStockGetByStore', ({ strStoreIDs, strZoneType }) => {
      const rows = zones.rows(Number(strStoreIDs), strZoneType)
      // One entry for each area, though an area can have many rows. Its products are counted
      // without repeats: three rows for two products give a total of 2.
      const areas = new Map(rows.map((row) => [row.PARENTLOCATIONID, row]))
      return data(
        [...areas.values()].map(({ PARENTLOCATIONID, PARENTLOCATIONNAME, PRIORITY }) => ({
          PARENTLOCATIONID,
          PARENTLOCATIONSYMBOL: PARENTLOCATIONNAME,
          TOTALPRODUCT: new Set(rows.flatMap((row) => (row.PARENTLOCATIONID === PARENTLOCATIONID ? row.PRODUCTID : [])))
            .size,
          PRIORITY,
        })),
      )
    })
    answers('GetRequestStockProcessForUser', ({ strStoreIDs, strZoneType, listParentLocationID }) => {
      const rows = zones
        .rows(Number(strStoreIDs), strZoneType)
        .filter((row) => row.PARENTLOCATIONID === listParentLocationID)
      // The date is set as the list goes out, not when the process was made. With an age of 15, a
      // list fetched at 10:30:00 says 10:15:00.
      const t = JSON.stringify(rows.map((row) => ({ ...row, CREATEDDATE: zones.createdDate })))
      return { IsError: false, isOnline: zones.isOnline, t }
    })
    logistics<Fields<'SuggestAddProductRemain'>>(routes, 'SuggestAddProductRemain', 'record', (fields) => {
      // Only shelves of the zone reserve are answered here. Type "-1" then looks through both zone
      // types, since one pallet can serve either. On the pallet shared by the kettle and the
      // batteries, leaving out the kettle offers the batteries, as long as they are unconfirmed.
      if (!zones.holds(fields.intFromLocationID)) return pass
      return zones
        .rows(fields.intStoreID, '-1')
        .filter((row) => row.FROMLOCATIONID === fields.intFromLocationID)
        .filter((row) => row.PRODUCTID.trim() !== fields.strProductIDExcept.trim())
    })
    logistics<{ FromLocationID: number }>(routes, 'WHSPutAwayProductByLocationID', 'record', ({ FromLocationID }) => {
      if (!zones.holds(FromLocationID)) return pass
      const PACKAGENUMBER = zones.pallets.get(FromLocationID) ?? null
      const dtReturn = palletOn(world.warehouse, FromLocationID).map((stock) => ({ ...stockRow(stock), PACKAGENUMBER }))
      return { IsError: false, dtReturn }
    })
    // The error setting gives a normal reply with `IsError`, unlike a refused booking, which
    // throws. A suggestion goes out as a list of one.
    logistics<Fields<'SuggestReturnLocationAgain'>>(routes, 'SuggestLocationForPallet', 'text', (fields) =>
      zones.returnAnswer === 'error'
        ? { IsError: true, Message: 'Máy chủ đang bận' }
        : data([returnShelf(world, fields.intFromLocationID)]),
    )
    answers('ClearLocaitonStockInfoQuantity', ({ strLocationSymbol, strProductID }) => {
      world.change(() => clearShelf(world, strLocationSymbol, strProductID.trim()))
      return { IsError: false }
    })
    // `inputquantity` is the total of the put. `bookPut` moves it whole for a single row, but
    // takes each row's own quantity when there are several.
    answers('ConfirmAddProduct', ({ lstPutawayProductDetail: rows, inputquantity, listDetailFeedBack }) =>
      direct(() => bookPut(world, rows as DirectRow[], inputquantity, listDetailFeedBack as WorkMessageDetail[])),
    )
    answers('ConfirmReturnLocation', ({ lstPutawayProductDetail: rows }) =>
      direct(() => bookReturn(world, rows as DirectRow[])),
    )
  },
  // Queued work confirms a process apart from its move. For goods from a cleared shelf the move
  // has to be booked first, because `putAfterClearing` turns down a confirmed process. The process
  // id is compared strictly, so an id sent as text would match nothing.
  books: (world) => ({
    'WHS.REQUESTSTOCK_PROCESS_UPD': (values) =>
      confirmProcess(world, values.I_REQUESTSTOCKPROCESSID, Number(values.I_CONFIRMQUANTITY)),
    'WHS.WHS_FEEDBACK_TYPE_INS': (values) => keepFeedback(world, values),
  }),
  booksInstead: (world) => ({
    'WHS.WHS_PAPRODUCT_CHANGELOCATION': (values) => {
      // Brings the message into the shape of a direct row, so both ways share one check. With 12
      // in hand from a cleared shelf, that shelf goes from 0 to 12 and back to 0 as the goods move
      // on.
      const row = {
        PRODUCTID: String(values.V_PRODUCTID),
        FROMLOCATIONID: Number(values.V_FROMLOCATIONID),
        TOLOCATIONID: Number(values.v_TOLOCATIONID),
        EXPIREDDATE: values.V_EXPIREDDATE as string | null,
      }
      return putAfterClearing(world, row, Number(values.V_QUANTITY))
    },
  }),
  warehouseMenu: [refillTool(250, 'Châm hàng Alphabet mới', 'addproductlocationinventoryalphabetnew')],
  guides: (world) => [zoneGuide(world)],
}

/**
 * Picks the shelf for the rest of a pallet by the guide's setting. "back" replies with an id
 * alone, before any search; "none" matches no shelf and gives id 0 without a symbol.
 */
function returnShelf(world: World, from: number) {
  const { warehouse } = world
  const zones = world.use(Zones)
  const { returnAnswer } = zones
  if (returnAnswer === 'back') return { SUGGESTLOCATIONID: -404 }
  const shelf = warehouse.locations.find(({ id, area }) => {
    // Both checks are needed: a shelf keeps its pallet code after its goods are gone, and then
    // doesn't count as empty.
    if (returnAnswer === 'empty')
      return area === zones.reserve && !zones.pallets.has(id) && palletOn(warehouse, id).length === 0
    return returnAnswer === 'old' ? id === from : returnAnswer === 'stocked' && id === zones.returnShelf.id
  })
  return {
    SUGGESTLOCATIONID: shelf?.id ?? 0,
    SUGGESTLOCATIONSYMBOL: shelf?.symbol,
    PRIORITIZE: returnAnswer === 'empty' ? 3 : 1,
  }
}
