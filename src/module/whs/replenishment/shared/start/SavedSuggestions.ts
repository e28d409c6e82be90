import type { App } from '@/app/App'
import { storedRows } from '../rows/storedRows'
import type { Suggestion } from '../rows/suggestions'

const key = 'lstProduct'

/** The suggestions that are worked on without a network. One screen keeps them up to date; several read them. */
export class SavedSuggestions {
  constructor(readonly app: App) {}

  /** Null when none were saved. */
  read(): Suggestion[] | null {
    return storedRows(this.app, key, 'lstProduct')
  }

  write(lstProduct: Suggestion[]): void {
    this.app.$localstorage.setTwice(key, { lstProduct })
  }
}
