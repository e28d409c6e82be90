/*
 * Tests signing in on a device where a session is still open. `Login` checks the credentials and
 * returns an answer without touching that session; `enter` then makes the answer the current
 * session and fetches menus and rights. The `device` helper sets up the phone and the open
 * session, and a test replaces single server answers through `instead`. The last groups cover the
 * version check and what the device remembers of a login.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { CurrentUser } from '@/app/SessionRecord'
import { Rights } from '@/services/session/Rights'
import { SellingStore } from '@/services/session/SellingStore'
import { practiceApp } from '@tests/support/practiceApp'
import { fillLocalStorage } from '@tests/support/storageFault'
import type { Servers } from '@tests/support/testApp'
import { AuthenticationService } from './AuthenticationService'
import { RememberedLogin, rememberedPassword } from './RememberedLogin'

/**
 * Has spaces and letters outside ASCII, so a login must carry those through unchanged.
 */
const password = 'mật khẩu của Ngọc'

/** 1002 wants to sign in on a device on which `signedIn` still is. */
async function device({ instead, signedIn = '2001' }: { instead?: Servers; signedIn?: string } = {}) {
  const made = await practiceApp({ instead })
  const { app, world } = made
  world.users.get('1002')!.password = password
  const before = world.signIn(world.users.get(signedIn)!)
  // A copy, so that changes to `root.globals` leave `before` as it was for later comparison.
  app.root.globals = structuredClone(before)
  Object.assign(app.config, { objUser: before.currentUser, LogisticAPIAuthenKey: before.currentUser.BearerToken })
  app.root.IsOnline = true
  app.$localstorage.setObject('current_user', before)
  return { ...made, before: before.currentUser, service: app.use(AuthenticationService) }
}

/**
 * Gives undefined for other addresses, which leaves them to the practice servers.
 */
const at =
  (path: string, answer: unknown): Servers =>
  (url) =>
    url.endsWith(path) ? answer : undefined
const down = () => new Response('', { status: 502 })

