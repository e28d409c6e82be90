/*
 * Runs BindMenu against a server that answers with one mixed list, and follows it into the menus
 * on the root, the rights in the session and the records on the phone. Further tests take away the
 * network, the storage room or the list itself. CheckRight is then asked with rights from the
 * session, from the kept list, and with none.
 */
import { describe, expect, test } from 'vitest'
import type { MenuRight } from '@/app/MenuRight'
import { fillLocalStorage } from '@tests/support/storageFault'
import { testApp } from '@tests/support/testApp'
import { PersonalRecords } from './PersonalRecords'
import { Rights } from './Rights'

/**
 * IsPermission divides the list: the three with 0 are menus, the one with 1 carries rights. Of the
 * menus, customers alone turns up in neither list on the root, though it is kept with the rest.
 */
const sales: MenuRight = { IsPermission: 0, ProjectID: 1, MenuID: 1, IsHome: 1 }
const customers: MenuRight = { IsPermission: 0, ProjectID: 4, MenuID: 2 }
const impersonation: MenuRight = { IsPermission: 0, ProjectID: 7, MenuID: 13 }
const right: MenuRight = { IsPermission: 1, ProjectID: 1, FunctionIDs: ',MA_Delivery_Manager,MA_Imposible,' }

function signedIn(d: unknown) {
  const made = testApp({ servers: () => ({ d }) })
  // The two names differ on purpose: the request must carry 1002 from username, while
  // PersonalRecords files the list under 1001 from UserName.
  const currentUser = {
    UserName: '1001',
    username: '1002',
    FullName: 'Phạm Văn An',
    Token: '1001.abc',
    k2: 'KEY',
    guid2: 'guid',
  }
  made.app.root.globals = { currentUser }
  made.app.root.IsOnline = true
  return made
}

describe('one server list', () => {
  const list = JSON.stringify([sales, customers, impersonation, right])

  test('becomes menus and rights, of the acting user, and is kept', async () => {
    const { app, requests, device } = signedIn(list)
    await app.use(Rights).BindMenu(false)
    expect(requests[0]!.body).toMatchObject({ strGUID: 'guid', strUsername: '1002', bolIsGetCache: false })
    expect(app.root).toMatchObject({ isPosRight: true, lstERPMenu: [sales], lstQOMBMenu: [impersonation] })
    expect(app.root.globals!.currentUser!.Permission).toEqual([right])
    // The rights must also reach the stored session, not just the one in memory.
    expect(JSON.parse(device.protectedStorage.content.current_user!).currentUser.Permission).toEqual([right])
    expect([device.localStorage.content.Cache_Menu, device.localStorage.content.Cache_ImposibledMenu]).toEqual([
      list,
      JSON.stringify(impersonation),
    ])
  })

  test('is shown also by a phone without room to keep it', async () => {
    const { app, device } = signedIn(list)
    app.root.Imposibled = true
    // Storage is full before the list arrives, so the impersonation menu expected below can't come
    // from a record that was written.
    fillLocalStorage(device)
    await app.use(Rights).BindMenu(false)
    expect(app.root).toMatchObject({ isPosRight: true, lstERPMenu: [sales, impersonation] })
  })

  test('gets the impersonation menu added while acting as another person', async () => {
    const { app } = signedIn(list)
    app.root.Imposibled = true
    await app.use(Rights).BindMenu(false)
    expect(app.root.lstERPMenu).toEqual([sales, impersonation])
  })

  // Both kept lists hold the same right, so isPosRight is true either way, but only a menu marked
  // IsOffline is shown.
  test.each([
    [[sales, right], []],
    [[{ ...sales, IsOffline: true }, right], [{ ...sales, IsOffline: true }]],
  ])('offline gives the kept menus that work there', async (kept, shown) => {
    const { app, requests } = signedIn(null)
    app.root.IsOnline = false
    // Written through PersonalRecords, the list belongs to 1001; a bare key without an owner would
    // not be read back for this user.
    app.use(PersonalRecords).setObject('Cache_Menu', kept)
    await app.use(Rights).BindMenu(false)
    expect(app.root).toMatchObject({ isPosRight: true, lstERPMenu: shown, lstQOMBMenu: [] })
    expect(requests).toEqual([])
  })

  test.each(['error', '', null])('that is missing (%j) is told to the caller and changes nothing else', async (d) => {
    const { app, device } = signedIn(d)
    // These rights stand for an earlier answer: a reply without a list must not take them away.
    app.root.globals!.currentUser!.Permission = [{ ProjectID: 6, FunctionIDs: ',A,' }]
    expect(await app.use(Rights).BindMenu(false)).toBe(false)
    expect(app.root).toMatchObject({
      isPosRight: undefined,
      lstERPMenu: [],
      globals: { currentUser: { Permission: [{ ProjectID: 6 }] } },
    })
    expect(device.localStorage.content.Cache_Menu).toBeUndefined()
  })
})

test('a session that the online half has written anew has the rights that were kept last', async () => {
  const { app } = signedIn(JSON.stringify([sales, right]))
  await app.use(Rights).BindMenu(false)
  // Missing and empty differ. Without Permission the kept list answers and the right is held; an
  // empty array is an answer in itself and grants nothing.
  delete app.root.globals!.currentUser!.Permission
  expect(app.use(Rights).CheckRight(1, 'MA_Imposible')).toBe(true)
  app.root.globals!.currentUser!.Permission = []
  expect(app.use(Rights).CheckRight(1, 'MA_Imposible')).toBe(false)
})

// MA_Delivery is the beginning of MA_Delivery_Manager, which is held, so a plain search in the
// text would wrongly find it. The project may come as a number or as text.
test.each([
  [1, 'MA_Imposible', true],
  ['1', 'MA_Imposible', true],
  [6, 'MA_Imposible', false],
  [1, 'MA_Delivery', false],
])('a right counts for its project and its whole name: %j %s', (project, name, held) => {
  const { app } = signedIn(null)
  // With no rights in the session and no list kept, the answer is false.
  expect(app.use(Rights).CheckRight(project, name)).toBe(false)
  app.root.globals!.currentUser!.Permission = [{ ProjectID: 1, FunctionIDs: right.FunctionIDs! }]
  expect(app.use(Rights).CheckRight(project, name)).toBe(held)
})
