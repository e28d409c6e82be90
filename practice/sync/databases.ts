import sqlite3InitModule, { type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import type { Hono } from 'hono'
import { serverPaths } from '../deployment/settings'
import type { World } from '../World'

/**
 * Version of the data, message queue, log of changes that failed, what a picker is working on, and the warehouse itself. A
 * column that comes new here has to be in the group's own file, and on the phones, before a release of the app names it.
 */
const offlineTables = `
  CREATE TABLE OFFLINE_SYSTEMDATA (VERSIONNUMBER INTEGER, LASTPUBLISHERDETAILID INTEGER);
  CREATE TABLE OFFLINE_SYNC_MESSAGEPUSH (
    ID TEXT PRIMARY KEY, ACTION TEXT, MODULE TEXT, EXEC_COUNT INTEGER, EXEC_BY TEXT, EXEC_DATE TEXT, CREATEBY TEXT, CREATEDATE TEXT,
    MODIFYBY TEXT, MODIFYDATE TEXT, STATUS TEXT, MESSAGE TEXT
  );
  CREATE TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL (
    ID TEXT PRIMARY KEY, TRANID TEXT NOT NULL, ACTION TEXT, STORENAME TEXT, PARAM TEXT, PARAM_OUT TEXT, EXEC_TYPE INTEGER, ORDERINDEX INTEGER,
    MESSAGE TEXT, EXEC_MESSAGE TEXT, EXCEPTION_MESSAGE TEXT, ADDITIONALPARAM TEXT
  );
  CREATE INDEX MESSAGEPUSHDETAIL_TRANID ON OFFLINE_SYNC_MESSAGEPUSHDETAIL (TRANID);
  CREATE TABLE SYNC_PUBLISHERDETAIL (
    PUBLISHERDETAILID INTEGER, PUBLISHERID INTEGER, MESSAGEID INTEGER, INITTIME TEXT, SQL TEXT, ISQUEUE INTEGER, STOREID INTEGER
  );
  CREATE TABLE WHS_ALLOCATEDPRODUCT (
    ALLOCATEDPRODUCTID TEXT PRIMARY KEY, VOUCHERCONCERN TEXT, PRODUCTID TEXT, INVENTORYSTATUSID INTEGER, QUANTITY REAL, PICKEDQUANTITY REAL
  );
  CREATE TABLE WHS_ALLOCATEDPRODUCT_GET (
    ALLOCATEDPRODUCTID TEXT, PRODUCTNAME TEXT, SUBGROUPID INTEGER, SUBGROUPNAME TEXT, MAINGROUPID INTEGER, MAINGROUPNAME TEXT,
    PARENTLOCATIONID TEXT, PARENTLOCATIONSYMBOL TEXT, LOCATIONID INTEGER, LOCATIONSYMBOL TEXT, INSTOCKQUANTITY REAL, QUANTITYUNIT TEXT,
    EXCHANGEQUANTITYDISPLAY REAL, BASICQUANTITY REAL, EXCHANGEQUANTITYUNITNAME TEXT, EXCHANGEQUANTITYRATEDISPLAY TEXT, "INDEX" INTEGER,
    EXCHANGEQUANTITY REAL, EXCHANGEPRODUCTID TEXT, EXPIREDDATE TEXT, IMAGEURL TEXT, BATCHNO TEXT
  );
  CREATE INDEX ALLOCATEDPRODUCT_GET_ID ON WHS_ALLOCATEDPRODUCT_GET (ALLOCATEDPRODUCTID);
  CREATE TABLE PM_PRODUCT_LOT (RECORDID INTEGER PRIMARY KEY, LOTID TEXT, PRODUCTID TEXT, BASICPRODUCTID TEXT, ISDEFAULT INTEGER, PRODUCTNAME TEXT, QUANTITYUNIT TEXT, EXCHANGEQUANTITY REAL);
  CREATE INDEX PRODUCT_LOT_PRODUCT ON PM_PRODUCT_LOT (PRODUCTID);
  CREATE TABLE PM_PRODUCT (PRODUCTID TEXT PRIMARY KEY, PRODUCTNAME TEXT, QUANTITYUNIT TEXT, SUBGROUPID INTEGER, MAINGROUPID INTEGER);
  CREATE TABLE WHS_LOCATION (LOCATIONID INTEGER PRIMARY KEY, LOCATIONSYMBOL TEXT, PARENTLOCATIONID INTEGER, PARENTLOCATIONSYMBOL TEXT, STOREID INTEGER);
  CREATE TABLE WHS_LOCATION_INSTOCK (LOCATIONID INTEGER, PRODUCTID TEXT, QUANTITY REAL, EXPIREDDATE TEXT, BATCHNO TEXT)`

const deliveryTables = 'CREATE TABLE LSM_DELIVERY_JSON (SALEORDERID TEXT PRIMARY KEY, JSON TEXT)'

/** The database of the warehouse tools, as the world stands now. */
export function offlineDatabase({ warehouse, dataVersion, published }: World): Promise<Uint8Array<ArrayBuffer>> {
  return built(offlineTables, {
    'OFFLINE_SYSTEMDATA (VERSIONNUMBER, LASTPUBLISHERDETAILID)': [[dataVersion, published.at(-1)?.PULLDETAILID ?? 0]],
    'PM_PRODUCT_LOT (LOTID, PRODUCTID, BASICPRODUCTID, ISDEFAULT, PRODUCTNAME, QUANTITYUNIT, EXCHANGEQUANTITY)':
      warehouse.products.flatMap(({ id, name, packs }) =>
        packs.map((pack) => [pack.lot, id, id, pack.rate === 1 ? 1 : 0, name, pack.name, pack.rate]),
      ),
    PM_PRODUCT: warehouse.products.map(({ id, name, packs, subgroup }) => [
      id,
      name,
      packs[0]!.name,
      subgroup.id,
      subgroup.maingroup.id,
    ]),
    WHS_LOCATION: warehouse.locations.map(({ id, symbol, area }) => [
      id,
      symbol,
      area.id,
      area.symbol,
      warehouse.storeId,
    ]),
    WHS_LOCATION_INSTOCK: warehouse.stock.map(({ location, product, quantity, expires, batch }) => [
      location.id,
      product.id,
      quantity,
      expires,
      batch,
    ]),
  })
}

/** The empty order list of a delivery run. */
export function deliveryDatabase(): Promise<Uint8Array<ArrayBuffer>> {
  return built(deliveryTables, {})
}

/** Where the app gets a whole warehouse database. */
export const offlineDatabasePath = serverPaths.warehouse + '/databases/OfflineApp.db'

/** Hands out the files. */
export function databases(routes: Hono, world: World): void {
  // A plain web server says no more, and by this a browser may keep a file for weeks.
  const file = { 'Content-Type': 'application/vnd.sqlite3', 'Last-Modified': 'Thu, 01 Jan 2026 00:00:00 GMT' }
  routes.get(offlineDatabasePath, async (c) => c.body(await offlineDatabase(world), 200, file))
  routes.get(serverPaths.warehouse + '/SqlLiteTemplate/DeliveryTemplateV1.db', async (c) =>
    c.body(await deliveryDatabase(), 200, file),
  )
}

let sqlite: Promise<Sqlite3Static> | undefined

/** A database file with these tables, and rows by "TABLE (COLUMN, …)". */
async function built(tables: string, content: Record<string, (string | number)[][]>): Promise<Uint8Array<ArrayBuffer>> {
  const { capi, oo1 } = await (sqlite ??= sqlite3InitModule())
  const database = new oo1.DB()
  try {
    database.exec(tables)
    database.transaction(() => {
      for (const [table, rows] of Object.entries(content)) {
        for (const row of rows)
          database.exec({ sql: `INSERT INTO ${table} VALUES (${row.map(() => '?').join(', ')})`, bind: row })
      }
    })
    return new Uint8Array(capi.sqlite3_js_db_export(database))
  } finally {
    database.close()
  }
}
