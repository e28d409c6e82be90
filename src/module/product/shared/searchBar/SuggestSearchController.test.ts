/*
 * Pins down who tells the user about a menu that failed to load. Rights.BindMenu alone stays
 * silent; SuggestSearchController asks again when it is created and shows the retry dialog if that
 * fails too.
 */
import { expect, test, vi } from 'vitest'
import MenuRetryDialog from '@/module/common/shared/MenuRetryDialog.vue'
import { Rights } from '@/services/session/Rights'
import { sellingApp } from '@tests/product/sellingApp'
import { isShown } from '@tests/support/dialogs'
import { SuggestSearchController } from './SuggestSearchController'

test('a menu that never came is missed only by the sales pages, which ask for it anew', async () => {
  const { app, replyOnce } = await sellingApp()
  const fail = () => replyOnce('GetMenuAndRight', new Response('', { status: 500 }))
  fail()
  await app.use(Rights).BindMenu(false)
  expect(isShown(app, MenuRetryDialog)).toBe(false)
  fail()
  const left = new SuggestSearchController(app.forPage())
  await vi.waitUntil(() => isShown(app, MenuRetryDialog))
  // Leaving takes the dialog away unanswered. The right stays undefined, which makes the next
  // controller ask for the menu again.
  left.leave()
  expect([isShown(app, MenuRetryDialog), app.root.isPosRight]).toEqual([false, undefined])

  new SuggestSearchController(app.forPage())
  await vi.waitUntil(() => app.root.isPosRight)
  expect(isShown(app, MenuRetryDialog)).toBe(false)
})
