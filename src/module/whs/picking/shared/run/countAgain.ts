import type { PickStop } from './stops'

/** For a page after "Xác nhận": when the stop is still there with more than was asked for, its first number box takes the focus. */
export function countAgain(stop: PickStop | null): void {
  if (stop && stop.TotalQuantity > stop.Quantity) document.querySelector<HTMLElement>('input.quantity:enabled')?.focus()
}
