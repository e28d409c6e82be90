/*
 * Doubles the text size with a style sheet that is added before the page's own scripts run, and
 * expects the button that follows a scan to end within the viewport.
 */
import { test } from '@tests/support/browser'

test('with the largest text of a phone the next step stays at the bottom of the screen', async ({ phone, expect }) => {
  const { page } = phone
  await page.addInitScript(() => {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync('html { -webkit-text-size-adjust: 200% !important }')
    document.adoptedStyleSheets = [sheet]
  })
  await phone.signIn({ module: 'deliverynevra' })
  await phone.scan('TH1501', 'Quét nhận thùng hoặc đơn hàng')
  const next = phone.button('NHẬN THÙNG')
  await phone.see(next)
  const { y, height } = (await next.boundingBox())!
  expect(y + height).toBeLessThanOrEqual(page.viewportSize()!.height)
})
