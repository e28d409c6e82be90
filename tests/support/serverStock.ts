import type { World } from '@practice/World'

/** Where the server has a product, by its name or id: `{ 'B01-02-03': 46, 'S01-01-01': 7 }`. Empty places are left out. */
export function serverStock(
  { warehouse }: World,
  product: string,
  { reserve = true }: { /** False leaves the reserve shelves out too. */ reserve?: boolean } = {},
): Record<string, number> {
  const places: Record<string, number> = {}
  for (const { location, quantity, product: there } of warehouse.stock) {
    if (![there.name, there.id].includes(product) || quantity === 0) continue
    if (reserve || location.area.kind !== 'reserve') places[location.symbol] = (places[location.symbol] ?? 0) + quantity
  }
  return places
}
