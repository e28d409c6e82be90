import { reactive } from 'vue'

/**
 * A class whose instances are reactive from their first field on.
 * `#private` fields belong in a subclass: they are installed on what this constructor returns.
 */
export abstract class ReactiveState {
  constructor() {
    return reactive(this) as this
  }
}
