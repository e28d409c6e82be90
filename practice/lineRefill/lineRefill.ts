/*
 * Serves the suggestions for refilling pick shelves and the questions about a reserve shelf. Each
 * suggestion route starts from `ShelfLines.suggestions` and differs only in how it filters the
 * rows. Questions about a pallet read the warehouse stock through `palletOn`, and counts are
 * written back to that stock by `bookShelfRows`. A shelf is therefore shown as it stands after
 * earlier puts and counts.
 */
import type { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { StockRow } from '@/module/whs/data/replenishment/records'
import { logistics, operationsOf } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import { refillTool } from '../replenishment/replenishment'
import { lineGuides } from './lineGuides'
import { bookShelfRows, palletOn, shelfRow, stockRow } from './pallets'
import { bufferAreas, ShelfLines } from './ShelfLines'

/** Refilling line by line, and what is asked about any reserve shelf: its pallet, its count, where its rest can go. */
export const lineRefill: PracticeArea = {
  // Used for what its constructor does: it adds the areas, goods and stock to the warehouse and
  // collects the needs.
  prepare: (world) => world.use(ShelfLines),
  routes(routes, world) {
    const { warehouse } = world
    const lines = world.use(ShelfLines)
    const answers = operationsOf<AddProductLocationFactory>(routes)
    type InStore = { strStoreIDs: string }
    type OnShelf = { FromLocationID: number }

    // The text has to hold a single store id. A list such as `1,2` becomes NaN, which equals no
    // store, so no needs are used.
    logistics<InStore>(routes, 'SuggestAddProductAppoffline', 'record', ({ strStoreIDs }) =>
      lines.suggestions(Number(strStoreIDs)),
    )
    // Only rows bound for an area in `byName` stay, here area 181; its id is turned into a number
    // for the comparison.
    logistics<InStore>(routes, 'SuggestAddProductByPropertyAppoffline', 'record', ({ strStoreIDs }) =>
      lines.suggestions(Number(strStoreIDs)).filter((row) => bufferAreas.byName.includes(Number(row.PARENTLOCATIONID))),
    )
    // What else the pallet in hand can fill: rows from the same reserve shelf for other products.
    // `L02-01-01` holds two products, so leaving out one keeps the rows of the other. Both ids are
    // trimmed, since one side may be padded and the other not.
    logistics<Parameters<AddProductLocationFactory['SuggestAddProductRemain']>[0]>(
      routes,
      'SuggestAddProductRemain',
      'record',
      ({ intStoreID, intFromLocationID, strProductIDExcept }) =>
        lines
          .suggestions(intStoreID)
          .filter(
            (row) => row.FROMLOCATIONID === intFromLocationID && row.PRODUCTID.trim() !== strProductIDExcept.trim(),
          ),
    )
    // Two operations share one answer, the rows that still have stock on the shelf.
    for (const name of ['WHSPutAwayProductByLocationID', 'WHSPutawayProductSearch']) {
      logistics<OnShelf>(routes, name, 'record', ({ FromLocationID }) => ({
        IsError: false,
        dtReturn: palletOn(warehouse, FromLocationID).map(stockRow),
      }))
    }
    // A rest joins the same product on another reserve shelf.
    logistics<OnShelf & { SearchProductBO: StockRow }>(routes, 'SuggestToLocationReturn', 'record', (fields) => ({
      IsError: false,
      ToLocationInfo: warehouse.stock
        .filter(({ product, quantity }) => product.id === fields.SearchProductBO.PRODUCTID.trim() && quantity > 0)
        .filter(({ location }) => location.area.kind === 'reserve' && location.id !== fields.FromLocationID)
        .map(({ location }) => ({ TOLOCATIONID: location.id, TOLOCATIONSYMBOL: location.symbol })),
    }))
    answers('GetPutAwatyProductOfLocationVer2', ({ strlocationsymbol, strProductID, strBatchno }) => {
      // Without a batch in the request, all batches of the product on the shelf are taken.
      const deliveries = palletOn(warehouse, warehouse.location(strlocationsymbol).id).filter(
        ({ product, batch }) => product.id === strProductID.trim() && (!strBatchno || batch === strBatchno),
      )
      // A set keeps the order of insertion and `palletOn` sorts by date, so the batch with the
      // nearest date comes first.
      const batches = new Set(deliveries.map(({ batch }) => batch))
      return {
        IsError: false,
        ListPutAwayProductDetailBO: [...batches].map((batch) => {
          // Never empty, because the batch was taken from these deliveries; both `goods[0]!` and
          // `shelfRow` rely on that.
          const goods = deliveries.filter((stock) => stock.batch === batch)
          return shelfRow(goods, lines.shelfLives.get(goods[0]!.product))
        }),
        listExchangeUnitByStore: [],
      }
    })
    answers('BeforeStartStockCount', ({ listPutAwayProductBO }) => {
      // The rows arrive as JSON text within the request, in the shape that `shelfRow` gives them.
      world.change(() => bookShelfRows(warehouse, JSON.parse(listPutAwayProductBO)))
      return { IsError: false }
    })
  },
  settings: () => ({ bufferAreas }),
  warehouseMenu: [
    refillTool(180, 'Châm hàng theo dãy', 'addproductlocationnew'),
    refillTool(181, 'Châm hàng kệ đệm', 'addproductlocationinventory'),
    refillTool(182, 'Châm hàng Alphabet', 'addproductlocationinventoryalphabet'),
  ],
  guides: lineGuides,
}
