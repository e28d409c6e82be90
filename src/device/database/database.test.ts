import { expect, test, vi } from 'vitest'
import { browserDatabases } from './database'

test('files that the phone closed while the app slept are opened again once every call has its answer', async () => {
  const failure = 'SQLITE_IOERR: sqlite3 result code 10: disk I/O error'
  let started = 0
  const terminate = vi.fn()
  class Worker {
    onmessage = (_event: unknown) => {}
    readonly terminate = terminate
    readonly #outcome = ++started === 1 ? { failure } : { value: true }
    postMessage({ id }: { id: number }): void {
      queueMicrotask(() => this.onmessage({ data: { id, ...this.#outcome } }))
    }
  }
  vi.stubGlobal('navigator', {})
  vi.stubGlobal('Worker', Worker)
  const databases = browserDatabases()
  const press = () => databases.exists('OfflineApp.db').catch(({ message }: Error) => message)
  expect(await Promise.all([press(), press()])).toEqual([failure, failure])
  expect(terminate).toHaveBeenCalledOnce()
  expect(await press()).toBe(true)
})
