/*
 * Divides what was picked for a picking code into one package per order and makes the papers for
 * them. `dividedProducts` works the shares out afresh from the order lines on each call, for the
 * division screen as well as for the history. Asking for a paper stores its shares in
 * `DivisionPapers`, and the next division then marks those shares as no longer new.
 */
import type { Hono } from 'hono'
import { html } from 'hono/html'
import { sum } from '@/lib/exact'
import type {
  DividedPackage,
  DividedProduct,
  ProductDividedPackage,
} from '@/module/whs/data/picking/operations/packages'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OrderLine } from '../common/orders'
import { logistics, operationsOf, pass } from '../operations'
import type { Paper } from '../printing/printing'
import type { World } from '../World'
import { PickingCodes, type PickingCode } from './PickingCodes'

/** Every share of a package whose paper was asked for, the first one first. */
export class DivisionPapers {
  /**
   * Grows with each paper, and its length also serves as the paper's number.
   */
  records: ProductDividedPackage[] = []
}

type Asked = Parameters<PickingProductFactory['GetProductDividedPackage']>[0]

/** What was picked of a product goes into one package for each order. */
export function paperRoutes(routes: Hono, world: World): void {
  const codes = world.use(PickingCodes)
  const papers = world.use(DivisionPapers)

  // An unknown picking code throws in `find`; a known one with nothing picked, or with no picked
  // product of that name, gets the message instead.
  logistics<Asked>(routes, 'GetProductDividedPackage', 'record', ({ intPickingCode, strProductID }) => {
    const Data = dividedProducts(codes.find(intPickingCode), papers, strProductID)
    return Data.length > 0
      ? { IsError: false, Data }
      : { IsError: true, Message: 'Chưa có sản phẩm nào được lấy để chia' }
  })
  // The body is a list, whose entries come as numbered fields.
  logistics<Record<string, ProductDividedPackage>>(routes, 'AddProductDividedPackage', 'record', (fields) => {
    // Numbered keys come out in ascending order, so the shares keep the order of the list that was
    // sent.
    const records = Object.values(fields)
    // Stored before the paper is named, so the number counts these shares too: three shares make
    // GiayChia3, and two more then make GiayChia5.
    papers.records.push(...records)
    return { IsError: false, Data: JSON.stringify([paperOf(records, papers.records.length)]) }
  })
  operationsOf<PickingProductFactory>(routes)('GetPutAwayProductHistory', ({ strVoucherConcern }) => {
    const code = codes.ofOrders(strVoucherConcern)
    // `ofOrders` needs the exact orders of a picking code in their own order; other requests are
    // answered with `pass`.
    if (!code) return pass
    const rows = dividedProducts(code, papers, '').map(({ ProductID, ProductName, QuantityUnit, Quantity }) => ({
      PRODUCTID: ProductID,
      PRODUCTNAME: ProductName,
      QUANTITYUNIT: QuantityUnit,
      QUANTITY: Quantity,
      ODDQUANTITY: 0,
    }))
    return { IsError: false, Data: JSON.stringify(rows) }
  })
}

/** `named`: a product's id or one of its codes; empty for all. */
function dividedProducts({ orders }: PickingCode, { records }: DivisionPapers, named: string): DividedProduct[] {
  // The order's code is kept beside each line, as a line doesn't name its order. Orders that have
  // none of a product yet get no package of it.
  const picked = orders.flatMap(({ code, lines }) =>
    lines.filter((line) => line.picked > 0).map((line) => ({ code, line })),
  )
  // The orders of a code share their product objects, so the set leaves each product once.
  return [...new Set(picked.map(({ line }) => line.product))]
    .filter(({ id, packs }) => ['', id, ...packs.map(({ lot }) => lot)].includes(named))
    .map((product) => {
      // Order and product must both match: a paper for one order leaves the other shares of the
      // product new. The quantity plays no part, so a share stays printed when more is picked
      // later.
      const isPrinted = (code: string) =>
        records.some((one) => one.VoucherConcern === code && one.ProductID === product.id)
      // With the juice of 2623001 fully picked, this gives packages of 48 and 24, and `Quantity`
      // becomes 72. The third order asked for none and has no line.
      const lstDetail = picked
        .filter(({ line }) => line.product === product)
        .map(({ code, line }) => packageOf(code, line, !isPrinted(code)))
      const Quantity = sum(lstDetail, (one) => one.Quantity)
      return {
        ProductID: product.id,
        ProductName: product.name,
        Quantity,
        QuantityUnit: product.packs[0]!.name,
        lstDetail,
      }
    })
}

function packageOf(order: string, { product, picked }: OrderLine, IsPrintNew: boolean): DividedPackage {
  // `picked` counts base units, so the package is stated in the first pack with a rate of 1: 48
  // bottles stay 48, not two cartons.
  const { id, name, lot } = product.packs[0]!
  const unit = {
    PRODUCTID: product.id,
    ROOTPRODUCTID: product.id,
    PRODUCTNAME: product.name,
    LOTID: lot,
    QUANTITY: picked,
    DIVIDEDQUANTITY: picked,
    EXCHANGEQUANTITYUNITID: id,
    EXCHANGEQUANTITY: 1,
    EXCHANGEQUANTITYUNITNAME: name,
  }
  const line = { VOUCHERCONCERN: order, QuantityUnitID: id, QuantityUnit: name, LOCATIONSYMBOL: 'X01-01-01' }
  return { Quantity: picked, QuantityUnit: name, IsPrintNew, lstProduct: [{ ...line, ListExchangeUnitBO: [unit] }] }
}

function paperOf(records: ProductDividedPackage[], number: number): Paper {
  // The template escapes the names put into it, while the nested paragraphs go in as markup.
  // `String` needs a finished text, so nothing in here may be a promise.
  const content = html`<!doctype html>
    <html lang="vi">
      <meta charset="utf-8" />
      <title>Giấy chia</title>
      <h1>Giấy chia</h1>
      ${records.map((one) => html`<p>${one.VoucherConcern}: ${one.ProductName}, ${one.Quantity} ${one.Quantityunit}</p>`)}
    </html>`
  return { Name: `GiayChia${number}`, PaperSize: 'A4', Content: String(content) }
}
