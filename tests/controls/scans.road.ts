/*
 * Types codes at the pace of a scanner and checks which control receives them. A code has to
 * arrive whole and in turn at a box that waits for scans, without pressing buttons or changing
 * number boxes on its way. The tests compare the full list that a control has reported, so a lost,
 * doubled or split code shows up at once. They mostly poll for it, because the page reports some
 * time after the last key.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { describe } from 'vitest'
import type { App } from '@/app/App'
import type { MemoryDevice } from '@tests/support/memoryDevice'
import { textBox } from '@tests/support/textBox'
import { typeAsScanner as scan } from '@tests/support/typeAsScanner'
import { press, test, told } from './controlsTest'

/**
 * Both are declared for their types alone. The values exist in the page, so they can be used
 * inside evaluate callbacks but not in the test itself.
 */
declare const app: App
declare const phone: MemoryDevice

/** Name of the box that has the focus. */
const focused = (page: Page) => page.evaluate(() => (document.activeElement as HTMLInputElement).ariaLabel)

/** Runs in the page: no box and no button waits for a scan any more. */
const awaitNothing = () =>
  document.querySelectorAll('[data-for-scans], [data-takes-scans]').forEach((one) => one.remove())

/**
 * Both codes have twenty characters. Letters give the first away as no number, whereas the second
 * could pass for a typed one.
 */
const code = 'AB12345678901234567Z'
const digits = '89345678901234567890'

