/*
 * Changes the files that the web server gives out while a signed-in phone holds an earlier
 * release, and checks what the service worker makes of it. Each test first signs in, so that a
 * worker and its cache are in place before the files change or the network goes. The tests cover a
 * broken release, a whole one, a second copy under another path, and a return to a different app.
 */
import { readFileSync } from 'node:fs'
import { expect } from 'vitest'
import { test } from '@tests/support/browser'

test('the app opens without a network, refuses a release that lacks a script, and a whole one waits for the worker', async ({
  phone,
}) => {
  const { page, files } = phone
  // Some web servers don't know its type, and refuse it.
  files.delete('manifest.webmanifest')
  await phone.signIn()
  await phone.loseNetwork()
  await page.reload()
  await page.getByRole('button', { name: 'Quản lý kho' }).waitFor()
  await phone.findNetwork()

  // Rewrites the first match in a served file. Without a match the file stays as it was, and the
  // browser would then find no new release.
  const change = (name: string, from: RegExp | string, to: string) =>
    files.set(name, new TextEncoder().encode(new TextDecoder().decode(files.get(name)).replace(from, to)))
  // Some web servers give their start page for a missing file.
  const [script, missing] = [[...files.keys()].find((name) => /^assets\/.*js$/.test(name))!, 'assets/missing.js']
  // The worker asks for a script and gets a page of HTML with a good status, so the status alone
  // can't tell it that the script is missing.
  files.set(missing, files.get('index.html')!)
  change('sw.js', script, missing)
  const outcome = await page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready
    await registration.update()
    const release = registration.installing!
    // An installing worker next becomes either installed or redundant, so the first change of
    // state already tells whether the release was refused.
    await new Promise((resolve) => release.addEventListener('statechange', resolve, { once: true }))
    return release.state
  })
  expect(outcome).toBe('redundant')
  change('sw.js', missing, script)

  change('index.html', /<title>.*?</, '<title>newer<')
  // The new text goes in front of the old revision, so "ab" becomes "newerab". This also changes
  // the bytes of the worker, by which the browser notices an update.
  change('sw.js', /(url:"index.html",revision:")/, '$1newer')
  await page.reload()
  const question = page.getByRole('alertdialog').filter({ hasText: 'Có version mới. Vui lòng cập nhật' })
  await question.waitFor()
  // A reload must not count as consent: the question comes back and the old title is still there.
  await page.reload()
  await question.waitFor()
  expect(await page.title()).toBe('KALTU')

  // A scan is no answer, even when a button had the focus.
  await page.keyboard.press('Tab')
  await page.keyboard.type('8934567890123')
  await page.keyboard.press('Enter')
  expect(await question.isVisible()).toBe(true)
  await question.getByRole('button', { name: 'Đồng ý' }).click()
  await page.waitForFunction(() => document.title === 'newer')
  const kept = await page.evaluate(async () => {
    const requests = await Promise.all((await caches.keys()).map(async (name) => (await caches.open(name)).keys()))
    return requests.flat().map(({ url }) => url)
  })
  // Two entries would mean that the start page of the old release was left behind beside the new
  // one.
  expect(kept.filter((url) => url.includes('/index.html'))).toHaveLength(1)
})

test('a copy of the app elsewhere on the host opens without a network too', async ({ phone }) => {
  const { page, files, address } = phone
  for (const [name, content] of [...files]) files.set('test/' + name, content)
  files.set('test/settings.json', new Uint8Array(await (await fetch(address + '/settings.json')).arrayBuffer()))
  await phone.signIn()
  for (const copy of ['/test/index.html', '/']) {
    await page.goto(address + copy)
    await phone.loseNetwork()
    // This waits until its service worker has done all that it does at its start.
    await page.reload()
    await phone.see('Quản lý kho')
    await phone.findNetwork()
  }
  // The root was opened last, so this shows that its worker has left the cache of the copy alone.
  await page.context().setOffline(true)
  await page.goto(address + '/test/index.html')
  await phone.see('Quản lý kho')
})

test('the former app comes back to a phone that has this one', async ({ phone }) => {
  const { page, files } = phone
  await phone.signIn()
  await phone.loseNetwork()
  await phone.findNetwork()
  // The worker is taken from the deployment guide itself. The pattern keeps whole lines that begin
  // with addEventListener, so a listener broken over several lines there would arrive incomplete.
  const worker = readFileSync('docs/deployment.md', 'utf8')
    .match(/^addEventListener.*$/gm)!
    .join('\n')
  files.clear()
  // Without an icon of its own the browser may ask the server for one.
  const former = '<title>former</title><link rel="icon" href="data:,">'
  files.set('index.html', new TextEncoder().encode(former))
  files.set('sw.js', new TextEncoder().encode(worker))
  await page.reload()
  // The first reload still comes from the cache of this app; the former one shows after the
  // answer.
  expect(await page.title()).toBe('KALTU')
  await phone.answer('Có version mới. Vui lòng cập nhật')
  await page.waitForFunction(() => document.title === 'former')
  expect(await page.evaluate(async () => (await navigator.serviceWorker.getRegistrations()).length)).toBe(0)
})
