/*
 * Serves the page in `tests/controls` from a Vite server of its own and tries its input controls
 * in Chromium, at the size of a phone with touch. The browser connection and the server are
 * shared, while each test gets a fresh context and page, which lets the tests run concurrently.
 * The tests act by taps and keys, then compare what the controls told the page, kept as JSON in
 * the element with the control's id.
 */
import { chromium, type Page } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, describe, inject, test as base } from 'vitest'
import type { MemoryDevice } from './support/memoryDevice'

/**
 * Declared for the type checker alone: the values live in the page, so they can be used just
 * inside functions that `evaluate` runs there.
 */
declare const phone: MemoryDevice
declare const identityCode: (text: string) => Promise<string>

/**
 * Connecting starts as the module loads, and the promise is kept, so whoever needs the browser
 * awaits the same connection.
 */
const browser = chromium.connect(inject('chromium'))
let server: ViteDevServer

beforeAll(async () => {
  // Port 0 lets the system pick a free port, which is why the tests take the address from
  // `resolvedUrls`.
  server = await createServer({ root: 'tests/controls', configFile: 'vite.config.ts', cacheDir: '.cache/controls', logLevel: 'error', server: { port: 0, hmr: false } })
  await server.listen()
})
afterAll(async () => {
  // For a browser reached by `connect`, closing clears the contexts made here and disconnects; the
  // browser's server is not stopped.
  await (await browser).close()
  await server.close()
})

const test = base.extend<{ page: Page }>({
  page: async ({}, use) => {
    // What comes after `use` runs when the test is over. A context of its own keeps storage and
    // page state from reaching a test that runs at the same time.
    const context = await (await browser).newContext({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true })
    context.setDefaultTimeout(10_000)
    const page = await context.newPage()
    await page.goto(server.resolvedUrls!.local[0]!)
    await use(page)
    await context.close()
  },
}).concurrent

/** Types as a hardware scanner does: every key at once, then Enter. */
async function scan(page: Page, code: string): Promise<void> {
  // The presses are started in the order of the code without awaiting each one. Awaiting them in
  // turn would put a round trip between keys and make the scanner slower.
  await Promise.all([...code, 'Enter'].map((key) => page.keyboard.press(key)))
}

/** What the control said to its page. */
const told = (page: Page, control: string) => page.locator('#' + control).textContent().then((text) => JSON.parse(text || '[]'))

const code = 'AB12345678901234567Z'

describe('a hardware scanner', () => {
  test('is heard whole and in turn, however fast and wherever the last tap was', async ({ page, expect }) => {
    const box = page.getByPlaceholder('Scan mã sản phẩm')
    // The box has to get the focus by itself, without a tap. The scan waits for that, or its first
    // keys could come too early.
    await expect.poll(() => box.evaluate((input) => input === document.activeElement)).toBe(true)
    await scan(page, code)
    await scan(page, 'SECOND')
    // Nothing waits between the two scans. Each code must still be followed by its own "done", so
    // the second is not begun before the first is finished.
    await expect.poll(() => told(page, 'product')).toEqual([code, code + ' done', 'SECOND', 'SECOND done'])

    await page.locator('#elsewhere').tap()
    await scan(page, 'THIRD')
    await expect.poll(() => told(page, 'product')).toContain('THIRD done')
    // The tap itself accounts for the one entry. If the scanner's Enter also pressed the tapped
    // button, there would be two.
    expect(await told(page, 'button')).toEqual(['pressed'])
  })

  test('goes on after a message, and replaces a code that stayed', async ({ page, expect }) => {
    const box = page.getByPlaceholder('Scan vị trí chờ lên xe')
    await box.tap()
    await scan(page, 'X' + code)
    const message = page.getByRole('alertdialog')
    await message.getByText('Không tìm thấy vị trí X' + code).waitFor()
    await page.waitForTimeout(400)
    await message.getByRole('button').tap()
    await message.waitFor({ state: 'detached' })
    // The box is not tapped again, so it must be listening once the message is gone. It still
    // holds the refused code, which the new one has to replace and not lengthen.
    await scan(page, code)
    await expect.poll(() => told(page, 'line')).toEqual(['X' + code, code])
    expect(await box.inputValue()).toBe(code)
  })
})

test('no keyboard covers the page before someone taps a box to type', async ({ page, expect }) => {
  const box = page.getByPlaceholder('Scan mã sản phẩm')
  const keyboard = () => box.getAttribute('inputmode')
  // The value "none" asks the browser for no on-screen keyboard. The tap removes the attribute,
  // and a scan puts it back.
  expect(await keyboard()).toBe('none')
  await box.tap()
  expect(await keyboard()).toBe(null)
  await scan(page, code)
  expect(await keyboard()).toBe('none')
})

