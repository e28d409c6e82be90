import { inject, type InjectionKey } from 'vue'
import type { OfflineAppController } from './OfflineAppController'

export const engineKey: InjectionKey<OfflineAppController> = Symbol('engine')

/**
 * The sync engine of this page visit: `useScreen(PickingProductController, useEngine())`.
 * Like all that a screen awaits, its answers end with the page; the work itself goes on.
 */
export function useEngine(): OfflineAppController {
  const engine = inject(engineKey)
  if (!engine) throw new Error('this page runs outside the sync engine')
  return engine
}
