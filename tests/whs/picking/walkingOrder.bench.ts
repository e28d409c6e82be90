/*
 * Measures how long the app takes to read 5,000 pick lines and sort them into walking order,
 * beside a plain SQL join over the same rows. The app's own tables are filled first, then copied
 * row by row into a bare SQLite database, so that both sides work on the same data. All of this
 * runs before the benchmarks and isn't timed.
 */
import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { bench, describe } from 'vitest'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'
import { inWalkingOrder } from '@/module/whs/picking/shared/run/stops'
import { offlineDatabase } from '@practice/sync/databases'
import { World } from '@practice/World'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'

// What it costs to bring a large pick back in walking order, beside the database's own work for the same rows. The
// summary should stay below 3x.

const { products, locations } = new World().warehouse

const lines = Array.from({ length: 5_000 }, (_, index): SuggestedProduct => {
  const product = products[index % products.length]!
  // Steps of 7 scatter the lines over the shelves, so the input doesn't arrive already sorted.
  const location = locations[(index * 7) % locations.length]!
  return {
    VoucherConcernList: [{ VoucherConcern: `SC${index % 10}`, Quantity: 30 }],
    ProductID: product.id,
    ProductName: product.name,
    InventoryStatusID: 1,
    SubGroupID: product.subgroup.id,
    SubGroupName: product.subgroup.name,
    MainGroupID: product.subgroup.maingroup.id,
    MainGroupName: product.subgroup.maingroup.name,
    RequestQuantity: 30,
    PickedQuantity: 0,
    LstLocationID: `${location.area.id}`,
    LstLocationSymbol: location.area.symbol,
    QuantityUnit: product.packs[0]!.name,
    ExpiredDate: '2026-07-31',
    LocationID: location.id,
    LocationSymbol: location.symbol,
    PickingStoreID: 1488,
    Quantity: 30,
    Stt: index,
    ConvertQuantityUnit: {
      ExchangeQuantity: 1,
      BasicQuantity: 6,
      ExchangeQuantityUnitName: 'Thùng',
      ExchangeQuantityRateDisplay: '24 Gói/Thùng',
    },
    listExchangeQuantityUnit: product.packs.map(({ id, name, rate, lot }) => ({
      EXCHANGEQUANTITY: rate,
      EXCHANGEQUANTITYUNITID: id,
      EXCHANGEQUANTITYUNITNAME: name,
      QUANTITY: 1,
      BOXTYPE: 0,
      LOTID: lot,
      PRODUCTID: product.id,
      ROOTPRODUCTID: product.id,
      PRODUCTNAME: product.name,
    })),
    ExchangeQuantity: 1,
    ExchangeProductID: product.id,
    ImageUrl: null,
    BatchNo: 'L90',
  }
})

const { app } = testApp()
const sql = await openDatabase(app)
const tables = app.use(PickingTables)
// Both calls are needed: they fill the two tables that are copied and joined below.
await tables.InsertAllocatedProduct(lines)
await tables.UpdateSuggestedLocation(lines)

// The same rows in a database without anything of the app around it.
const { capi, oo1 } = await sqlite3InitModule()
// The file has to exist in SQLite's virtual file system before it is opened, as "w" opens for
// writing but doesn't create.
capi.sqlite3_js_posix_create_file('/plain.db', await offlineDatabase(new World()))
const plain = new oo1.DB('/plain.db', 'w')
for (const table of ['WHS_ALLOCATEDPRODUCT', 'WHS_ALLOCATEDPRODUCT_GET']) {
  const { data } = await sql.select(`SELECT * FROM ${table}`, [])
  // Values go in by position, so both databases need the same column order. The first row gives
  // the number of placeholders, which takes at least one row.
  const insert = plain.prepare(
    `INSERT INTO ${table} VALUES (${Object.keys(data[0]!)
      .map(() => '?')
      .join(', ')})`,
  )
  // One transaction for the whole table; stepReset makes the statement ready for the next row.
  plain.transaction(() => data.forEach((row) => insert.bind(Object.values(row) as string[]).stepReset()))
  insert.finalize()
}

describe('5,000 pick lines', () => {
  bench('plain SQL', () => {
    plain.selectObjects(
      'SELECT * FROM WHS_ALLOCATEDPRODUCT JOIN WHS_ALLOCATEDPRODUCT_GET USING (ALLOCATEDPRODUCTID) ORDER BY "INDEX"',
    )
  })
  bench('in walking order', async () => {
    // The orders are passed as one text with a comma at both ends, ",SC0,SC1,…,SC9,", which covers
    // all the lines made above.
    inWalkingOrder(
      await tables.GetListProductByListSO(`,${Array.from({ length: 10 }, (_, order) => `SC${order}`)},`, '-1'),
      1488,
    )
  })
})
