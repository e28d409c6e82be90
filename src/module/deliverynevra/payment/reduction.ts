import { sum } from '@/lib/exact'
import type { DeliverySaleOrderDetail } from '@/module/offlineapp/delivery/DeliverySaleOrder'

export interface ChosenLine extends DeliverySaleOrderDetail {
  /** How many the customer keeps. */
  quantityBuy: number
}

export function areAllGivenBack(lines: ChosenLine[]): boolean {
  return lines.every(({ quantityBuy }) => quantityBuy === 0)
}

/**
 * What the goods that the customer gives back take off an order. It is only shown, never sent. The price counts as that
 * of one unit where a line is given back whole, and as that of the line where some of it is kept.
 * It is never more than the order's own amount, 0 for one that was paid before: else another order would seem to cost less.
 */
export function reduction(lines: ChosenLine[], totalAmount: number): number {
  if (areAllGivenBack(lines)) return totalAmount
  const givenBack = sum(lines, ({ salePrice, quantity, quantityBuy }) =>
    quantityBuy === 0 ? salePrice * quantity : (salePrice / quantity) * (quantity - quantityBuy),
  )
  return Math.min(givenBack, totalAmount)
}
