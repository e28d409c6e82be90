/*
 * Tries the controls page in a browser: scanned, typed and photographed codes, numbers, searches,
 * choices and weighing. The tests take their page and the helpers `press` and `told` from
 * `controlsTest`, and compare the list of what a control has told so far, in order and with
 * repeats. Such a list shows a missing report as well as one too many. Where a test needs another
 * device or platform, it changes `app` or `phone` inside the page before it acts.
 */
import type { App } from '@/app/App'
import type { MemoryDevice } from '@tests/support/memoryDevice'
import { textBox } from '@tests/support/textBox'
import { typeAsScanner as scan } from '@tests/support/typeAsScanner'
import { press, test, told } from './controlsTest'

declare const app: App
declare const phone: MemoryDevice
declare const identityCode: (text: string) => Promise<string>

/** Faster keys are a scanner's. */
const byHand = { delay: 100 }

/**
 * What the wait at the stop says until it is over. The page gets it as it is, before the next tap: a locator would look
 * for the stop first, and come too late on a busy machine.
 */
function waitsShown(): Promise<string[]> {
  // `evaluate` sends the function to the page as source text, so its body can use nothing from
  // this module.
  const part = document.querySelector('#stop')!
  // A set keeps the order of first sight and drops repeats, so several changes during one second
  // still give one text.
  const shown = new Set<string>()
  return new Promise((resolve) => {
    const look = () => {
      // No wait on the page means two things: it has not begun while `shown` is empty, and it is
      // over once something was seen. This lets the watch start before the tap.
      const wait = part.querySelector('.wait')?.textContent
      if (wait) shown.add(wait.trim())
      else if (shown.size > 0) resolve([...shown])
    }
    new MutationObserver(look).observe(part, { subtree: true, childList: true, characterData: true })
  })
}

const code = 'AB12345678901234567Z'

test('while no frame is drawn, a button gets the whole code and a full box is heard', async ({ page, expect }) => {
  // The replacement never calls its callback, so whatever a control puts off until the next frame
  // doesn't happen in this test.
  await page.evaluate(() => void (window.requestAnimationFrame = () => 0))
  await textBox(page, 'Scan vị trí chờ lên xe').focus()
  await page.keyboard.type(code)
  // No Enter was typed. The code must be told whole, and once, though the tap also takes the focus
  // from the box.
  await page.getByRole('button', { name: 'Thêm', exact: true }).tap()
  await expect.poll(() => told(page, 'line')).toEqual([code])

  await textBox(page, 'Mã đơn hàng').focus()
  await page.keyboard.type('SO01SO02')
  // The eight keys come without Enter or pause. The box is full after four, so SO01 is told by
  // itself and the next key begins SO02.
  await expect.poll(() => told(page, 'order')).toEqual(['SO01', 'SO02'])
})

test('no keyboard covers the page before someone taps a box to type, and it opens in capitals only for codes', async ({
  page,
  expect,
}) => {
  const box = textBox(page, 'Scan mã sản phẩm')
  const keyboard = () => box.getAttribute('inputmode')
  expect(await keyboard()).toBe('none')
  await box.tap()
  expect(await keyboard()).toBe(null)
  await scan(page, code)
  expect(await keyboard()).toBe('none')

  const boxes = [box, textBox(page, 'Nhập mã, tên sản phẩm')]
  // Codes are to open the keyboard in capitals, while the search box, which also takes names,
  // leaves them off.
  const capitals = await Promise.all(boxes.map((one) => one.getAttribute('autocapitalize')))
  expect(capitals).toEqual(['characters', 'off'])
})

test('a text that is typed is told after a pause, on Enter and on leaving', async ({ page, expect }) => {
  const note = page.getByPlaceholder('Ghi chú')
  await note.fill('a')
  // The pause that counts is longer than this, and the second `fill` starts it anew: "a" is never
  // told, and "abc" is told once as a change.
  await page.waitForTimeout(700)
  await note.fill('abc')
  await expect.poll(() => told(page, 'note')).toEqual(['change abc'])
  await note.press('Enter')
  await page.getByPlaceholder('Số kiện').tap()
  // Enter submits and so does leaving the box, hence the same text twice. The blur is told after
  // the submit.
  await expect.poll(() => told(page, 'note')).toEqual(['change abc', 'submit abc', 'submit abc', 'blur'])
  await page.getByLabel('Xóa').first().tap()
  await expect.poll(() => told(page, 'note')).toContain('clear')
})

