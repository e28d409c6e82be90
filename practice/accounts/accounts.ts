/*
 * Puts signing in, the key exchange and the user searches into one area of the practice servers,
 * together with its side bar rows and its guide page. Both exchanges, the form-encoded one of the
 * sign-on service and the one of the mobile services, store their key in `world.keys`, where
 * CheckHandShake and Login find it by id. Login turns such a key and a password into a session of
 * the world.
 */
import { createHash } from 'node:crypto'
import { modPow, randBetween } from 'bigint-crypto-utils'
import type { Hono } from 'hono'
import { decrypt, encrypt } from '@/lib/cipher'
import { toNumber, toText } from '@/services/servers/handshake/DiffieHellman'
import { erpEntry } from '../deployment/menus'
import { webService } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'
import { isNow, mayImpersonate } from './checks'

/** Signing in without the online half, and who may do what. */
export const accounts: PracticeArea = {
  routes: accountRoutes,
  // Computed for each person: the store decides between the warehouse and the delivery entry, and
  // the third row appears only for those who may impersonate.
  erpMenu: (person, { stores }) => [
    stores.get(person.StoreID)?.isWarehouse
      ? erpEntry(31, 'Kho hàng', 'whs')
      : erpEntry(32, 'Đơn giao hàng', 'delivery'),
    ...(mayImpersonate(person) ? [erpEntry(13, 'Imposible', 'imposible')] : []),
  ],
  guides: () => [
    {
      id: 'imposible',
      family: 'Văn phòng',
      title: 'Imposible',
      steps: [
        'Đăng nhập `1002`, người có quyền làm việc thay người khác. Mở menu bên phải và chọn "Imposible".',
        'Gõ `2001` rồi nhấn "Imposible": đầu trang hiện 2001 - Lê Minh Khoa, menu bên phải có các chức năng của anh ấy.',
        'Để thôi làm thay: mở menu trái, "Đăng xuất", rồi đăng nhập lại `1002`.',
      ],
    },
  ],
}

function accountRoutes(routes: Hono, world: World): void {
  routes.post('/signon/WebService/HandShake.asmx/KeyExchange', async (c) => {
    const { strClientResponse } = await c.req.parseBody()
    return c.body(xml('string', `${agree(world, String(strClientResponse))}|${new Date().toLocaleString('vi-VN')}`))
  })
  // Tells the device whether its key is still held; a new run starts with an empty key list, and
  // then the exchange has to be repeated.
  routes.post('/signon/WebService/HandShake.asmx/CheckHandShake', async (c) => {
    const { strGUID } = await c.req.parseBody()
    return c.body(xml('boolean', String(world.keys.has(String(strGUID)))))
  })
  webService<{ strData: string; strGUID: string }>(
    routes,
    '/signon/WebService/TokenAuthentication.asmx/Login',
    'record',
    async ({ strData, strGUID }) => {
      // A refusal is an ordinary answer with `IsError` set, not an HTTP error.
      const refuse = (ErrorMessage: string) => ({ IsError: true, ErrorMessage })
      const key = world.keys.get(strGUID)
      const payload = key && (await decrypt(strData, key).catch(() => null))
      if (!payload) return refuse('Dữ liệu đăng nhập không hợp lệ.')
      const [name = '', digest, , , time = ''] = payload.split('|')
      // Only the distance to the nearest half hour counts. At 09:05 a device that says 16:09 is
      // 424 minutes off, which leaves 4, and passes; one that says 16:20 leaves 15 and is refused.
      // This comes before the password, so a wrong time is reported first.
      if (!isNow(time)) return refuse('Login data string has expired')
      const person = world.users.get(name)
      // The device sends the MD5 of the password in lower-case hex, so the stored password is
      // hashed the same way. An unknown name and a wrong password get one message.
      if (!person || digest !== createHash('md5').update(person.password).digest('hex'))
        return refuse('Sai mã nhân viên hoặc mật khẩu.')
      const { Token, data } = world.signIn(person).currentUser
      // `data` is spread last, so its fields win over those written before it.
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
  // Finds just the exact user name, unlike the suggestions above, which match part of a name
  // without regard to accents. The answer is a list with one entry or none.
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
  // The request reads `prime|g|number`, where the number is the device's public one.
  const [prime, g, number] = request.split('|').map(toNumber) as [bigint, bigint, bigint]
  const own = randBetween(prime - 2n, 2n)
  const guid = crypto.randomUUID()
  // Stored before the answer leaves, so the id is known by the time the device uses it. The key
  // itself is not sent; the device computes it from the public number.
  world.keys.set(guid, toText(modPow(number, own, prime)))
  return `${toText(modPow(g, own, prime))}|${guid}`
}

function xml(element: string, text: string): string {
  return `<?xml version="1.0" encoding="utf-8"?>\r\n<${element} xmlns="http://tempuri.org/">${text}</${element}>`
}
