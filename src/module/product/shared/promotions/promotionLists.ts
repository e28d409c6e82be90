import { bundles } from '@/lib/lists'
import { groupKey, groupTypes, isAvailable, isDeal, isGift, isSoldOut, type PromotionERP } from './PromotionERP'

/** Something to tap. One that is hidden still takes part in every rule. */
export interface Choice {
  kind: 'PROMOTIONGIFT' | 'PROMOTIONDISCOUNT' | 'REMOVEGIFT'
  /** A discount and "Bỏ chọn" stand for the first row of their group. */
  row: PromotionERP
  isRadio: boolean
  isDisabled: boolean
  isOn: boolean
}

export interface Group {
  /** Its first row. */
  entry: PromotionERP
  rows: PromotionERP[]
  /** In the order in which they are shown. */
  choices: Choice[]
}

export interface Promotion {
  /** Its first row. */
  entry: PromotionERP
  groups: Group[]
}

/** Copies of the rows of a reply that its first row names, in the order and as often as it names them. */
export function namedRows(reply: PromotionERP[]): PromotionERP[] {
  const ids = (reply[0]?.lstPromotionId ?? '').split(',').filter((piece) => piece.trim() !== '')
  return ids.flatMap((id) => reply.filter((row) => row.PROMOTIONID === Number(id))).map((row) => ({ ...row }))
}

/** Rows of one list, the free ones or the deals, by promotion and group. Nothing is chosen yet. */
export function promotionList(rows: PromotionERP[]): Promotion[] {
  return bundles(rows, (row) => row.PROMOTIONID).map((ofPromotion) => ({
    entry: ofPromotion[0]!,
    groups: bundles(ofPromotion, groupKey).map((rows) => ({
      entry: rows[0]!,
      rows,
      choices: isDeal(rows[0]!) ? dealChoices(rows) : freeChoices(rows),
    })),
  }))
}

export function giftChoice(row: PromotionERP): Choice {
  const isDisabled = isDeal(row) && isSoldOut(row)
  return { kind: 'PROMOTIONGIFT', row, isRadio: !(row.ISFIXED > 0), isDisabled, isOn: false }
}

/** The gifts of a group have run out, so its discount is offered: one of a fixed set, or all to choose from. */
function ViewDiscount(rows: PromotionERP[], ISFIXED: number): boolean {
  const gifts = rows.filter(isGift)
  return ISFIXED === 1 ? gifts.some(isSoldOut) : !gifts.some(isAvailable)
}

/** A gift that has run out where a discount takes its place: it shows only when the seller asks for it. */
export function isTuckedAway({ kind, row, isRadio }: Choice, { rows }: Group): boolean {
  if (kind !== 'PROMOTIONGIFT' || isDeal(row) || !givesDiscountLast(row)) return false
  return ViewDiscount(rows, row.ISFIXED) || (isRadio && !isAvailable(row))
}

export function hasRunOut({ entry, rows }: Group): boolean {
  return !isDeal(entry) && givesDiscountLast(entry) && ViewDiscount(rows, entry.ISFIXED)
}

/** The group has too many deals to list them. */
export function offersSearch({ entry }: Group): boolean {
  return isDeal(entry) && entry.TOTALSALEDISCOUNTQUANTITY > 5 && entry.TOTALPROMOTIONQUANTITY === 0
}

/** Its discount and its gifts are not taken together. */
export function isEitherOr(row: PromotionERP): boolean {
  return row.PROMOTIONLISTGROUPTYPE === groupTypes.discountOrGift || givesDiscountLast(row)
}

function givesDiscountLast(row: PromotionERP): boolean {
  return row.PROMOTIONLISTGROUPTYPE === groupTypes.discountOnceGiftsRunOut
}

function freeChoices(rows: PromotionERP[]): Choice[] {
  const row = rows[0]!
  if (!Object.values(groupTypes).includes(row.PROMOTIONLISTGROUPTYPE)) return []
  const gifts = rows.filter(isGift).map(giftChoice)
  const hasDiscount = row.DISCOUNTVALUE > 0 && (!givesDiscountLast(row) || ViewDiscount(rows, row.ISFIXED))
  if (!hasDiscount) return gifts
  const isRadio = isEitherOr(row) && isGift(row)
  return [{ kind: 'PROMOTIONDISCOUNT', row, isRadio, isDisabled: false, isOn: false }, ...gifts]
}

function dealChoices(rows: PromotionERP[]): Choice[] {
  const none: Choice = { kind: 'REMOVEGIFT', row: rows[0]!, isRadio: true, isDisabled: false, isOn: false }
  return [...rows.filter(isGift).map(giftChoice), none]
}
