/*
 * Follows dialogs through the list `open`, which holds at most one entry for each dialog
 * component. Asking again closes the earlier entry, showing again reuses it, and leaving a page
 * removes what that page opened.
 */
import { expect, test } from 'vitest'
import ProductChooser from '@/module/whs/shared/productProof/ProductChooser.vue'
import { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import SupportUsersDialog from '@/module/whs/shared/support/SupportUsersDialog.vue'
import { answer } from '@tests/support/dialogs'
import { testApp } from '@tests/support/testApp'

const lots = [{ PRODUCTID: '101' }, { PRODUCTID: '102' }] as never

test('a question that is asked anew takes the place of the first, whose caller learns that nobody answers it', async () => {
  const { app } = testApp()
  const first = app.questions.ask(ProductChooser, { lots })
  const second = app.questions.ask(ProductChooser, { lots })
  // The second `ask` closes the first entry without an answer before it adds its own, so the first
  // promise gives undefined and one entry is left.
  expect([await first, app.questions.open.length]).toEqual([undefined, 1])
  await answer(app, ProductChooser, lots[1])
  expect([await second, app.questions.open.length]).toEqual([lots[1], 0])
})

test('a dialog that is shown again stays, and has what it was given last', () => {
  const { app } = testApp()
  const [one, other] = [new SupportUsers(app), new SupportUsers(app)]
  app.questions.show(SupportUsersDialog, { users: one })
  const [shown] = app.questions.open
  const close = app.questions.show(SupportUsersDialog, { users: other })
  expect([app.questions.open[0] === shown, shown!.given]).toEqual([true, { users: other }])
  close()
  // Closing twice does no harm: an entry that is no longer in the list is passed over.
  close()
  expect(app.questions.open).toEqual([])
})

// The page's questions share the app's list but hang on the page's own life. Closing at its end
// does answer the inner promise, but `hold` passes nothing on once that life is over, so the
// `then` step stays out.
test('what a page has opened closes with it, and its steps don’t go on', async () => {
  const { app } = testApp()
  const page = app.forPage()
  let goneOn = false
  void page.questions.ask(ProductChooser, { lots }).then(() => (goneOn = true))
  page.questions.show(SupportUsersDialog, { users: new SupportUsers(page) })
  expect(app.questions.open).toHaveLength(2)
  page.leave()
  await Promise.resolve()
  expect([app.questions.open, goneOn]).toEqual([[], false])
})
