/*
 * Lets several users work in turn on one phone and checks that each reads only their own record,
 * also when storage fills up halfway through a write. Starting a second app on the same device
 * shows what really reached storage, as opposed to what the running app still holds.
 */
import { expect, test } from 'vitest'
import { MemoryDevice } from '@tests/support/memoryDevice'
import { testApp } from '@tests/support/testApp'
import { PersonalRecords } from './PersonalRecords'

/** A phone on which 1001 has left a record with a release that knew no owners. `signIn` lets another one work on it. */
function sharedPhone() {
  // The device is filled before the app starts, because PersonalRecords reads the former user
  // once, in its constructor.
  const device = new MemoryDevice()
  device.localStorage.setItem('cart', 'of An')
  device.protectedStorage.setItem('current_user', '{"currentUser":{"UserName":"1001"}}')
  return started(device)
}

function started(device: MemoryDevice) {
  const { app } = testApp({ device })
  const records = app.use(PersonalRecords)
  const signIn = (UserName?: string) =>
    void (app.root.globals = UserName ? { currentUser: { UserName, username: UserName, FullName: '' } } : {})
  // The last user asked for stays signed in, which later steps count on or undo with signIn.
  const seenBy = (user?: string) => (signIn(user), records.get('cart'))
  return { device, records, signIn, seenBy }
}

test('everyone finds their own record again, and nobody another’s', () => {
  const { device, records, signIn, seenBy } = sharedPhone()
  expect([undefined, '1002', '1001'].map(seenBy)).toEqual([null, null, 'of An'])
  expect(records.isOwn()).toBe(true)
  signIn('1002')
  expect([records.isOwn(), records.isOwn('1002')]).toEqual([false, true])
  // 1002 has no record yet, so this must leave the one of 1001 under the shared key alone.
  records.remove('cart')
  records.set('cart', 'of Bích')
  expect(device.localStorage.content.cart).toBe('of Bích')
  expect([undefined, '1003', '1001', '1002'].map(seenBy)).toEqual([null, null, 'of An', 'of Bích'])
  signIn('1001')
  records.set('cart', 'new')
  records.remove('cart')
  expect(['1001', '1002'].map(seenBy)).toEqual([null, 'of Bích'])
})

/** Gives what makes room again. */
function fillAfter({ localStorage }: MemoryDevice, writes: number) {
  const { setItem } = localStorage
  localStorage.setItem = (key, value) => {
    // With 2 writes the calls at 2 and 1 pass and later ones throw. Removing still works.
    if (writes-- <= 0) throw new DOMException('full', 'QuotaExceededError')
    setItem(key, value)
  }
  return () => void (localStorage.setItem = setItem)
}

// Changing owners takes three writes: the waiting copy for 1002, the owner's name, the value. Each
// case stops at another of them.
test.each([0, 1, 2])('a phone that is full after %i writes mixes up no records', (room) => {
  const { device, records, signIn, seenBy } = sharedPhone()
  signIn('1002')
  records.set('cart', 'of Bích')
  signIn('1001')
  const makeRoom = fillAfter(device, room)
  expect(() => records.saved.set('cart', 'new')).toThrow('full')
  records.set('cart', 'new')
  expect(['1001', '1002', undefined].map(seenBy)).toEqual(['new', 'of Bích', null])
  // A fresh start finds the old value of 1001, since the waiting copy goes only after the new
  // value is written.
  expect(['1001', '1002'].map(started(device).seenBy)).toEqual(['of An', 'of Bích'])
  makeRoom()
  signIn('1001')
  records.set('cart', 'newest')
  expect([seenBy, started(device).seenBy].map((seen) => seen('1001'))).toEqual(['newest', 'newest'])
})

// With no record to set aside there are two writes, the owner's name and the value; with "of An"
// there are three. The last case therefore fails at the value, when the name already says 1002.
test.each([
  [null, 0],
  [null, 1],
  ['of An', 2],
])('a first record beside %j that finds no room after %i writes leaves each their own', (theirs, room) => {
  const { device, records, signIn } = sharedPhone()
  if (!theirs) device.localStorage.removeItem('cart')
  signIn('1002')
  fillAfter(device, room)
  records.set('cart', 'of Bích')
  expect(['1001', '1002'].map(started(device).seenBy)).toEqual([theirs, null])
})