test('a wrong letter or label costs three seconds', async ({ page, expect }) => {
  const shelf = page.locator('#stop')
  const letters = () => shelf.locator('.cards button').allTextContents()
  const before = await letters()
  expect([new Set(before).size, before.includes('P')]).toEqual([9, true])

  const start = Date.now()
  await shelf.getByRole('button', { name: before.find((letter) => letter !== 'P'), exact: true }).tap()
  await shelf.getByText('Sai ký tự cuối').waitFor()
  for (const left of ['3s', '2s', '1s']) await shelf.getByText(`Vui lòng chờ ${left} để chọn lại`).waitFor()
  await shelf.getByText('Chữ cái xác nhận').waitFor()
  // The clock starts before the tap, so the tap's own time counts too. The bound lies a little
  // under three full seconds.
  expect(Date.now() - start).toBeGreaterThan(2900)
  // Both lists are sorted because the cards may come back in another order; the nine letters must
  // be the same. Sorting changes `before` in place, so its first order is lost from here on.
  expect((await letters()).sort()).toEqual(before.sort())

  await shelf.getByPlaceholder('Scan vị trí').tap()
  await scan(page, 'A12-03-04/4014')
  await shelf.getByText('Sai vị trí quét, vui lòng chọn xác nhận ký tự cuối hoặc quét lại').waitFor()
  await shelf.getByText('Chữ cái xác nhận').waitFor()
  await scan(page, 'A12-03-04')
  // One entry for each try: the wrong letter, the label with "/4014" at its end, and the exact
  // label.
  await expect.poll(() => told(page, 'stop output')).toEqual([false, false, true])
})

test('a number is grouped while it is typed', async ({ page, expect }) => {
  const quantity = page.getByPlaceholder('Số lượng')
  const difference = page.getByPlaceholder('Chênh lệch')
  expect(await quantity.inputValue()).toBe('1,234.5')
  await quantity.tap()
  await page.getByLabel('Xóa').tap()
  // The leading zeros and the typed comma are dropped, the whole part is grouped by threes, and
  // four decimals are kept: 0012345,67.8910112 becomes 1,234,567.8910.
  await quantity.pressSequentially('0012345,67.8910112')
  expect(await quantity.inputValue()).toBe('1,234,567.8910')
  await difference.pressSequentially('-1234.567')
  expect(await difference.inputValue()).toBe('-1,234.56')
  // The page holds plain numbers without grouping, so the last zero of 1,234,567.8910 is gone
  // here.
  expect(await page.locator('#number').textContent()).toContain('1234567.891 -1234.56')
  await page.getByRole('button', { name: '5000' }).tap()
  expect(await quantity.inputValue()).toBe('5,000')
})

test('colleagues and products are found by part of their name or by a scan', async ({ page, expect }) => {
  await page.getByPlaceholder('Nhập người hỗ trợ').pressSequentially('Phạm')
  await page.getByText('1002 - Phạm Thị Hồng Ánh').tap()
  await expect.poll(() => page.locator('#user').textContent()).toContain('"1002"')
  // The choice is handed to the page and the box is emptied, whereas a code that finds nothing, as
  // below, stays in its box.
  expect(await page.getByPlaceholder('Nhập người hỗ trợ').inputValue()).toBe('')

  const product = page.getByPlaceholder('Nhập mã, tên sản phẩm')
  await product.tap()
  await scan(page, '8934567890130')
  await expect.poll(() => told(page, 'found')).toEqual(['8934567890130'])
  await scan(page, '0000000')
  await page.getByText('Không tìm được thông tin sản phẩm dựa vào chuỗi (0000000)').waitFor()
  expect(await product.inputValue()).toBe('0000000')
})

test('a colleague confirms with an identity code', async ({ page, expect }) => {
  const show = async (text: string) => {
    // Making the code is asynchronous. It has to lie in `phone.codes` before the tap that asks for
    // it.
    await page.evaluate(async (text) => phone.codes.push(await identityCode(text)), text)
    await page.getByLabel('Quét mã danh tính').tap()
  }
  await show('1001-31/12/2024 17:30')
  await expect.poll(() => told(page, 'colleague')).toEqual(['Phạm Văn An'])
  await show('1001-31/12/2024 17:29')
  await page.getByText('Mã danh tính đã hết thời gian hiệu lực!').waitFor()
})

test('a weight comes from the scale, or from the worker when the scale fails', async ({ page, expect }) => {
  const weighing = page.locator('#weighing')
  const button = (name: string) => weighing.getByRole('button', { name })
  await button('Lấy cân').tap()
  await expect.poll(() => told(page, 'weighing output')).toEqual([1.25])

  // `void` keeps the assigned function from becoming the result of `evaluate`, which hands back
  // serializable values.
  await page.evaluate(() => void (phone.boxes = () => ({ responseCode: 5, responseMessage: 'NotStableException' })))
  await button('Lấy cân').tap()
  await page.getByText('Dữ liệu cân không ổn định, vui lòng thử lại!').waitFor()
  await page.waitForTimeout(400)
  await page.getByRole('alertdialog').getByRole('button').tap()
  // The weight before is not offered for this one.
  await button('Xác nhận cân').tap()
  await weighing.getByRole('spinbutton').fill('0.5')
  await button('Xác nhận cân').tap()
  // The null between the two weights shows that the earlier 1.25 was dropped when the scale failed
  // and not told a second time.
  await expect.poll(() => told(page, 'weighing output')).toEqual([1.25, null, 0.5])

  // Without a print box there is nothing to ask, now or for the next order.
  await page.evaluate(() => phone.localStorage.removeItem('FirstLinuxPrint'))
  for (let order = 0; order < 2; order++) {
    await button('Đơn tiếp theo').tap()
    await button('Lấy cân').tap()
    await button('Xác nhận cân').waitFor()
  }
})
