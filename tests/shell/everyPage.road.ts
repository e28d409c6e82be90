/*
 * Opens the offline warehouse tools, the ERP menu entries, the side bar's entries and a few fixed
 * paths, and looks for flaws once each page has come to rest. The tests are generated from the
 * menus of the practice world while the file loads, and that same world then serves the one phone
 * they share. Each test signs in anew, goes to its page and leaves the checking to `inspect`,
 * which is told the page being left so that it doesn't judge that one by mistake.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest'
import { areas } from '@practice/areas'
import { World } from '@practice/World'
import { openPractice } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { handheldScreen, type Phone } from '@tests/support/Phone'

const world = new World()
const tools = areas.flatMap(({ warehouseMenu = [] }) => warehouseMenu).filter(({ IsOffline }) => IsOffline)

/** Each entry once, with the first user who is offered it. */
const erpEntries = [...world.users.values()]
  .flatMap((person) =>
    areas.flatMap((area) => area.erpMenu?.(person, world) ?? []).map((entry) => ({ ...entry, user: person.UserName })),
  )
  .filter(({ URL }, index, all) => URL && all.findIndex((other) => other.URL === URL) === index)

// One phone for all: a new one would fetch the app and its database for every entry.
let practice: Awaited<ReturnType<typeof openPractice>>
let phone: Phone

beforeAll(async () => {
  practice = await openPractice(world)
  phone = await practice.openPhone()
  await phone.page.setViewportSize(handheldScreen)
})
// The phone outlives the test, so its problems are emptied here. Otherwise those of one page would
// fail the next, as `inspect` expects the list to be empty.
afterEach(async ({ task }) => {
  if (task.result?.state === 'fail') await phone.keepTrace(task.name)
  phone.problems.length = 0
})
afterAll(async () => {
  await phone.close()
  await practice.close()
})

for (const { MenuName, URL } of tools) {
  test(`${MenuName} /${URL}`, async () => {
    await phone.signIn({ module: 'whs' })
    await phone.press(MenuName)
    await inspect('/whs')
  })
}

for (const { MenuName, URL, user } of erpEntries) test(`${MenuName} /${URL}`, () => inspectAt('/' + URL, user))

test('the side bar’s own entries', async () => {
  const erp = phone.page.getByRole('heading', { name: 'ERP', exact: true })
  // The first group holds commands, not pages.
  const entries = phone.page.locator('dialog[open] section:not(:first-child)').filter({ hasNot: erp })
  const openSideBar = async () => {
    await phone.signIn()
    await phone.press('Menu phải')
    await phone.see(entries)
  }
  await openSideBar()
  // The names are read once, up front. Each press leads away, so the side bar is opened again
  // before the next name is looked up.
  for (const name of await entries.getByRole('button').allInnerTexts()) {
    await phone.press(entries.getByRole('button', { name, exact: true }))
    await inspect('/home')
    await openSideBar()
  }
  await inspect()
})

test.for(['/home', '/notify', '/notifysetting', '/about', '/storechange'])('%s', (path) => inspectAt(path))

async function inspectAt(path: string, user?: string): Promise<void> {
  await phone.signIn({ user })
  await phone.see('Bảo hành tại nhà')
  await phone.page.evaluate((path) => void (location.hash = path), path)
  // For /home there is no page to leave: given '/home', `hasLeft` would stay false for as long as
  // that page is open, and the wait couldn't succeed without an alert.
  await inspect(path === '/home' ? undefined : '/home')
}

/** Looks at the page that follows the one at `left` once it has come to rest, and at each alert that it opens with. */
async function inspect(left?: string): Promise<void> {
  const { page } = phone
  const alert = page.getByRole('alertdialog').getByRole('button', { name: 'OK', exact: true })
  const rests = () => pageClock.rest() !== null && !document.querySelector('.cover, .loading-bar, #databaseTitle')
  const hasLeft = () => !left || !page.url().endsWith('#' + left)
  // A page with an alert is checked with the alert open, which is then pressed away before the
  // wait starts over. Only a check after which no alert is in sight ends the loop.
  for (;;) {
    await phone.until(async () => (await alert.count()) > 0 || (hasLeft() && page.evaluate(rests)), 'the page')
    expect([...(await pageFlaws(page)), ...phone.problems], page.url()).toEqual([])
    if ((await alert.count()) === 0) return
    await phone.press(alert)
  }
}
