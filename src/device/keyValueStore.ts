/** Texts by key that survive a restart; what the browser's `localStorage` offers of itself. */
export interface KeyValueStore {
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  removeItem(key: string): void
}
