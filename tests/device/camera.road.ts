/*
 * Tests the camera scan in a real browser whose camera is a video file with drawn codes. For each
 * case a new browser opens the page of controls, fills the product box and opens the view; the
 * case then checks what was read or typed. The page is served once for all cases.
 */
import { chromium, type Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { writeCameraFile, type Code } from '@tests/support/cameraFile'
import { findChromium } from '@tests/support/chromium'
import { serveControlsPage } from '@tests/support/controlsPage'
import { Hands } from '@tests/support/Hands'
import { becomeOldestBrowser } from '@tests/support/oldestBrowser'
import { installPageClock } from '@tests/support/pageClock'
import { textBox } from '@tests/support/textBox'

let server: Awaited<ReturnType<typeof serveControlsPage>>
beforeAll(async () => void (server = await serveControlsPage()))
afterAll(() => server.close())

/** Opens the page of controls on a phone whose camera looks at a label with these codes, and taps a scan icon. */
async function scanLabel(codes: Code[], look: (page: Page) => Promise<void>): Promise<void> {
  // The name is made of the formats alone, so labels with the same formats in the same order share
  // a file, which is written anew for each case.
  const file = `.cache/roads/label-${codes.map((code) => code.format).join('-')}.y4m`
  await writeCameraFile(file, codes)
  // The browser plays the file as its camera and grants access without asking. No host but
  // localhost can be reached.
  const args = [
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    '--use-file-for-fake-video-capture=' + file,
    '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost',
  ]
  const browser = await chromium.launch({ executablePath: findChromium(), args })
  try {
    const context = await browser.newContext({
      viewport: { width: 360, height: 740 },
      hasTouch: true,
      isMobile: true,
      permissions: ['camera'],
    })
    context.setDefaultTimeout(30_000)
    const page = await context.newPage()
    // Both scripts have to be registered before the page is opened, as they must run ahead of its
    // own code.
    await page.addInitScript(becomeOldestBrowser)
    await page.addInitScript(installPageClock)
    await page.goto(server.address + '#camera')
    // A text is in the box from the start, so that a case can tell whether a scan left it alone.
    await textBox(page, 'Scan mã sản phẩm').fill('12')
    await openCamera(page)
    await look(page)
  } finally {
    await browser.close()
  }
}

/** However fast the button is tapped, one view opens. */
const openCamera = (page: Page) => new Hands(page).pressTwice(page.getByLabel('Quét bằng camera').first())

const qr: Code = { text: 'SC2412000123', format: 'QRCode' }
const ean: Code = { text: '8934563138165', format: 'EAN13' }
const upc: Code = { text: '012345678905', format: 'UPCA' }

// The same two codes stand in either order, and the first of the list must be read each time. The
// quotes around the last one pin both its ends: without them, the code with an extra zero in front
// would pass as well.
test.each([
  { codes: [qr, ean], read: qr.text },
  { codes: [ean, qr], read: ean.text },
  { codes: [upc], read: `"${upc.text}"` },
])('the camera reads $read in the middle of a label', ({ codes, read }) =>
  scanLabel(codes, async (page) => {
    await expect.poll(() => page.locator('#product').textContent()).toContain(read)
    expect(await page.locator('.camera-view').count()).toBe(0)
  }),
)

test('a closed scan leaves the text and gives the focus back', () =>
  scanLabel([], async (page) => {
    await page.getByText('Đưa mã vào khung').waitFor()
    await page.getByRole('heading', { name: 'Scan mã sản phẩm' }).waitFor()
    // Enter with nothing typed must not close the view, and the digits typed after it must not
    // reach the box once the view is closed.
    await page.keyboard.press('Enter')
    await page.keyboard.type('893')
    await new Hands(page).press('Đóng')
    const box = textBox(page, 'Scan mã sản phẩm')
    await expect.poll(() => box.evaluate((input) => input === document.activeElement)).toBe(true)
    expect(await box.inputValue()).toBe('12')
  }))

test('the view takes a code from a hardware scanner or by hand, also where there is no camera', () =>
  scanLabel([], async (page) => {
    const pressEnter = () => page.keyboard.press('Enter')
    const pressButton = () => new Hands(page).press(page.locator('.camera-view').getByText('Nhập'))
    const type = async (code: string, enter: () => Promise<void>) => {
      await page.keyboard.type(code)
      await enter()
      // The word after the code shows that the input was finished, not just filled in.
      await expect.poll(() => page.locator('#product').textContent()).toContain(code + ' done')
      expect(await page.locator('.camera-view').count()).toBe(0)
    }
    await page.getByText('Đưa mã vào khung').waitFor()
    await type(ean.text, pressEnter)

    await page.evaluate(() => {
      // The camera is taken away while the page is open, so the view opened next finds none and
      // still has to accept a code.
      navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('none', 'NotFoundError'))
    })
    await openCamera(page)
    await page.getByText('Không quét được bằng camera.').waitFor()
    await type(qr.text, pressButton)
  }))
