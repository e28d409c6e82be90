import { expect, test, vi } from 'vitest'
import { browserDatabases } from './database'

test.each([
  'SQLITE_IOERR: sqlite3 result code 10: disk I/O error',
  // In the middle of a transaction, which the worker can't end any more.
  'InvalidStateError: The object is in an invalid state.',
])(
  'files that the phone closed while the app slept are opened again once every call has its answer: %s',
  async (failure) => {
    let started = 0
    const outcomes = [{ failure }, { value: true }, { value: true }]
    const terminate = vi.fn(() => outcomes.length)
    class Worker {
      onmessage = (_event: unknown) => {}
      readonly terminate = terminate
      constructor() {
        started++
      }
      postMessage({ id }: { id: number }): void {
        queueMicrotask(() => this.onmessage({ data: { id, ...outcomes.shift() } }))
      }
    }
    vi.stubGlobal('window', { addEventListener() {} })
    vi.stubGlobal('navigator', {})
    vi.stubGlobal('Worker', Worker)
    const databases = browserDatabases()
    const press = () => databases.exists('OfflineApp.db').catch(({ message }: Error) => message)
    expect(await Promise.all([press(), press()])).toEqual([failure, true])
    expect(terminate).toHaveBeenCalledOnce()
    // An ended worker answers nobody: only the outcome of the next press was left.
    expect(terminate).toHaveReturnedWith(1)
    expect(await press()).toBe(true)
    expect(started).toBe(2)
  },
)
