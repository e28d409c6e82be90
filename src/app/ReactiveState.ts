import { reactive } from 'vue'

/**
 * A class whose instances are reactive from their first field on, and whose operations can be handed on as they are:
 * `@submit="screen.scanProduct"`.
 * `#private` fields belong in a subclass: they are installed on what this constructor returns.
 */
export abstract class ReactiveState {
  constructor() {
    const state = reactive(this) as this
    for (let type = Object.getPrototypeOf(this); type !== ReactiveState.prototype; type = Object.getPrototypeOf(type)) {
      for (const [name, { value }] of Object.entries(Object.getOwnPropertyDescriptors(type))) {
        if (typeof value !== 'function' || name === 'constructor' || Object.hasOwn(this, name)) continue
        Object.defineProperty(this, name, { value: value.bind(state), writable: true, configurable: true })
      }
    }
    return state
  }
}
