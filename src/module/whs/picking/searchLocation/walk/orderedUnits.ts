import { exact } from '@/lib/exact'
import type { PickStop } from '../../shared/run/stops'

// An order may count in a unit for which several base units leave the shelf: the picker takes these, and confirms those.

/** The stop with its quantity in what leaves the shelf. */
export function fromShelf<Stop extends Pick<PickStop, 'Quantity' | 'ExchangeQuantity'>>(stop: Stop): Stop {
  return { ...stop, Quantity: exact(stop.Quantity * stop.ExchangeQuantity) }
}

/** Name of the unit in which the stop is confirmed, as far as it is the base unit. */
export function confirmedUnit({ ExchangeQuantity, QuantityUnit }: PickStop): string | undefined {
  return ExchangeQuantity === 1 ? QuantityUnit : undefined
}
