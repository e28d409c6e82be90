import type { App } from '@/app/App'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { listIn } from '@/services/servers/listIn'
import { decoded, type Suggestion } from './suggestions'

/** The rows that a key of local storage is, or has under `member`. What can't be read is as good as missing: null. */
export function storedRows<Row extends SuggestionRow>(
  app: App,
  key: string,
  member?: string,
): Suggestion<Row>[] | null {
  try {
    return listIn<Row>(app.$localstorage.getTwice(key), member).map(decoded)
  } catch {
    return null
  }
}

/**
 * Stores `value` for `storedRows`. Where it finds no room, nothing stays in its place: after a restart, the older rows would
 * be offered once more, also those that have been put since.
 */
export function storeRows(app: App, key: string, value: object): void {
  const { $localstorage } = app
  $localstorage.remove(key)
  $localstorage.setTwice(key, value)
}
