/*
 * Runs the helper list through adding, confirming and cancelling, and compares what is listed with
 * what is credited. `listUser` changes at once, while `strUserSupListID` follows the confirmed
 * copy, so the two differ until the next confirmation. The order of the calls matters, since each
 * expectation builds on the state that the ones before it left.
 */
import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { SupportUsers } from './SupportUsers'

const user = (username: string) => ({ username, fullname: 'Nhân viên ' + username })

test('only confirmed helpers are credited, and work begins with none unconfirmed', () => {
  const { app, device } = testApp()
  const users = new SupportUsers(app)
  expect(users.ConfirmSupportUser()).toBe(true)
  users.updateStaffUser(user('u1'))
  users.updateStaffUser(user('u2'))
  // A duplicate is refused with the first of the alerts below, so the list stays at two.
  users.updateStaffUser(user('u1'))
  expect([users.listUser.length, users.ConfirmSupportUser(), users.strUserSupListID]).toEqual([2, false, ''])
  users.SearchLocationSupportUserName()
  expect([users.ConfirmSupportUser(), users.strUserSupListID]).toEqual([true, ',u1,u2,'])

  // In another order it is another list.
  users.CancelUser('u1')
  // The list is now ",u2,u1," against the confirmed ",u1,u2,": the same people, but the framed
  // texts are compared.
  users.updateStaffUser(user('u1'))
  expect([users.ConfirmSupportUser(), users.strUserSupListID]).toEqual([false, ',u1,u2,'])
  expect(device.alerts).toEqual([
    'User đã được chọn. Vui lòng chọn user khác.',
    'Vui lòng xác nhận lại người hỗ trợ!',
    'Vui lòng xác nhận lại người hỗ trợ!',
  ])

  users.CancelUser('u1')
  // Removing the last helper also drops the confirmation; after the first removal it still stood.
  users.CancelUser('u2')
  expect([users.ConfirmSupportUser(), users.strUserSupListID]).toEqual([true, ''])
  // Confirming an empty list stores an empty array, not null, and that is framed as a lone comma.
  users.SearchLocationSupportUserName()
  expect(users.strUserSupListID).toBe(',')
  users.ClearAllSupportUser()
  expect(users.strUserSupListID).toBe('')
})

test('where adding confirms, the button confirms those who are left after one was removed', () => {
  const users = new SupportUsers(testApp().app, undefined, 'adding')
  for (const name of ['u1', 'u2']) users.updateStaffUser(user(name))
  expect(users.strUserSupListID).toBe(',u1,u2,')
  users.CancelUser('u2')
  // Cancelling doesn't confirm, even in this mode: ",u1,u2," is still credited while the list
  // holds u1.
  expect(users.ConfirmSupportUser()).toBe(false)
  users.SearchLocationSupportUserName()
  expect([users.ConfirmSupportUser(), users.strUserSupListID]).toEqual([true, ',u1,'])
})

test('a colleague who was typed and not chosen is not dropped without a word', () => {
  const { app, device } = testApp()
  const users = new SupportUsers(app)
  users.updateStaffUser(user('u1'))
  expect([users.SearchLocationSupportUserName(' 1002 '), users.strUserSupListID]).toEqual([false, ''])
  expect(device.alerts).toEqual(['Chưa thêm "1002". Vui lòng chọn người hỗ trợ trong danh sách hoặc xóa ô nhập.'])
  // Blanks count as nothing typed, so this confirms.
  expect([users.SearchLocationSupportUserName(' '), users.strUserSupListID]).toEqual([true, ',u1,'])
})
