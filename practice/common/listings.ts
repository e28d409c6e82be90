/*
 * Turns places, products, orders, stock and received feedback into the code groups and tables that
 * guides show. The functions only read what they are given: each filter or spread makes a new
 * array before anything is sorted, so the live stock keeps its order. Quantities stay in base
 * units and are written with the name of a product's first pack.
 */
import { checkLetter, parse } from '@/lib/locationCode'
import type { CodeGroup, Table } from '../guide/Guide'
import type { Order } from './orders'
import type { ReceivedWork } from './ReceivedWork'
import type { Location, Product, Stock, Warehouse } from './Warehouse'

// The warehouse's things as the guides show them.

export function placeCodes(title: string, locations: Location[]): CodeGroup {
  // The Set compares objects, so a place that is passed twice is listed once, where it came first.
  return { title, codes: [...new Set(locations)].map(({ symbol, area }) => ({ code: symbol, note: area.name })) }
}

/** The labels that hang on the shelves of a store, each with its check letter. */
export function shelfLabels(title: string, locations: Location[], storeId: number): CodeGroup {
  const codes = [...new Set(locations)].map(({ symbol, area }) => {
    // A symbol that can't be parsed becomes an empty object, and a label without a letter says so
    // in its note.
    const letter = checkLetter(parse(symbol, storeId) ?? {})
    return { code: `${symbol}/${storeId}`, note: `${area.name}: ${letter ? 'chữ ' + letter : 'không có chữ'}` }
  })
  return { title, codes }
}

/** The code of every pack. */
export function productCodes(title: string, products: Product[]): CodeGroup {
  // Duplicates are removed by product, not by code: two products whose cartons share a code both
  // stay, each with its own note. A carton of 30 reads "Thùng 30 Gói", the base unit just "Gói".
  const codes = [...new Set(products)].flatMap(({ name, packs }) =>
    packs.map((pack) => ({
      code: pack.lot,
      note: `${name}: ${pack.name}${pack.rate === 1 ? '' : ` ${pack.rate} ${packs[0]!.name}`}`,
    })),
  )
  return { title, codes }
}

/** An order's code, then each of its shelves with the product that lies there, as a picker comes by them. */
export function stopCodes({ code, lines }: Order, { stock }: Warehouse): CodeGroup {
  // Rows with quantity 0 are kept, so a shelf that was picked empty remains a stop. Products are
  // matched as objects, so the order must come from this same warehouse.
  const rows = stock
    .filter(({ location, product }) => location.area.kind === 'pick' && lines.some((line) => line.product === product))
    .sort((one, other) => one.location.symbol.localeCompare(other.location.symbol))
  // Two deliveries of one product on one shelf have the same key and make one stop. The Map keeps
  // the sorted order of the first.
  const stops = new Map(rows.map((row) => [`${row.location.id} ${row.product.id}`, row]))
  const codes = [...stops.values()].flatMap(({ location, product }) => [
    { code: location.symbol, note: 'Kệ' },
    { code: product.packs[0]!.lot, note: product.name },
  ])
  return { title: `Lệnh chia ${code}`, codes: [{ code, note: 'Lệnh chia' }, ...codes] }
}

export function orderTable({ code, lines }: Order): Table {
  return {
    title: `Lệnh chia ${code}`,
    columns: ['Sản phẩm', 'Cần lấy', 'Đã lấy', 'Đã xuất'],
    rows: lines.map(({ product, requested, picked, output }) => [
      named(product),
      amount(requested, product),
      picked,
      output,
    ]),
  }
}

/**
 * Moving goods leaves emptied rows behind with quantity 0, which are hidden here. Symbols have
 * two-digit parts, so sorting them as text gives the order of the shelves.
 */
export function stockTable(stock: Stock[]): Table {
  return {
    title: 'Tồn kho',
    columns: ['Vị trí', 'Sản phẩm', 'Số lượng', 'Hạn sử dụng'],
    rows: stock
      .filter(({ quantity }) => quantity > 0)
      .sort((one, other) => one.location.symbol.localeCompare(other.location.symbol))
      .map(({ location, product, quantity, expires }) => [
        location.symbol,
        named(product),
        amount(quantity, product),
        expires,
      ]),
  }
}

/**
 * Feedback from refused messages is left out, because `booked` skips them.
 */
export function feedbackTable(received: ReceivedWork): Table {
  return {
    title: 'Phản hồi',
    columns: ['Loại', 'Nội dung'],
    rows: received
      .booked('WHS.WHS_FEEDBACK_TYPE_INS')
      .map(({ values }) => [Number(values.I_CATEGORYID), String(values.I_CONTENT)]),
  }
}

function named({ id, name }: Product): string {
  return `${id} ${name}`
}

function amount(quantity: number, { packs }: Product): string {
  return `${quantity} ${packs[0]!.name}`
}