test('a code that stays in its box is told on leaving only when it was typed without Enter', async ({
  page,
  expect,
}) => {
  const box = textBox(page, 'Scan vị trí chờ lên xe')
  await box.tap()
  await scan(page, code)
  await page.locator('#elsewhere').tap()
  // `fill` sets the text without an Enter, so leaving has to tell S01. The scanned code before it
  // was told by its Enter already, and the last visit to the box changes nothing.
  await box.fill('S01')
  await page.locator('#elsewhere').tap()
  await box.tap()
  await page.locator('#elsewhere').tap()
  // Three entries prove that all three taps outside have been handled. Without this wait, the next
  // check could read the list before a surplus report arrives.
  await expect.poll(() => told(page, 'button')).toHaveLength(3)
  expect(await told(page, 'line')).toEqual([code, 'S01'])
})

test('the camera of an iPhone is told what kind of code comes', async ({ page, expect }) => {
  // The two entries serve two tries of the camera. The first gives null, so the panel must stay
  // for another choice; the second has spaces around it, which must be gone from the code that is
  // told.
  await page.evaluate(() => {
    app.root.OSId = 1
    phone.codes.push(null, ' 8934567890123 ')
  })
  await page.getByLabel('Quét bằng camera').first().tap()
  const panel = page.getByRole('dialog', { name: 'Chọn loại mã cần quét' })
  await panel.waitFor()
  // A scan while the panel is open must not reach the box behind it. The exact list below would
  // show it.
  await scan(page, 'UNHEARD')
  await press(page, panel.getByText('Mã QR'))
  await press(page, panel.getByText('Mã vạch'))
  await panel.waitFor({ state: 'detached' })
  await expect.poll(() => told(page, 'product')).toEqual(['8934567890123', '8934567890123 done'])
  await scan(page, code)
  await expect.poll(() => told(page, 'product')).toContain(code)
})

test('a wrong letter or label costs three seconds', async ({ page, expect }) => {
  const shelf = page.locator('#stop')
  const letters = () => shelf.locator('.cards button').allTextContents()
  const before = await letters()
  expect([new Set(before).size, before.includes('P')]).toEqual([9, true])

  const start = Date.now()
  // The watch is started but not awaited until after the tap. Begun later, it could miss the first
  // second.
  const waits = page.evaluate(waitsShown)
  await shelf.getByRole('button', { name: before.find((letter) => letter !== 'P'), exact: true }).tap()
  const wait = (left: string) => `Sai ký tự cuối Vui lòng chờ ${left} để chọn lại`
  expect(await waits).toEqual([wait('3s'), wait('2s'), wait('1s')])
  expect(Date.now() - start).toBeGreaterThan(2900)
  expect((await letters()).sort()).toEqual(before.sort())

  await shelf.getByLabel('Scan vị trí').tap()
  const refusals = page.evaluate(waitsShown)
  await scan(page, 'A12-03-04/4014')
  // The first text holds the reason for the refusal along with the wait, so the later seconds need
  // no check.
  expect((await refusals)[0]).toContain('Sai vị trí quét, vui lòng chọn xác nhận ký tự cuối hoặc quét lại')
  await shelf.getByText('Chữ cái xác nhận').waitFor()
  await scan(page, 'A12-03-04')
  // One more Enter after the right label is to add nothing: the expected list has no fourth entry.
  await page.keyboard.press('Enter')
  await expect.poll(() => told(page, 'stop output')).toEqual([false, false, true])
})

test('a shelf without a letter has no cards; on trial every card is right', async ({ page, expect }) => {
  // Nothing is tapped before this: without a letter to confirm, the control reports true by
  // itself.
  expect([await told(page, 'unlettered output'), await page.locator('#unlettered .cards').count()]).toEqual([true, 0])
  await page.locator('#shelf .cards button').last().tap()
  await expect.poll(() => told(page, 'shelf output')).toEqual([true, true, false])
})

