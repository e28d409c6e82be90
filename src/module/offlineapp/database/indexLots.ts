import type { LocalDatabase } from './LocalDatabase'

/** Each scan of a product looks in these columns, among hundreds of thousands of lots. */
const scanned = ['LOTID', 'PRODUCTID', 'BASICPRODUCTID']

const indexed = `
  SELECT part.name FROM pragma_index_list('PM_PRODUCT_LOT') AS found, pragma_index_info(found.name) AS part
  WHERE part.seqno = 0 AND NOT found.partial`

/** Makes the indexes that a new warehouse file lacks for them, or none. */
export async function indexLots(warehouse: LocalDatabase): Promise<void> {
  const { data } = await warehouse.select<{ name: string }>(indexed, [])
  const missing = scanned.filter((column) => !data.some(({ name }) => name === column))
  await warehouse.sqlBatch(
    missing.map((column) => `CREATE INDEX PM_PRODUCT_LOT_${column} ON PM_PRODUCT_LOT (${column})`),
  )
}