describe('a login', () => {
  const said: unknown[][] = []
  // `said` is not emptied between cases, so a later case also searches what earlier ones wrote.
  beforeEach(() => {
    for (const way of ['debug', 'log', 'info', 'warn', 'error'] as const)
      vi.spyOn(console, way).mockImplementation((...words) => void said.push(words))
  })
  afterEach(() => vi.restoreAllMocks())

  const right = { iserror: false, message: 'Đăng nhập thành công.', username: '1002', FullName: 'Đỗ Thị Bích Ngọc' }

  // An answer takes one of four forms: a user with `iserror` false, a refusal with `iserror` true
  // and a message, "error_network", or null when the login request itself fails. `logged` is text
  // that the error log must then contain.
  test.each<{ when: string; instead?: Servers; typed?: string; answer: unknown; logged?: string }>([
    { when: 'is right', answer: right },
    { when: 'has a wrong password', typed: 'x', answer: { iserror: true, message: 'Sai mã nhân viên hoặc mật khẩu.' } },
    {
      when: 'finds no sign-on service',
      instead: at('/signon/WebService/HandShake.asmx/CheckHandShake', down()),
      answer: 'error_network',
    },
    {
      when: 'gets no key',
      // The handshake has to answer false first: while the old key is still known, no new one is
      // requested and the useless page would never be read.
      instead: (url) =>
        /CheckHandShake$/.test(url)
          ? new Response('<boolean>false</boolean>')
          : /KeyExchange$/.test(url)
            ? new Response('<html></html>')
            : undefined,
      answer: 'error_network',
    },
    { when: 'gets no answer', instead: at('/Login', down()), answer: null, logged: 'Lỗi LoginWendo.Login' },
    { when: 'gets an empty answer', instead: at('/Login', {}), answer: 'error_network' },
    {
      when: 'gets a token that it cannot read',
      instead: at('/Login', { d: { IsError: false, TokenString: 'U2FsdGVkX18=', UserName: '1002' } }),
      answer: 'error_network',
    },
    {
      when: 'comes from a device with a wrong clock',
      instead: at('/Login', { d: { IsError: true, ErrorMessage: 'Login data string has expired' } }),
      answer: {
        iserror: true,
        message: expect.stringMatching(/^Vui lòng điều chỉnh ngày giờ của điện thoại thành: .*\d{4}/),
      },
    },
    { when: 'finds no mobile web services', instead: at('/mobile/HandShake.asmx/KeyExchange', down()), answer: right },
    {
      when: 'gets no menus',
      instead: at('/GetMenuAndRight', down()),
      answer: right,
      logged: 'Lỗi nạp danh sách menu  - CommonService.GetMenuAndRight',
    },
  ])('that $when tells so, and leaves no secret behind', async ({ instead, typed = password, answer, logged }) => {
    const { app, device: phone, world, service } = await device({ instead })
    // An entry of the earlier user, which has to go on entering even in the case where no new
    // menus arrive.
    app.root.lstERPMenu = [{ IsPermission: 0, ProjectID: 1, MenuName: 'Của 2001' }]
    const given = await service.Login('1002', typed, true)
    expect(given).toEqual(answer && typeof answer === 'object' ? expect.objectContaining(answer) : answer)
    // Whatever the answer, `Login` alone leaves 2001 as the current user.
    expect(app.root.globals!.currentUser!.UserName).toBe('2001')
    if (given && given !== 'error_network' && !given.iserror) {
      await service.enter(given)
      expect(app.root.lstERPMenu.map(({ MenuName }) => MenuName)).not.toContain('Của 2001')
    }

    if (logged) expect(phone.localStorage.content.cache_error_log).toContain(logged)
    // Gathers the ordinary storage and the console output. Protected storage is left out, because
    // the remembered password is kept there.
    const open = JSON.stringify([phone.localStorage.content, said])
    const secrets = [
      password,
      phone.protectedStorage.content.user_password,
      ...world.keys.values(),
      ...world.sessions.map(({ currentUser }) => currentUser.Token),
    ]
    // The stored password is missing after a refusal, for example, so empty entries are skipped;
    // an empty text would be found in any string.
    for (const secret of secrets) if (secret) expect(open).not.toContain(secret)
  })

  test('makes the session that person’s, with a key, menus and rights', async () => {
    const { app, device: phone, service, world } = await device()
    // Left by the earlier user; entering has to delete it.
    phone.content.set('root/userdata/token.txt', 'of 2001')
    const given = await service.Login('1002', password, true)
    expect(await service.enter(given as never)).toBe(true)
    const user = app.root.globals!.currentUser!
    // The session is replaced as a whole, so no other field of the old one may remain.
    expect(Object.keys(app.root.globals!)).toEqual(['currentUser'])
    expect(user.Token).toBe(world.sessions.at(-1)!.currentUser.Token)
    expect(world.keys.get(user.guid2!)).toBe(user.k2)
    // `device` filled both settings from the earlier user's session, and neither may serve the new
    // one.
    expect([app.config.objUser.Guidgateway, app.config.LogisticAPIAuthenKey]).toEqual([undefined, ''])
    expect(app.use(Rights).CheckRight(1, 'MA_Imposible')).toBe(true)
    expect(app.root.lstERPMenu.map(({ MenuName }) => MenuName)).toEqual(
      expect.arrayContaining(['Kho hàng', 'Imposible']),
    )
    expect(JSON.parse(phone.protectedStorage.content.current_user!).currentUser).toEqual(user)
    expect(phone.content.has('root/userdata/token.txt')).toBe(false)
  })

  // In the first case the same person signs in again and keeps the bearer token. In the second
  // 1002 follows 2001: the key is used again, but the token of 2001 is dropped.
  test.each([
    ['1002', true],
    ['2001', false],
  ])('uses the key that the service still knows; what %s had before holds on: %s', async (signedIn, kept) => {
    const { service, requests, before } = await device({ signedIn })
    const given = await service.Login('1002', password, true)
    // Two requests and no key exchange, because the handshake confirmed the key at hand.
    expect(requests.map(({ url }) => url.split('/').at(-1))).toEqual(['CheckHandShake', 'Login'])
    expect(given).toMatchObject({ k1: before.k1, guid1: before.guid1 })
    expect((given as CurrentUser).BearerToken).toBe(kept ? before.BearerToken : undefined)
  })
})

