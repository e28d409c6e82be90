/** Without the trace that reckoning with decimals leaves: 0.7 and 0.1 kg are 0.8 kg, not a little less. */
export function exact(value: number): number {
  return Number(value.toFixed(9))
}

export function sum<Item>(items: Item[], value: (item: Item) => number): number {
  return exact(items.reduce((total, item) => total + value(item), 0))
}
