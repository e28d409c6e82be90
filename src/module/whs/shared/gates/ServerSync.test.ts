/*
 * Drives `ServerSync`, and once `HeldSteps` on top of it, through a scripted list of server counts
 * on a faked clock. `phone` replaces only the count request, so the waiting and counting under
 * test are the real ones. Whenever `executed` begins a wait, two answers are used before any time
 * passes: its own, and the first one of `wait`.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { testApp } from '@tests/support/testApp'
import { HeldSteps } from './HeldSteps'
import { ServerSync, type ServerCount } from './ServerSync'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('the gate before the server’s own queue', () => {
  /** A server that answers counts so, the last one for ever; a failed request is null. */
  function phone(counts: (ServerCount | null)[], endless = true) {
    const count = vi.fn(async () => {
      const answer = counts.length > 1 ? counts.shift()! : counts[0]!
      if (answer === null) throw 'no network'
      return answer
    })
    const { app, device } = testApp()
    Object.defineProperty(app.use(PickingProductFactory), 'GetCountSyncMessageNonExecByUser', { value: count })
    app.root.globals = { currentUser: { UserName: '1001' } } as typeof app.root.globals
    const resume = vi.fn()
    return { app, device, server: new ServerSync(app, { every: 1_000, endless, resume }), count, resume }
  }
  const left = (Result: number) => ({ IsError: false, Result })

  test('holds a step until all is executed, then resumes it', async () => {
    const { server, resume } = phone([left(3), left(3), { IsError: true }, left(1), left(0)])
    expect(await server.executed()).toBe(false)
    await vi.advanceTimersByTimeAsync(1_000)
    expect([server.Syncing, server.CountNonExc, resume.mock.calls.length]).toEqual([true, 3, 0])
    // The error at one second left the 3 standing. Now come 1 and 0, and the 0 ends the wait
    // without being stored, so `CountNonExc` stays 1.
    await vi.advanceTimersByTimeAsync(2_000)
    expect([server.Syncing, server.CountNonExc, resume.mock.calls.length]).toEqual([false, 1, 1])
  })

  test.each([[{ IsError: true }], [null], [{ IsError: false }]])(
    'takes %j for no sign that the server is done',
    async (answer) => {
      const { device, server } = phone([answer])
      expect(await server.executed(() => 'Bị lỗi')).toBe(false)
      expect([server.Syncing, device.alerts]).toEqual([false, ['Bị lỗi']])
      // Without a `refusal` the same answer begins a wait, and `wait` puts its default of 1 for
      // the unknown count.
      expect(await server.executed()).toBe(false)
      expect([server.Syncing, server.CountNonExc]).toEqual([true, 1])
    },
  )

  test.each([
    [true, 61],
    [false, 31],
  ])('gives the button back after thirty answers; counts on without it: %s', async (endless, asked) => {
    const { server, count } = phone([left(2)], endless)
    await server.executed()
    server.Clicked = true
    // The wait's first answer comes at 0 s, so the 29th at 28 s and the 30th at 29 s. By 59 s an
    // endless wait has had 60, and with the one of `executed` that makes 61; the other stops at 30
    // + 1.
    await vi.advanceTimersByTimeAsync(28_000)
    expect(server.Clicked).toBe(true)
    await vi.advanceTimersByTimeAsync(1_000)
    expect(server.Clicked).toBe(false)
    await vi.advanceTimersByTimeAsync(30_000)
    expect(count).toHaveBeenCalledTimes(asked)
  })

  test('lets a step through that needn’t wait, and tells of the end when none was held', async () => {
    const { app, device } = phone([left(0), left(1), left(0)])
    const held = new HeldSteps(app, {} as OfflineAppController, { steps: {}, every: 1_000, endless: true })
    expect(await held.executed()).toBe(true)
    await held.executed()
    // No time need pass: the 1 begins the wait and the 0 ends it at once.
    await vi.advanceTimersByTimeAsync(0)
    expect([held.Syncing, device.alerts]).toEqual([
      false,
      ['Đồng bộ dữ liệu hoàn tất. Bạn có thể tiếp tục thao tác. Xin cảm ơn!'],
    ])
  })
})