test('an app that is too old signs in nobody whose own store has to upgrade, whoever chose one here last', async () => {
  let d: object | null = { Version: '3.0.0', StoreIDList: ',501,' }
  const instead: Servers = (url) => (url.endsWith('/GetLastestVersion') ? (d ? { d } : down()) : undefined)
  const { app, device: phone, service } = await device({ instead })
  app.$localstorage.setObject('device_info', phone.record)
  // Store 501 is on the upgrade list and is chosen on this device, yet 1002 passes below. The
  // choice made here does not count, only the store of the person signing in.
  app.use(SellingStore).choose({ storeIDField: 501, storeShortNameField: 'Q1' })
  app.root.globals = {}
  const isNewEnough = async () => [await service.isNewEnough('2001'), await service.isNewEnough('1002')]
  expect(await isNewEnough()).toEqual([false, true])
  // The version service fails from now on, and both verdicts must stay as they were.
  d = null
  expect(await isNewEnough()).toEqual([false, true])
})

describe('what the device remembers', () => {
  const remembered = ({ content }: { content: Record<string, string> }) => [content.user_name, content.user_save_pass]

  test('has no room on a full phone, which signs people in all the same', async () => {
    const { app, device: phone, service } = await device()
    app.$localstorage.setObject('device_info', phone.record)
    // Comes after `device_info` is stored, since nothing more fits afterwards.
    fillLocalStorage(phone)
    expect(await service.isNewEnough('1002')).toBe(true)
    expect(await service.Login('1002', password, true)).toMatchObject({ iserror: false })
    expect(await service.Login('1002', rememberedPassword, true)).toMatchObject({ iserror: false })
  })

  test('signs the same person in again, and nobody else', async () => {
    const { app, device: phone, service } = await device()
    await service.Login('1002', password, true)
    // `rememberedPassword` asks for the password kept from the last login in place of a typed one.
    expect(await service.Login('1002', rememberedPassword, true)).toMatchObject({ iserror: false })
    // The kept password belongs to 1002. Trying it as 1001 is refused and also clears it, leaving
    // just the name 1001.
    expect(await service.Login('1001', rememberedPassword, true)).toMatchObject({ iserror: true })
    expect([...remembered(phone.localStorage), phone.protectedStorage.content.user_password]).toEqual([
      '1001',
      undefined,
      undefined,
    ])
    expect(app.use(RememberedLogin).CheckRemember()).toBe(false)
  })

  test('is the name alone after a refusal, and nothing for long when it was not wanted', async () => {
    const { app, device: phone, service } = await device()
    await service.Login('1002', password, true)
    // A wrong password typed by the same person removes the kept password but not the wish to be
    // remembered, so `CheckRemember` still offers the name.
    await service.Login('1002', 'x', true)
    expect([...remembered(phone.localStorage), phone.protectedStorage.content.user_password]).toEqual([
      '1002',
      'true',
      undefined,
    ])
    expect(app.use(RememberedLogin).CheckRemember()).toBe('1002')
    await service.Login('1002', password, false)
    // Runs before the storage is inspected, so the empty values below are the state after both
    // `Login` and this call.
    expect(app.use(RememberedLogin).CheckRemember()).toBe(false)
    expect([...remembered(phone.localStorage), phone.protectedStorage.content.user_password]).toEqual([
      undefined,
      undefined,
      undefined,
    ])
  })
})
