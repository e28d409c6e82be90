import { exact } from '@/lib/exact'
import { expiryOf, remainder, type Suggestion } from '../rows/suggestions'

/** What a number box holds: a text once it was emptied. */
export type Typed = number | '' | null | undefined

/** Why so much of a row, or of a group's total, can't be confirmed; undefined when it can. Nothing typed is NaN. */
export type QuantityCheck = (quantity: number, row: Suggestion) => string | undefined

export const quantityMissing = 'Vui lòng nhập số lượng châm hàng, xin cảm ơn!'

/** 0 passes. */
export const entered = (quantity: number) => (quantity >= 0 ? undefined : quantityMissing)

const aboveZero: QuantityCheck = (quantity) => (quantity > 0 ? undefined : quantityMissing)

export function withinStock(
  quantity: number,
  row: Pick<Suggestion, 'FROMLOCATIONSYMBOL' | 'FROMLOCATIONINSTOCKQUANTITY'>,
): string | undefined {
  const { FROMLOCATIONSYMBOL: shelf, FROMLOCATIONINSTOCKQUANTITY: stock } = row
  return quantity > stock
    ? `Kệ châm (${shelf}). Số lượng lấy [${quantity}] không được lớn hơn tồn hệ thống [${stock}], vui lòng kiểm tra lại!`
    : undefined
}

const atMostFifthMore: QuantityCheck = (quantity, row) =>
  quantity > exact(remainder(row) * 1.2)
    ? 'Số lượng lấy không được nhiều hơn 20% so với số lượng yêu cầu, vui lòng kiểm tra lại!'
    : undefined

export const nothingTaken = 'Vui lòng nhập số lượng sản phẩm đã lấy!'

const somethingTaken: QuantityCheck = (quantity) => (quantity ? undefined : nothingTaken)

const takenAboveZero: QuantityCheck = (quantity) =>
  quantity < 0 ? 'Số lượng lấy phải lớn hơn 0, vui lòng kiểm tra lại!' : undefined

/** For goods that are taken now and put later. */
export const takeChecks = [somethingTaken, withinStock, atMostFifthMore, takenAboveZero]

/** For a put that only the reserve shelf's stock limits. */
export const stockChecks = [aboveZero, withinStock]

/** For one that may also be no more than a fifth above its suggestion. */
export const putChecks = [...stockChecks, atMostFifthMore]

function overSuggestion(start: string, quantity: number, row: Suggestion): string | undefined {
  return quantity > remainder(row)
    ? `${start} thực tế (${quantity}) lớn hơn số lượng ứng dụng gợi ý (${remainder(row)}), vui lòng kiểm tra lại!`
    : undefined
}

export const withinSuggestion: QuantityCheck = (quantity, row) => overSuggestion('Số lượng', quantity, row)

/** The same for one of several dates. */
export const dateWithinSuggestion: QuantityCheck = (quantity, row) =>
  overSuggestion(`Hạn sử dụng [${expiryOf(row)}] số lượng`, quantity, row)

/** How many of a packing unit its box holds: none when it is empty or has a minus. */
export function countIn(typed: Typed): number {
  return Math.max(0, numberOf(typed) || 0)
}

export function numberOf(typed: Typed): number {
  return typeof typed === 'number' && Number.isFinite(typed) ? typed : Number.NaN
}

/** The text of the first check that refuses. */
export function refusalOf(typed: Typed, row: Suggestion, checks: QuantityCheck[]): string | undefined {
  return checks.map((check) => check(numberOf(typed), row)).find(Boolean)
}