describe('a hardware scanner', () => {
  test('is heard whole and in turn, however fast and wherever the last tap was', async ({ page, expect }) => {
    await expect.poll(() => focused(page)).toBe('Scan mã sản phẩm')
    await scan(page, code)
    await scan(page, 'SECOND')
    // A code is reported on arrival and again with "done". This order shows that SECOND is not
    // begun before the first code is through.
    await expect.poll(() => told(page, 'product')).toEqual([code, code + ' done', 'SECOND', 'SECOND done'])
    expect(await focused(page)).toBe('Scan mã sản phẩm')

    await page.locator('#elsewhere').tap()
    await scan(page, 'THIRD')
    await expect.poll(() => told(page, 'product')).toContain('THIRD done')
    // The one entry comes from the tap itself. Had the scan's keys reached the button, which was
    // tapped last, there would be a second.
    expect(await told(page, 'button')).toEqual(['pressed'])
  })

  test('is heard while the page works on what a button started, and does not press it again', async ({
    page,
    expect,
  }) => {
    const button = page.locator('#elsewhere')
    // The click starts half a second of work, so that the scan falls into it.
    await button.evaluate((element) =>
      element.addEventListener('click', () => void app.busy(new Promise((done) => setTimeout(done, 500)))),
    )
    await button.tap()
    await scan(page, code)
    await expect.poll(() => told(page, 'product')).toEqual([code, code + ' done'])
    expect(await told(page, 'button')).toEqual(['pressed'])

    // Nor where no box waits for a code.
    await page.evaluate(() => document.querySelectorAll('input').forEach((input) => (input.disabled = true)))
    await button.tap()
    await scan(page, code)
    // Two taps, two entries; a third would come from the scan.
    expect(await told(page, 'button')).toEqual(['pressed', 'pressed'])
  })

  test.for([
    { box: 'Scan vị trí chờ lên xe', control: 'line', codes: [code, digits] },
    { box: 'Số điện thoại', control: 'phone', codes: [digits, '0903123456'] },
    { box: 'Scan IMEI', control: 'imei', codes: [code, digits] },
    { box: 'Nhập mã, tên sản phẩm', control: 'found', codes: ['8934567890130', '8934567890123'] },
  ])('fills "$box" again and again', async ({ box, control, codes }, { page, expect }) => {
    await textBox(page, box).tap()
    // No tap comes between the two codes. The report has to grow by one each round, first the
    // first code alone, then both, and the focus has to stay for the next scan.
    for (const [index, each] of codes.entries()) {
      await scan(page, each)
      await expect.poll(() => told(page, control)).toEqual(codes.slice(0, index + 1))
      expect(await focused(page)).toBe(box)
    }
  })

  /** Milliseconds a key, of quick scanners and slow ones. */
  const paces = [5, 60, 120]

  test.for(['Thùng', 'Số lượng', 'Chênh lệch', 'Giá', 'Số kiện'])(
    'never types into the number box "%s"',
    async (name, { page, expect }) => {
      // The match is exact because other labels contain the same word, such as "Bớt Thùng".
      const box = page.getByLabel(name, { exact: true })
      // Reports of the product box pile up over all rounds, so the expected list grows along with
      // them: three paces with three codes make nine rounds and eighteen entries.
      const heard: string[] = []
      for (const pace of paces) {
        for (const each of [code, digits, '2623001']) {
          await box.focus()
          // The 12 is the marker: a single digit of the scan that stayed in the box would change
          // it.
          await box.fill('12')
          await scan(page, each, { pace })
          heard.push(each, each + ' done')
          await expect.poll(() => told(page, 'product')).toEqual(heard)
          expect(await box.inputValue()).toBe('12')
        }
      }

      // As one text, the way some handhelds do it.
      await box.focus()
      // Text and Enter are sent without waiting in between, so the page gets them close together.
      await Promise.all([page.keyboard.insertText(digits), page.keyboard.press('Enter')])
      await expect.poll(() => told(page, 'product')).toEqual([...heard, digits, digits + ' done'])
      expect(await box.inputValue()).toBe('12')

      // Where no box waits, the code goes nowhere; two fingers at once are no scanner.
      await page.evaluate(awaitNothing)
      await box.focus()
      await scan(page, digits, { pace: 120 })
      expect(await box.inputValue()).toBe('12')
      await box.focus()
      // The caret goes behind the 12, so that 3 and 4 make 1234. The pattern below allows for a
      // comma between the thousands.
      await page.keyboard.press('End')
      await Promise.all([page.keyboard.press('3'), page.keyboard.press('4')])
      await expect.poll(() => box.inputValue()).toMatch(/^1,?234$/)
    },
  )

  test('is told from a number that someone types', async ({ page, expect }) => {
    const box = page.getByLabel('Thùng', { exact: true })
    await box.focus()
    await page.keyboard.press('5')
    // The pause parts the typed 5 from the scan. The 5 has to stay in its box, and the digits have
    // to reach the product box without a 5 in front.
    await sleep(400)
    await scan(page, digits)
    await expect.poll(() => told(page, 'product')).toEqual([digits, digits + ' done'])
    expect(await box.inputValue()).toBe('5')

    // A keyboard on the screen that composes gives all digits again with every one.
    await box.focus()
    // Playwright's keyboard doesn't compose text, so the browser's debugging protocol is used for
    // it.
    const onScreen = await page.context().newCDPSession(page)
    for (const text of ['1', '15', '150'])
      await onScreen.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
    await page.keyboard.press('Enter')
    // The 5 has been reported meanwhile. Of the composition only the final 150 may follow, not 1
    // or 15, nor the three strung together.
    await expect.poll(() => told(page, 'cartons')).toEqual([5, 150])
    // Others give single characters, and a phone that was busy hears of them all at once.
    await box.focus()
    // The comma is the decimal sign here: 2,75 is reported as 2.75.
    await Promise.all([...[...'2,75'].map((key) => page.keyboard.insertText(key)), page.keyboard.press('Enter')])
    await expect.poll(() => told(page, 'cartons')).toEqual([5, 150, 2.75])

    // Someone reads a code to the keyboard, group by group.
    await textBox(page, 'Scan mã sản phẩm').focus()
    // The number box has the focus when the typing starts, yet the three groups have to end up
    // joined in the product box that had it before, while the number box keeps its 2,75.
    await box.focus()
    for (const group of ['8931', '0101', '32']) {
      // At 200 ms a key this is slower than the slowest scanner pace of 120 ms, and the rests
      // between the groups are longer still.
      await page.keyboard.type(group, { delay: 200 })
      await sleep(800)
    }
    expect(await box.inputValue()).toBe('2,75')
    expect(await textBox(page, 'Scan mã sản phẩm').inputValue()).toBe('8931010132')
  })

  test('goes whole to the next box when the page takes its own away meanwhile', async ({ page, expect }) => {
    const errors: string[] = []
    // Listens before the scan starts, and keeps only messages that mention a TypeError, such as
    // one about a box that is gone.
    page.on('console', (message) => message.text().includes('TypeError') && errors.push(message.text()))
    await textBox(page, 'Scan IMEI').focus()
    const noImei = page.getByRole('button', { name: 'Không có IMEI' })
    // Halfway through the digits the page is made to drop the box that has the focus. The script's
    // click moves neither pointer nor focus. The product box then has to get all twenty digits,
    // also those typed before the change.
    await scan(page, digits, { pace: 120, halfway: () => noImei.evaluate((button: HTMLElement) => button.click()) })
    await expect.poll(() => told(page, 'product')).toEqual([digits, digits + ' done'])
    expect(errors).toEqual([])
  })

  test('goes into a box for a phone or tax number that has the focus', async ({ page, expect }) => {
    const box = page.getByPlaceholder('Mã số thuế')
    for (const pace of paces) {
      // Emptying the box with fill also gives it the focus, which the scan needs.
      await box.fill('')
      await scan(page, '0301234567', { pace })
      expect(await box.inputValue()).toBe('0301234567')
    }
    // The empty list shows that no code went to the product box instead.
    expect(await told(page, 'product')).toEqual([])
  })

  test('never presses the button of the last tap where no box waits', async ({ page, expect }) => {
    await page.evaluate(awaitNothing)
    await page.getByLabel('Bớt Thùng').tap()
    // The number starts at 12, so the tap alone makes it 11. The code contains blanks, and a blank
    // presses a focused button just as Enter does, so either could bring it down further.
    for (const pace of paces) await scan(page, 'A 12 ' + digits, { pace })
    await expect.poll(() => told(page, 'cartons')).toEqual([11])
    // A person's Enter does.
    await page.getByLabel('Bớt Thùng').press('Enter')
    await expect.poll(() => told(page, 'cartons')).toEqual([11, 10])
  })

  test('goes on after a message, and replaces a code that stayed', async ({ page, expect }) => {
    const box = textBox(page, 'Scan vị trí chờ lên xe')
    await box.tap()
    await scan(page, 'X' + code)
    const message = page.getByRole('alertdialog')
    // A screen reader reads it out.
    await page.getByRole('alertdialog', { description: 'Không tìm thấy vị trí X' + code }).waitFor()
    // Scanned while the message is open. The list checked below has no such entry, so this code
    // must not be kept for later.
    await scan(page, 'UNHEARD')
    await press(page, message.getByRole('button'))
    // The next scan has to wait until the message is gone, or it would be dropped like the one
    // before.
    await message.waitFor({ state: 'detached' })
    await scan(page, code)
    await expect.poll(() => told(page, 'line')).toEqual(['X' + code, code])
    // The new code stands alone; it isn't appended to the refused one.
    expect(await box.inputValue()).toBe(code)

    // The code has to be in the queue before the camera button is pressed.
    await page.evaluate(() => phone.codes.push('S01-01-01'))
    await press(page, page.getByLabel('Quét bằng camera').nth(1))
    await expect.poll(() => box.inputValue()).toBe('S01-01-01')
    await scan(page, code)
    expect(await box.inputValue()).toBe(code)
  })

  test('is heard during a wait: its codes count one after another, but none twice, and none gets lost in silence', async ({
    page,
    expect,
  }) => {
    await textBox(page, 'Scan vị trí chờ lên xe').tap()
    await page.evaluate(() => {
      // The wait ends with an event from the test and not after a set time, so all seven scans
      // fall into it, however slow the machine is.
      const answered = new Promise((resolve) => window.addEventListener('answered', resolve, { once: true }))
      void app.busy(answered)
    })
    // Seven scans of four codes. X001 is refused with a message, S002 and Z003 have to follow once
    // that is closed, and S004 finds no box and has to be named in a message of its own.
    for (const each of ['X001', 'X001', 'S002', 'Z003', 'Z003', 'S004', 'S004']) await scan(page, each)
    await page.evaluate(() => void window.dispatchEvent(new Event('answered')))

    const message = page.getByRole('alertdialog')
    await message.getByText('Không tìm thấy vị trí X001').waitFor()
    // Gives the codes behind X001 time to slip past the open message. A poll would be content at
    // once and prove nothing.
    await sleep(300)
    expect(await told(page, 'line')).toEqual(['X001'])
    await press(page, message.getByRole('button'))
    // The third code has taken the box away, and those behind it.
    await message.getByText('Chưa nhận mã S004. Vui lòng quét lại.').waitFor()
    expect(await told(page, 'line')).toEqual(['X001', 'S002', 'Z003'])
  })

  test('has its box back once a dialog or a message is gone, also without a tap', async ({ page, expect }) => {
    const dialogs = page.locator('dialog[open]')
    await press(page, page.getByRole('button', { name: 'Chọn phòng ban' }))
    await dialogs.waitFor()
    await page.evaluate(() => app.alert('Hết giờ'))
    await page.getByText('Hết giờ').waitFor()
    // The department dialog and the message are both open, so the first Escape leaves one and the
    // second none.
    for (const left of [1, 0]) {
      await page.keyboard.press('Escape')
      await expect.poll(() => dialogs.count()).toBe(left)
    }
    await expect.poll(() => focused(page)).toBe('Scan mã sản phẩm')
  })

  test('is looked up for every product, however late the answer to the one before comes', async ({ page, expect }) => {
    await textBox(page, 'Nhập mã, tên sản phẩm').tap()
    await page.evaluate(() => {
      // Every request is held back until the event comes and then handed to the original fetch.
      // Later requests find the promise settled and go straight on.
      const { fetch } = app
      const answered = new Promise((resolve) => window.addEventListener('answered', resolve, { once: true }))
      Object.assign(app, { fetch: (...request: Parameters<typeof fetch>) => answered.then(() => fetch(...request)) })
    })
    // The last two codes are equal, and both have to be reported.
    const codes = ['8934567890130', '8934567890123', '8934567890123']
    await scan(page, codes[0]!)
    // The first lookup has to be under way before the second scan starts, or there would be no
    // late answer to test.
    await expect.poll(() => page.evaluate(() => app.working.count)).toBe(1)
    await scan(page, codes[1]!, {
      // The first answer arrives in the middle of the second code, and may neither cut it short
      // nor replace it.
      async halfway() {
        await page.evaluate(() => void window.dispatchEvent(new Event('answered')))
        await expect.poll(() => told(page, 'found')).toEqual([codes[0]])
      },
    })
    await scan(page, codes[2]!)
    await expect.poll(() => told(page, 'found')).toEqual(codes)
  })
})
