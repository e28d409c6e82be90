/*
 * Spoils the start in three ways, by a main script that can't be parsed and by two missing browser
 * functions, and expects the advice to update each time. A script that is merely absent must not
 * bring that advice.
 */
import { test } from '@tests/support/browser'

const advice = 'cập nhật Android System WebView và Chrome'

test('whoever opens the app in a browser that can’t read its scripts reads what to do', async ({ phone, expect }) => {
  const { page, files, address } = phone
  phone.expectProblem(/^$|SyntaxError|404/)
  const script = [...files.keys()].find((name) => /^assets\/index-.*js$/.test(name))!
  files.delete(script)
  await page.goto(address)
  // One that doesn't arrive says nothing of the browser.
  expect(await page.getByText(advice).isVisible()).toBe(false)
  files.set(script, new TextEncoder().encode('a ??? b'))
  await page.reload()
  await phone.see(advice)
})

test.for([
  ['lacks what every page needs', (): void => void Reflect.deleteProperty(Object, 'hasOwn')],
  ['can’t write files', (): void => void Reflect.deleteProperty(FileSystemFileHandle.prototype, 'createWritable')],
] as const)('the same in one that %s', async ([, lack], { phone }) => {
  // Runs before the page's own scripts, so they find the function already gone.
  await phone.page.addInitScript(lack)
  await phone.page.goto(phone.address)
  await phone.see(advice)
})
