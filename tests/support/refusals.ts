import { DeliveryRuns } from '@practice/deliveryRun/DeliveryRuns'
import type { World } from '@practice/World'

/** Why the servers refused work, each reason once: warehouse messages, then what drivers did. */
export function refusals(world: World): string[] {
  const messages = world.received.messages.flatMap(({ refusal }) => refusal ?? [])
  return [...new Set([...messages, ...world.use(DeliveryRuns).refusals])]
}
