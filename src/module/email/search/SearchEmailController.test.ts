/*
 * Checks that a listed search stays the same while the user types, and that changing the option
 * starts a new one.
 */
import { expect, test } from 'vitest'
import { mailApp } from '@tests/email/mailApp'
import { SearchEmailController } from './SearchEmailController'

test('further pages belong to the search that is listed, and another option searches and counts anew', async () => {
  const screen = new SearchEmailController((await mailApp()).app.forPage())
  const shown = () => [screen.list.rows.length, screen.list.remaining]
  screen.strTextSearch = 'lich ca'
  await screen.loadListEmail()
  // Typed but not searched: the next page must still be for `lich ca`, whose 21 hits leave 1 after
  // 20.
  screen.strTextSearch = 'khoa'
  await screen.list.more()
  expect(shown()).toEqual([20, 1])
  await screen.chooseOption(1)
  expect(shown()).toEqual([1, 0])
})
