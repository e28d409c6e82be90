import type { CodeGroup, Table } from '../guide/Guide'
import type { Order } from './orders'
import type { Location, Product, Stock } from './Warehouse'

// The warehouse's things as the guides show them.

export function placeCodes(title: string, locations: Location[]): CodeGroup {
  return { title, codes: [...new Set(locations)].map(({ symbol, area }) => ({ code: symbol, note: area.name })) }
}

/** The code of every pack. */
export function productCodes(title: string, products: Product[]): CodeGroup {
  const codes = [...new Set(products)].flatMap(({ name, packs }) =>
    packs.map((pack) => ({
      code: pack.lot,
      note: `${name}: ${pack.name}${pack.rate === 1 ? '' : ` ${pack.rate} ${packs[0]!.name}`}`,
    })),
  )
  return { title, codes }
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

function named({ id, name }: Product): string {
  return `${id} ${name}`
}

function amount(quantity: number, { packs }: Product): string {
  return `${quantity} ${packs[0]!.name}`
}
