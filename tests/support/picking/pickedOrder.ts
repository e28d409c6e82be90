import { find } from '@practice/common/orders'
import { outputLocation } from '@practice/common/sampleWarehouse'
import { Packages } from '@practice/greenBoxPicking/Packages'
import { Dispatch, type DispatchRule } from '@practice/qualityCheck/Dispatch'
import { setStoreKind } from '@practice/voicePicking/storeKind'
import type { World } from '@practice/World'

/** All of an order lies in one green box at the output location. */
export function pickWhole(world: World, order: string): void {
  const { warehouse } = world
  for (const line of find(world.orders, order)[0]!.lines) {
    const { product, requested: quantity } = line
    const from = warehouse.stock.find((row) => row.product === product)!.location.id
    warehouse.move({ product: product.id, quantity, from, to: outputLocation })
    line.picked = quantity
    const box = { I_PACKAGENUMBER: 'TXL1600001', I_PACKAGETYPE: 1, I_QUANTITY: quantity, I_EXCHANGEQUANTITY: 1 }
    world.use(Packages).add(order, product.id, quantity, [box])
  }
}

/** The store brings its goods to waiting lines, under these rules. */
export function withLines(world: World, ...rules: DispatchRule[]): void {
  setStoreKind(world, 'testLine')
  for (const rule of rules) world.use(Dispatch).rules.add(rule)
}
