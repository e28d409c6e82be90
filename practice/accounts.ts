import { createHash } from 'node:crypto'
import { modPow, randBetween } from 'bigint-crypto-utils'
import type { Hono } from 'hono'
import type { MenuRight } from '@/app/MenuRight'
import { decrypt, encrypt } from '@/lib/cipher'
import { toNumber, toText } from '@/services/servers/handshake/DiffieHellman'
import { webService } from './operations'
import type { Person, World } from './World'

/** Operations of the mobile web services that are open to everyone. */
const openOperations =
  /^\/mobile\/(HandShake\.asmx|BIDashboard|file)\/|\/(GetLastestVersion|GetTopVersionInfo|AddErrorLog|InsertUserNotifySetting|DeleteCurrentUser)$/

/** How far a device's clock may be off, in milliseconds. */
const clockTolerance = 10 * 60_000

/** Lets only bodies with an auth string of a signed-in user through to the mobile web services. */
export function mobileDoors(routes: Hono, world: World): void {
  // Hono runs matching handlers in the order in which they were added, so this has to be
  // registered before the operations it guards. Hono also keeps the text it has read, so the
  // handler behind can read the body again.
  routes.use('/mobile/*', async (c, next) => {
    if (openOperations.test(c.req.path) || (await isKnown(world, await c.req.text()))) return next()
    return c.json({ Message: 'Authentication failed.' }, 401)
  })
}

async function isKnown(world: World, body: string): Promise<boolean> {
  try {
    const { strAuthenData, strGUID } = JSON.parse(body)
    const [token = '', time = ''] = (await decrypt(strAuthenData, world.keys.get(strGUID)!)).split('|')
    const [name = '', secret] = token.split('.')
    // The auth string reads `name.secret|time`. The session is found by the secret alone, because
    // the name may be that of somebody else for whom the person works. The dot makes the whole
    // secret count: "23" does not match a token that ends in ".123".
    const session = world.sessions.find(({ currentUser }) => currentUser.Token.endsWith(`.${secret}`))
    const { UserName } = session!.currentUser
    // When 1002 has signed in and the string names 2001, it passes only if 2001 is a user and 1002
    // holds the right to impersonate.
    return isNow(time) && (name === UserName || (world.users.has(name) && mayImpersonate(world.users.get(UserName)!)))
  } catch {
    // Broken JSON, a failed decryption and a secret without a session, where `session!` throws,
    // all count as not signed in.
    return false
  }
}

/** Signing in without the online half, and who may do what. */
export function accounts(routes: Hono, world: World): void {
  routes.post('/signon/WebService/HandShake.asmx/KeyExchange', async (c) => {
    const { strClientResponse } = await c.req.parseBody()
    // The answer has three parts, public number, id and local time; the mobile exchange below
    // gives just the first two.
    return c.body(xml('string', `${agree(world, String(strClientResponse))}|${new Date().toLocaleString('vi-VN')}`))
  })
  routes.post('/signon/WebService/HandShake.asmx/CheckHandShake', async (c) => {
    const { strGUID } = await c.req.parseBody()
    return c.body(xml('boolean', String(world.keys.has(String(strGUID)))))
  })
  webService<{ strData: string; strGUID: string }>(
    routes,
    '/signon/WebService/TokenAuthentication.asmx/Login',
    'record',
    async ({ strData, strGUID }) => {
      const refuse = (ErrorMessage: string) => ({ IsError: true, ErrorMessage })
      const key = world.keys.get(strGUID)
      // An unknown id, a failed decryption and an empty text all end in the same refusal.
      const payload = key && (await decrypt(strData, key).catch(() => null))
      if (!payload) return refuse('Dữ liệu đăng nhập không hợp lệ.')
      // The third and fourth fields are skipped; the time is the fifth.
      const [name = '', digest, , , time = ''] = payload.split('|')
      if (!isNow(time)) return refuse('Login data string has expired')
      const person = world.users.get(name)
      if (!person || digest !== createHash('md5').update(person.password).digest('hex'))
        return refuse('Sai mã nhân viên hoặc mật khẩu.')
      const { Token, data } = world.signIn(person).currentUser
      // The token goes back under the key of the exchange, so only the device that shares this key
      // can read it.
      return { IsError: false, ErrorMessage: '', TokenString: await encrypt(Token, key), ...data }
    },
  )

  webService<{ strClientResponse: string }>(
    routes,
    '/mobile/HandShake.asmx/KeyExchange',
    'record',
    ({ strClientResponse }) => agree(world, strClientResponse),
  )
  webService<{ strGUID: string }>(routes, '/mobile/HandShake.asmx/CheckHandShake', 'record', ({ strGUID }) =>
    world.keys.has(strGUID) ? 'succeed' : 'error',
  )

  webService<{ strUsername: string }>(
    routes,
    '/mobile/Common/SystemSvc.asmx/GetMenuAndRight',
    'text',
    ({ strUsername }) => menuAndRights(world, strUsername),
  )
  webService(routes, '/mobile/Common/Notification.asmx/DeleteCurrentUser', 'text', () => 1)
  for (const operation of ['Notification.asmx/InsertUserNotifySetting', 'SystemSvc.asmx/InsertLogInternalDevice']) {
    webService(routes, '/mobile/Common/' + operation, 'record', () => 'succeed')
  }
  webService<{ strUserSearch: string }>(
    routes,
    '/mobile/Pelqa/Pelqa.asmx/SearchUserSuggest',
    'text',
    ({ strUserSearch }) =>
      world.findPeople(strUserSearch).map(({ UserName, FullName }) => ({ username: UserName, Fullname: FullName })),
  )
  webService<{ strSearchString: string }>(
    routes,
    '/mobile/Pelqa/Pelqa.asmx/SearchUserMobile',
    'text',
    ({ strSearchString }) =>
      [...world.users.values()]
        .filter(({ UserName }) => UserName === strSearchString)
        .map(({ UserName, FullName }) => ({ Username: UserName, Fullname: FullName })),
  )
}

