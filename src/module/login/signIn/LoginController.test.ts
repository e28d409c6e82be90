import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { SessionRecord } from '@/app/SessionRecord'
import { Session } from '@/services/session/Session'
import { practiceApp } from '@tests/support/practiceApp'
import type { Servers } from '@tests/support/testApp'
import { Impersonation } from '../shared/Impersonation'
import { LoginController } from './LoginController'

interface Given {
  instead?: Servers
  online?: boolean
  signedIn?: boolean
  token?: boolean
}

async function device({ instead, online = true, signedIn = true, token = true }: Given) {
  const made = await practiceApp({ instead })
  const { app, world } = made
  if (signedIn) {
    app.root.globals = structuredClone(world.signIn(world.users.get('1002')!))
    app.use(Session).save()
  }
  app.root.IsOnline = online
  app.$localstorage.set('user_name', '1002')
  app.$localstorage.set('user_save_pass', true)
  if (token) app.$localstorage.set('push_token_register', 'push-token')
  return made
}

const forget =
  (d: unknown): Servers =>
  (url) =>
    url.endsWith('/DeleteCurrentUser') ? { d } : undefined
const refusal = { visited: ['/'], toasts: ['Chỉ được đăng xuất khi có internet.'] }

describe('opening the login page', () => {
  test.each<{ when: string; given: Given; user?: string; box?: string; visited?: string[]; toasts?: string[] }>([
    { when: 'signs out', given: { instead: forget('1') }, box: '1002' },
    { when: 'is refused by the server', given: { instead: forget('0') }, user: '1002', ...refusal },
    { when: 'is offline', given: { online: false }, user: '1002', ...refusal },
    { when: 'has no push token', given: { token: false }, user: '1002' },
    { when: 'finds nobody signed in, offline', given: { online: false, signedIn: false }, box: '1002' },
  ])('that $when', async ({ given, user, box = '', visited = [], toasts = [] }) => {
    const { app, device: phone, visited: opened } = await device(given)
    const screen = new LoginController(app.forPage())
    await vi.waitFor(() => expect([screen.username, opened, phone.toasts]).toEqual([box, visited, toasts]))
    await vi.waitFor(() => expect(app.working.count).toBe(0))
    expect(app.root.globals?.currentUser?.UserName).toBe(user)
    expect(app.$localstorage.getObject<SessionRecord>('current_user')?.currentUser?.UserName).toBe(user)
  })

  test.each([
    { when: 'also when the server refuses', token: true },
    { when: 'also on a device without push token', token: false },
  ])('gives the session back to its owner after acting as someone else, $when', async ({ token }) => {
    const { app, world } = await device({ token, instead: forget('0') })
    const { Token } = world.sessions[0]!.currentUser
    await app.use(Impersonation).begin({ username: '2001', fullname: 'Lê Minh Khoa' })
    expect(app.root.globals!.currentUser).toMatchObject({ username: '2001', Token: Token.replace('1002', '2001') })
    expect(app.root.lstERPMenu.map(({ MenuName }) => MenuName)).toContain('Đơn giao hàng')
    expect(app.root.lstERPMenu.map(({ MenuName }) => MenuName)).not.toContain('Kho hàng')
    new LoginController(app.forPage())
    await vi.waitFor(() =>
      expect(app.root.lstERPMenu.map(({ MenuName }) => MenuName)).toEqual(
        expect.arrayContaining(['Kho hàng', 'Imposible']),
      ),
    )
    expect(app.root.globals!.currentUser).toMatchObject({ username: '1002', Token })
    expect([app.root.Imposibled, app.$localstorage.get('cache_imposible')]).toEqual([false, null])
  })
})

describe('the login button', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
  afterEach(() => void vi.useRealTimers())

  const noServer = 'Không thể kết nối đến server. Vui lòng kiểm tra lại kết nối internet'
  const press = (screen: LoginController, username: string, password = '1') =>
    void Object.assign(screen, { username, password }).login()

  test.each<{ when: string; given?: Given; password?: string; error?: string; toasts?: string[] }>([
    { when: 'needs a network', given: { online: false }, toasts: ['Vui lòng kết nối internet để đăng nhập.'] },
    { when: 'tells what the service says', password: 'x', error: 'Sai mã nhân viên hoặc mật khẩu.' },
  ])('$when', async ({ given, password, error = '', toasts = [] }) => {
    const { app, device: phone } = await device({ signedIn: false, ...given })
    const screen = new LoginController(app.forPage())
    press(screen, '1002', password)
    await vi.waitFor(() => expect([screen.waiting, screen.error, phone.toasts]).toEqual([false, error, toasts]), 15_000)
    expect(app.root.globals?.currentUser).toBeUndefined()
  })

  test('waits 10 seconds; a late answer still counts, unless someone else has tried since, whose code may end in a blank', async () => {
    let answer = () => {}
    const late = new Promise<undefined>((resolve) => (answer = () => resolve(undefined)))
    const { app, visited } = await device({
      signedIn: false,
      instead: (url) => (url.endsWith('/Login') ? late : undefined),
    })
    const screen = new LoginController(app.forPage())
    press(screen, '1001')
    expect(screen.waiting).toBe(true)
    vi.advanceTimersByTime(10_000)
    expect([screen.waiting, screen.error]).toEqual([false, noServer])
    press(screen, '1002 ')
    answer()
    await vi.waitFor(() => expect(visited).toEqual(['/']))
    expect(app.root.globals!.currentUser!.UserName).toBe('1002')
  })
})