test('a number is grouped while it is typed', async ({ page, expect }) => {
  const quantity = page.getByPlaceholder('Số lượng')
  const difference = page.getByPlaceholder('Chênh lệch')
  expect(await quantity.inputValue()).toBe('1,234.5')
  await quantity.tap()
  await page.getByLabel('Xóa').tap()
  await quantity.pressSequentially('0012345,67.8910112', byHand)
  await expect.poll(() => quantity.inputValue()).toBe('1,234,567.8910')
  await difference.pressSequentially('-1234.567', byHand)
  // Decimals beyond the second are cut off and not rounded, or -1234.567 would end in .57.
  await expect.poll(() => difference.inputValue()).toBe('-1,234.56')
  expect(await page.locator('#numbers').textContent()).toBe('1234567.891 -1234.56')
  for (const box of [quantity, page.getByPlaceholder('Giá')]) {
    // Selecting everything first makes the typed digits replace the old number.
    await box.press('Control+A')
    await box.pressSequentially('2034567', byHand)
    // The first two digits are put right.
    await box.press('Home')
    // From 2,034,567 the 2 is removed and 1 typed in its place. Two steps to the right pass the
    // comma and the 0, which then gives way to the 9. The 0 at the front must survive while the 2
    // is gone: if it were dropped, the caret would end up behind another digit and the result
    // would differ.
    for (const key of ['ArrowRight', 'Backspace', '1', 'ArrowRight', 'ArrowRight', 'Backspace', '9'])
      await box.press(key)
    await expect.poll(() => box.inputValue()).toBe('1,934,567')
  }
  await page.getByRole('button', { name: '5000' }).tap()
  expect(await quantity.inputValue()).toBe('5,000')

  // Typing again what the page has just replaced is a change.
  for (const changes of [[7], [7, 7]]) {
    await quantity.press('Control+A')
    await quantity.press('7')
    // In the second round the list must end in 7, 7. So the repeated 7 counts as a change after
    // the button has put 5000 in the box, and that replacement is not told itself, or it would
    // stand between the two.
    await expect.poll(async () => (await told(page, 'number')).slice(-changes.length)).toEqual(changes)
    await page.getByRole('button', { name: '5000' }).tap()
  }
})

test('a comma in a quantity is a decimal point', async ({ page, expect }) => {
  const cartons = page.getByLabel('Thùng', { exact: true })
  await cartons.tap()
  await cartons.pressSequentially('0,487', byHand)
  // The page gets 0.487 as a number, while the box goes on showing the comma as it was typed.
  await expect.poll(async () => (await told(page, 'cartons')).at(-1)).toBe(0.487)
  await cartons.pressSequentially(',.', byHand)
  // A number has one decimal sign, so neither a second comma nor a point is taken.
  expect(await cartons.inputValue()).toBe('0,487')
  await page.getByLabel('Thêm Thùng').tap()
  // The button adds one to the value, and the page then writes the sum itself, with a point.
  await expect.poll(() => cartons.inputValue()).toBe('1.487')
})

test('colleagues and products are found by part of their name or by a scan', async ({ page, expect }) => {
  await page.getByPlaceholder('Nhập người hỗ trợ').pressSequentially('Phạm')
  await press(page, page.getByText('1002 - Phạm Thị Hồng Ánh'))
  await expect.poll(() => page.locator('#user').textContent()).toContain('"1002"')
  expect(await page.getByPlaceholder('Nhập người hỗ trợ').inputValue()).toBe('')

  const driver = page.getByPlaceholder('Nhập tài xế')
  await driver.pressSequentially('Phạm')
  await press(page, page.getByRole('button', { name: 'Đóng' }))
  // Closing the list without a choice is told too. The typed text is still good for another try:
  // the next tap offers the colleagues again.
  await expect.poll(() => told(page, 'driver')).toEqual(['closed'])
  await driver.tap()
  expect(await page.getByText('Phạm Thị Mai').count()).toBe(0)
  await press(page, page.getByText('1001 - Phạm Văn An'))
  // This box keeps the chosen colleague as its text, unlike the helper's box above, which is
  // emptied.
  await expect.poll(() => driver.inputValue()).toBe('1001 - Phạm Văn An')

  const product = textBox(page, 'Nhập mã, tên sản phẩm')
  await product.tap()
  await scan(page, '0000000')
  await page.getByText('Không tìm được thông tin sản phẩm dựa vào chuỗi (0000000)').waitFor()
  expect(await product.inputValue()).toBe('0000000')
  await press(page, page.getByRole('button', { name: 'OK' }))
  await page.getByRole('alertdialog').waitFor({ state: 'detached' })
  // To put it right.
  await press(page, product)
  // Tapping the box to correct the code must not repeat the search that has just failed, so there
  // is neither a sign of searching nor a new message.
  expect(await page.getByLabel('Đang tìm').or(page.getByRole('alertdialog')).count()).toBe(0)
  await press(page, page.getByRole('button', { name: 'Xóa tìm kiếm 0000000' }))
  await expect.poll(() => product.inputValue()).toBe('')
})

