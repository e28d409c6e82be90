import { describe, expect, test, vi } from 'vitest'
import { testApp, type Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { NotificationService } from './NotificationService'

function signedIn(servers: Servers) {
  const given = testApp({ servers })
  const user = {
    UserName: '1001',
    username: '1001',
    FullName: 'Phạm Văn An',
    Token: '1001.abc',
    k2: 'KEY',
    guid2: 'guid',
    data: { PhoneNumber: '0901' },
  }
  given.app.root.globals = { currentUser: user }
  const badges: unknown[] = []
  given.device.services['ZORVINotification.setBadge'] = (count: unknown) => badges.push(count)
  return { ...given, badges }
}

const kept = '[{"NotReadCount":1}]'
test.each<[string, reply: unknown, count: number, keeps: string]>([
  ['two types', { d: '[{"NotReadCount":2},{"NotReadCount":"3"}]' }, 5, '[{"NotReadCount":2},{"NotReadCount":"3"}]'],
  ['nothing unread', { d: '[]' }, 0, kept],
  ['no answer', new Response('', { status: 500 }), 9, kept],
])('%s: the count, the icon and what is kept', async (_, reply, count, keeps) => {
  const { app, device, badges } = signedIn(() => reply)
  device.localStorage.setItem('cache_notifytype', kept)
  app.root.totalnotify = 9
  await app.use(NotificationService).GetAllNotifyNotRead()
  expect([app.root.totalnotify, badges, device.localStorage.getItem('cache_notifytype')]).toEqual([
    count,
    count === 9 ? [] : [count],
    keeps,
  ])
})

test('a session without a key agrees on one, and is counted too', async () => {
  const { app } = await workingApp()
  delete app.root.user!.k2
  await app.use(NotificationService).GetAllNotifyNotRead()
  expect(app.root.totalnotify).toBeGreaterThan(0)
})

test('the system service learns which device the user works on', async () => {
  vi.useFakeTimers()
  const { app, requests } = signedIn(() => ({ d: 'succeed' }))
  const sent = app.use(NotificationService).AddDeviceInfo('token')
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await sent
  expect(requests[0]!.body).toMatchObject({
    strGUID: 'guid',
    objInDiviceLog: {
      UUID: 'test-device',
      Username: '1001',
      Phone: '0901',
      DeviceToken: 'token',
      Platform: 'Android',
      PlatformVersion: '14',
      AppVersion: '2.9.10',
    },
  })
})

describe('registration at the push service', () => {
  test.each([
    ['Android', { ecb: 'onNotification' }, ''],
    ['Win32NT', { ecb: 'onNotificationWindows' }, 'channel'],
    ['iOS', { ecb: 'onNotificationAPN', badge: 'true' }, 'token'],
  ])('%s', async (platform, options, token) => {
    const { app, device } = testApp()
    const register = vi
      .spyOn(device.push, 'register')
      .mockResolvedValue(platform === 'iOS' ? 'token' : { uri: 'channel' })
    device.record.platform = platform
    await app.use(NotificationService).RegisterNotification()
    expect(register.mock.calls[0]![0]).toMatchObject(options)
    expect(app.root.global_device_token).toBe(token)
  })
})
