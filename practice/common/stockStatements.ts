import type { Stock } from './Warehouse'

/** What brings a phone's copy from one stock to the other. The statements say by how much, so none may run twice. */
export function stockStatements(before: Stock[], after: Stock[]): string[] {
  const [old, now] = [byDelivery(before), byDelivery(after)]
  return [...new Map([...old, ...now])].flatMap(([where, { location, product, quantity, expires, batch }]) => {
    const was = old.get(where)?.quantity
    if (was === undefined)
      return `INSERT INTO WHS_LOCATION_INSTOCK VALUES (${location.id}, '${product.id}', ${quantity}, '${expires}', '${batch}')`
    const more = (now.get(where)?.quantity ?? 0) - was
    return more === 0 ? [] : `UPDATE WHS_LOCATION_INSTOCK SET QUANTITY = QUANTITY + ${more} WHERE ${where}`
  })
}

function byDelivery(stock: Stock[]): Map<string, Stock> {
  return new Map(
    stock.map((row) => [
      `LOCATIONID = ${row.location.id} AND PRODUCTID = '${row.product.id}' AND BATCHNO = '${row.batch}'`,
      row,
    ]),
  )
}