test('a code whose end and Enter come within one frame is searched whole', async ({ page, expect }) => {
  const product = textBox(page, 'Nhập mã, tên sản phẩm')
  await product.evaluate(async (box: HTMLInputElement) => {
    // Sets the text and announces it with an `input` event, as typing would, but without any key
    // press.
    const hold = (value: string) => Object.assign(box, { value }).dispatchEvent(new Event('input'))
    hold('000000')
    // The frame lets the page take in the unfinished 000000. The full code and Enter then follow
    // in one go, with no frame between them, so the search must read the box itself and not what
    // was last drawn.
    await new Promise(requestAnimationFrame)
    hold('8934567890123')
    box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  })
  await expect.poll(() => told(page, 'found')).toEqual(['8934567890123'])
  // A search for the unfinished text would find nothing and raise a message.
  expect(await page.getByRole('alertdialog').count()).toBe(0)
})

test('a colleague confirms with an identity code', async ({ page, expect }) => {
  const show = async (text: string) => {
    await page.evaluate(async (text) => phone.codes.push(await identityCode(text)), text)
    await press(page, page.getByRole('button', { name: 'Quét mã danh tính' }))
  }
  await show('1001-31/12/2024 17:30')
  await expect.poll(() => told(page, 'colleague')).toEqual(['Phạm Văn An'])
  // One minute earlier than the code accepted above. The end of validity lies between the two, so
  // this pair pins it to the minute.
  await show('1001-31/12/2024 17:29')
  await page.getByText('Mã danh tính đã hết thời gian hiệu lực!').waitFor()
})

test('a ticked department takes those below it along', async ({ page, expect }) => {
  await press(page, page.getByRole('button', { name: 'Chọn phòng ban' }))
  await page.getByLabel('Kho').check()
  await page.getByLabel('Xuất hàng').uncheck()
  await press(page, page.getByRole('button', { name: 'Đồng ý' }))
  // Ticking the upper department ticked both below it. Unticking one of them leaves the upper one
  // chosen, together with the other.
  await expect.poll(() => told(page, 'departments-chosen')).toEqual(['12:Kho,13:Nhập hàng'])
  await press(page, page.getByRole('button', { name: 'Chọn phòng ban' }))
  // Opened again, the choice must start from what was confirmed and not from nothing.
  expect(await page.getByLabel('Nhập hàng').isChecked()).toBe(true)
  expect(await page.title()).toBe('Controls')
})

test('directives search after a pause, centre a wide picture, follow a finger and give the focus', async ({
  page,
  expect,
}) => {
  await page.getByPlaceholder('Tìm thư').focus()
  await scan(page, 'thu')
  // Three letters and an Enter make one search, not one for each key.
  await expect.poll(() => told(page, 'search')).toEqual(['now'])
  expect(await page.locator('img').evaluate((image) => image.style.marginTop)).toBe('50px')
  await page.getByAltText('Ảnh').tap()
  await expect
    .poll(() => told(page, 'touch'))
    .toEqual([
      ['touchstart', 0],
      ['touchend', 0],
    ])
  await page.getByText('Đặt con trỏ').tap()
  await expect.poll(() => told(page, 'focus')).toEqual(['now', 'late'])
})

test('a weight comes from the scale, or from the worker when the scale fails', async ({ page, expect }) => {
  const weighing = page.locator('#weighing')
  const button = (name: string) => weighing.getByRole('button', { name })
  await press(page, button('Lấy cân'))
  await expect.poll(() => told(page, 'weighing output')).toEqual([1.25])

  // The device now answers with an error. Its text, NotStableException, is what the control turns
  // into the message about an unsteady weight.
  await page.evaluate(() => void (phone.boxes = () => ({ responseCode: 5, responseMessage: 'NotStableException' })))
  await press(page, button('Lấy cân'))
  await page.getByText('Dữ liệu cân không ổn định, vui lòng thử lại!').waitFor()
  await press(page, page.getByRole('alertdialog').getByRole('button'))
  // The weight before is not offered for this one.
  await press(page, button('Xác nhận cân'))
  await weighing.getByRole('spinbutton').fill('0.5')
  await press(page, button('Xác nhận cân'))
  // Confirming without a new weight gives null, which the weight typed by hand then follows.
  await expect.poll(() => told(page, 'weighing output')).toEqual([1.25, null, 0.5])

  // Without a print box there is nothing to ask, now or for the next order.
  await page.evaluate(() => phone.localStorage.removeItem('FirstLinuxPrint'))
  // The second round shows that going on to the next order doesn't bring the scale back into play:
  // the weight can be confirmed again without it.
  for (let order = 0; order < 2; order++) {
    await press(page, button('Đơn tiếp theo'))
    await press(page, button('Lấy cân'))
    await button('Xác nhận cân').waitFor()
  }
})