/** The services' side of a key exchange: keeps the key, gives public number and id. */
function agree(world: World, request: string): string {
  const [prime, g, number] = request.split('|').map(toNumber) as [bigint, bigint, bigint]
  // The secret number lies between 2 and prime - 2. With prime 23, g 5 and own 6, the public
  // number is 5^6 mod 23 = 8; if the device sent 19, the key is 19^6 mod 23 = 2, which the device
  // also gets from 8 and its own secret 15.
  const own = randBetween(prime - 2n, 2n)
  const guid = crypto.randomUUID()
  world.keys.set(guid, toText(modPow(number, own, prime)))
  return `${toText(modPow(g, own, prime))}|${guid}`
}

function menuAndRights(world: World, userName: string): MenuRight[] {
  const person = world.users.get(userName)
  if (!person) return []
  const menu = (MenuID: number, MenuName: string, URL: string): MenuRight => ({
    IsPermission: 0,
    ProjectID: 1,
    MenuID,
    MenuName,
    URL,
    IsOffline: true,
  })
  // A person whose store is unknown gets the delivery entry. The rights come last and are marked
  // with `IsPermission` 1, unless a right brings a value of its own.
  return [
    world.stores.get(person.StoreID)?.isWarehouse ? menu(31, 'Kho hàng', 'whs') : menu(32, 'Đơn giao hàng', 'delivery'),
    ...(mayImpersonate(person) ? [menu(13, 'Imposible', 'imposible')] : []),
    ...(person.rights ?? []).map((right) => ({ IsPermission: 1, ...right })),
  ]
}

function mayImpersonate({ rights = [] }: Person): boolean {
  // The ids are framed by commas, so a longer name that merely contains this one does not match.
  return rights.some(({ ProjectID, FunctionIDs }) => ProjectID === 1 && FunctionIDs.includes(',MA_Imposible,'))
}

/** Does "20240627.0905" fit this clock? */
function isNow(time: string): boolean {
  // "20240627.0905" becomes 2024, 6, 27, 9, 5, and the month is lowered by one because `Date`
  // counts from 0. Text of another form leaves the parts undefined, the difference is NaN, and the
  // comparison gives false.
  const [year, month, day, hour, minute] = (/^(\d{4})(\d\d)(\d\d)\.(\d\d)(\d\d)$/.exec(time) ?? []).slice(1).map(Number)
  return Math.abs(new Date(year!, month! - 1, day, hour, minute).getTime() - Date.now()) < clockTolerance
}

function xml(element: string, text: string): string {
  return `<?xml version="1.0" encoding="utf-8"?>\r\n<${element} xmlns="http://tempuri.org/">${text}</${element}>`
}
