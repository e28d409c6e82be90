/*
 * Checks when `install` lets a waiting release take over, with a faked service worker
 * registration, page address and clock.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { browserContentUpdates } from './contentUpdates'

test('a release that waits is not installed while a still newer one is being fetched, whose files it would delete', async () => {
  const waiting = { postMessage: vi.fn() }
  // Both are present: `install` must answer because of `installing` before it sends `waiting`
  // anything.
  const getRegistration = () => Promise.resolve({ waiting, installing: {} })
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration } })
  expect(await browserContentUpdates.install()).toMatchObject({ code: 1 })
  expect(waiting.postMessage).not.toHaveBeenCalled()
})

test('the page goes on when the old release does not give way, and is not replaced later', async () => {
  vi.useFakeTimers()
  // Registered at once, so the real clock returns even when an expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  const waiting = { state: 'installed', postMessage: vi.fn(), onstatechange: null as (() => void) | null }
  const reload = vi.fn()
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration: async () => ({ waiting }) } })
  vi.stubGlobal('location', { reload })
  const become = (state: string) => {
    waiting.state = state
    waiting.onstatechange?.()
  }
  const answer = vi.fn()
  void browserContentUpdates.install().then(answer)
  // Exactly the time that `install` allows. Giving up also removes its state handler, so the late
  // `activated` below reloads nothing.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(answer).toHaveBeenCalledWith(expect.objectContaining({ code: 1 }))
  become('activated')
  expect(reload).not.toHaveBeenCalled()

  // One that has begun to take over may take its time.
  void browserContentUpdates.install()
  // Any change of state stops the countdown: `activating` comes at 9 seconds, and `activated` at
  // 18 still reloads the page.
  await vi.advanceTimersByTimeAsync(9_000)
  become('activating')
  await vi.advanceTimersByTimeAsync(9_000)
  become('activated')
  expect(reload).toHaveBeenCalledOnce()
})
