/*
 * Lets a mocked service refuse the session, then be unreachable, then answer, and expects
 * `sessionHasEnded` to fall back to false once a call was judged, be it accepted or refused with
 * 400.
 */
import { expect, test } from 'vitest'
import { workingApp } from '@tests/support/workingApp'
import { authAPIService } from './authAPIService'

test.each([
  [200, '{}'],
  [200, ''],
  [400, '{"Message":"Đơn hàng đã hủy"}'],
])(
  'a session that was refused for a moment goes on with a call that is answered with status %i and "%s"',
  async (answered, body) => {
    let status = 401
    const instead = () => new Response(body, { status })
    const { app } = await workingApp({ instead })
    const service = app.use(authAPIService)
    const hasEndedAfterCall = async () => {
      await service.httpPost('api/Delivery/DeliveryUpdateStatus', {}).catch(() => {})
      return service.sessionHasEnded
    }
    expect(await hasEndedAfterCall()).toBe(true)
    // A 503 comes back as undefined, which `isJudged` doesn't count, so the mark stays.
    status = 503
    expect(await hasEndedAfterCall()).toBe(true)
    status = answered
    expect(await hasEndedAfterCall()).toBe(false)
  },
)
