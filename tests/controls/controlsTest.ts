/*
 * Gives each test a page of controls in a browser context of its own, all in one shared Chromium
 * and from one shared server. Scripts are put into the page before it loads, and animations are
 * ended before the test starts. Tests run concurrently, so what a test changes has to live in its
 * page and not in this module.
 */
import { chromium, type Locator, type Page } from 'playwright-core'
import { afterAll, test as base, beforeAll, inject } from 'vitest'
import { serveControlsPage } from '@tests/support/controlsPage'
import { Hands } from '@tests/support/Hands'
import { becomeOldestBrowser } from '@tests/support/oldestBrowser'
import { installPageClock } from '@tests/support/pageClock'

const browser = chromium.connect(inject('chromium'))
let server: Awaited<ReturnType<typeof serveControlsPage>>

beforeAll(async () => void (server = await serveControlsPage()))
afterAll(async () => {
  await (await browser).close()
  await server.close()
})

/** A test with the page that holds every control. */
export const test = base.extend<{ page: Page }>({
  page: async ({}, use) => {
    const context = await (
      await browser
    ).newContext({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true })
    context.setDefaultTimeout(30_000)
    const page = await context.newPage()
    // Init scripts run ahead of the page's own scripts, so both have to be added before goto.
    await page.addInitScript(becomeOldestBrowser)
    await page.addInitScript(installPageClock)
    await page.goto(server.address)
    await page.locator('main').waitFor()
    await page.evaluate(() => pageClock.endAnimations())
    await use(page)
    await context.close()
  },
}).concurrent

/** What the control said to its page. */
export const told = (page: Page, control: string) =>
  page
    .locator('#' + control)
    .textContent()
    .then((text) => JSON.parse(text || '[]'))

/** As a worker does who has seen what came up. */
export const press = (page: Page, button: string | Locator) => new Hands(page).press(button)
