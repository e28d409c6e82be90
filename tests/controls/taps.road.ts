/*
 * Checks that a second tap, too quick for anyone to have seen the change, doesn't press what has
 * just appeared in the same place. The taps come from the mouse, from Hands or as raw touch
 * events, and the controls' own reports show which of them counted. The last test guards the other
 * side: a button that was there all along must not lose quick taps.
 */
import type { Locator, Page } from 'playwright-core'
import { Hands } from '@tests/support/Hands'
import { press, test, told } from './controlsTest'

/** So fast that nobody can have seen what the first tap brought up. */
async function tapQuickly(page: Page, button: Locator, times = 2): Promise<void> {
  // Puts the pointer in place once; the taps then hit whatever lies there at that moment.
  await button.hover()
  await page.evaluate(() => pageClock.expectDoubleTap())
  const { mouse } = page
  // The pairs are flattened to down, up, down, up and sent without waiting for the page in
  // between.
  await Promise.all(Array.from({ length: times }, () => [mouse.down(), mouse.up()]).flat())
}

test('a quick tap doesn’t press what has just come up under the finger, nor what a dialog had covered', async ({
  page,
  expect,
}) => {
  await tapQuickly(page, page.getByRole('button', { name: 'Bước 1' }))
  await press(page, 'Bước 2')
  await expect.poll(() => told(page, 'step')).toEqual([2])

  // The row below has moved up.
  await tapQuickly(page, page.getByRole('button', { name: 'Bỏ 1' }))
  await press(page, 'Bỏ 3')
  // Rows 1 and 3 are removed, which leaves 2. Had the second tap hit the row that moved up, 2
  // would be gone as well.
  await expect.poll(() => told(page, 'rows')).toEqual([2])

  const choose = page.getByRole('button', { name: 'Chọn phòng ban' })
  await tapQuickly(page, choose)
  const agree = page.getByRole('button', { name: 'Đồng ý' })
  await agree.waitFor()
  const { x, y, width, height } = (await agree.boundingBox())!
  await page.evaluate(
    ([x, y]) => {
      // Plants a button whose middle lies exactly under that of the dialog's button, so the second
      // tap lands on it once the dialog is gone. Pressing it would change the page's title.
      const button = document.createElement('button')
      button.style.cssText = `position: fixed; left: ${x}px; top: ${y}px; transform: translate(-50%, -50%)`
      button.onclick = () => void (document.title = 'pressed')
      document.body.append(button)
    },
    [x + width / 2, y + height / 2] as const,
  )
  await page.evaluate(() => pageClock.endAnimations())
  await tapQuickly(page, agree)
  await agree.waitFor({ state: 'detached' })
  expect(await page.title()).toBe('Controls')
})

test('a second tap presses another control only after 0.7 s', async ({ page, expect }) => {
  const hands = new Hands(page)
  await hands.press('Bước 1')
  await hands.bounce('Bước 2')
  // The bounce on the new button must have done nothing, while the tap after 700 ms counts, so a
  // single 2 is reported.
  await hands.tapAgain(700)
  await expect.poll(() => told(page, 'step')).toEqual([2])
})

test('a finger that was down before the page changed presses nothing new', async ({ page, expect }) => {
  const step = page.getByRole('button', { name: 'Bước 1' })
  await step.scrollIntoViewIfNeeded()
  const { x, y } = (await step.boundingBox())!
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchEnd') =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchStart' ? [{ x: x + 20, y: y + 20 }] : [],
    })
  // Both taps come before the page finds time for the first.
  await page.evaluate(() => {
    pageClock.expectDoubleTap()
    // The timer lets evaluate return first. Then the loop blocks the page for a second, so the
    // four touch events queue up and are handled in one go.
    setTimeout(() => {
      for (const end = performance.now() + 1_000; performance.now() < end;);
    })
  })
  await Promise.all([touch('touchStart'), touch('touchEnd'), touch('touchStart'), touch('touchEnd')])
  await press(page, 'Bước 2')
  await expect.poll(() => told(page, 'step')).toEqual([2])
})

test('a button that was there before counts every quick tap, and a tick box one', async ({ page, expect }) => {
  await tapQuickly(page, page.getByLabel('Thêm Thùng'), 5)
  // The number starts at 12, and five taps have to give five steps.
  await expect.poll(() => told(page, 'cartons')).toEqual([13, 14, 15, 16, 17])
  const tick = page.getByLabel('Đã đọc')
  await tapQuickly(page, tick)
  // Counted twice, the box would be unticked again.
  expect(await tick.isChecked()).toBe(true)
  await tapQuickly(page, page.getByText('Đã đọc'))
  expect(await tick.isChecked()).toBe(false)
})
