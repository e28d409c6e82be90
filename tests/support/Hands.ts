import { setTimeout as sleep } from 'node:timers/promises'
import type { Locator, Page } from 'playwright-core'
import { textBox } from './textBox'
import { typeAsScanner } from './typeAsScanner'

/** Milliseconds after which a state that has not come fails the road; long, for a machine that has other work. */
export const patience = 30_000
const lookEvery = 30

/** A text on the page, or whatever a locator finds. */
type Shown = string | RegExp | Locator

/**
 * What a worker does with a page. Every step waits for the state that it needs, and while it waits, the pauses in which
 * the app only rests are left out (see `pageClock`). Playwright's own waits sit those out in real time.
 */
export class Hands {
  constructor(readonly page: Page) {}

  /** Waits for any state, of the page or of the servers. */
  async until(reached: () => unknown, what = String(reached)): Promise<void> {
    const failure = new Error(`Waited in vain for ${what}`)
    const end = Date.now() + patience
    // A page that is being replaced has no clock to ask.
    const noClock = () => null
    while (!(await reached())) {
      if (Date.now() > end) throw failure
      const rest = await this.page.evaluate(() => pageClock.rest()).catch(noClock)
      await sleep(lookEvery)
      if (rest === null) continue
      // Looked for once more within the rest, so that a state which lasts only for a pause is never skipped.
      if (await reached()) return
      await this.page.evaluate((rest) => pageClock.skip(rest), rest).catch(noClock)
    }
  }

  /** Waits until no answer of a server or of the database is on its way. */
  answered(): Promise<void> {
    return this.until(() => this.page.evaluate(() => pageClock.rest() !== null), 'all answers')
  }

  see(shown: Shown): Promise<void> {
    const found = this.#visible(shown)
    return this.until(() => found.count(), String(found))
  }

  seeNo(shown: Shown): Promise<void> {
    const found = this.#visible(shown)
    return this.until(async () => (await found.count()) === 0, `the end of ${found}`)
  }

  /**
   * On the page no pause of `heldFrom` milliseconds or more ends before all of this is done: what goes by itself is there
   * to be looked at, however slow the machine is.
   */
  async inOneMoment(steps: () => Promise<void>, heldFrom = 1_000): Promise<void> {
    await this.page.evaluate((ms) => void (pageClock.heldFrom = ms), heldFrom)
    await steps()
    await this.page.evaluate(() => void (pageClock.heldFrom = Infinity))
  }

  /** As a hardware scanner does, into whatever has the focus, once no wait covers the page. `box`: the words in it. */
  async scan(code: string, box?: string): Promise<void> {
    if (box) await this.see(textBox(this.page, box))
    await this.seeNo(this.#cover)
    await typeAsScanner(this.page, code)
  }

  button(name: string | RegExp): Locator {
    return this.page.getByRole('button', { name, exact: true })
  }

  /** A button by its whole name, or whatever a locator finds. */
  press(button: Shown): Promise<void> {
    return this.#tap(button, (found) => found.click())
  }

  /** As a thumb in a glove does. What comes up under it must stay unpressed. */
  pressTwice(button: Shown): Promise<void> {
    return this.#tap(button, async (found) => {
      // Before the page is told, which takes a move for another hand.
      await found.hover()
      await this.page.evaluate(() => pageClock.expectDoubleTap())
      await found.dblclick({ delay: 30 })
    })
  }

  /**
   * The second half of a double tap, 400 and 600 milliseconds after the last press: `next` lies under the thumb by then,
   * and must stay unpressed.
   */
  async bounce(next: Shown): Promise<void> {
    const found = await this.#withinReach(next)
    let place: { x: number; y: number } | undefined
    const findPlace = async () => {
      const places = await found.evaluateAll((all) => all.flatMap((one) => pageClock.underThumb(one) ?? []))
      return (place = places[0])
    }
    await this.until(findPlace, `${next} under the thumb`)
    await this.page.mouse.move(place!.x, place!.y)
    for (const after of [400, 600])
      if (await this.tapAgain(after)) throw new Error(`${next} was pressed after ${after} ms`)
  }

  /** Where the last tap was, so many milliseconds after it. True when it has pressed something. */
  async tapAgain(after: number): Promise<boolean> {
    await this.page.evaluate((after) => pageClock.expectSecondTap(after), after)
    await this.page.mouse.down()
    await this.page.mouse.up()
    return !(await this.page.evaluate(() => pageClock.isTapRefused()))
  }

  /** Sets the number box of this name: there are so many of a unit. */
  async count(unit: string, quantity: number): Promise<void> {
    const box = this.page.getByRole('spinbutton', { name: unit, exact: true })
    await this.see(box)
    await box.fill(String(quantity))
  }

  /** Waits for the alert that holds this text, closes it, and gives its whole text. */
  closeAlert(text: string | RegExp = ''): Promise<string> {
    return this.answer(text, 'OK')
  }

  /** The same for a question. */
  async answer(text: string | RegExp, button = 'Đồng ý'): Promise<string> {
    const dialog = this.page.getByRole('alertdialog').filter({ hasText: text })
    await this.see(dialog)
    const message = await dialog.locator('p').first().innerText()
    await this.press(dialog.getByRole('button', { name: button, exact: true }))
    // The app learns of the answer, and removes the dialog, some milliseconds after the tap, unless its page is left.
    const closed = this.page.locator('.device-dialog:not([open])')
    await this.until(async () => (await closed.count().catch(() => 0)) === 0, 'the end of a dialog')
    return message
  }

  /** Gives a code to the camera view that the app has opened, by its box. */
  async showCamera(code: string): Promise<void> {
    const view = this.page.locator('.camera-view')
    await this.see(view)
    await view.getByRole('textbox').fill(code)
    await this.page.keyboard.press('Enter')
  }

  /** Takes and accepts a picture with the camera that the app has opened. */
  async takePhoto(): Promise<void> {
    await this.press('Chụp')
    await this.press('Dùng hình')
  }

  /** The phone's own back button. */
  async pressBack(): Promise<void> {
    await this.page.evaluate(() => document.dispatchEvent(new Event('backbutton')))
  }

  get #cover(): Locator {
    return this.page.locator('.cover')
  }

  #visible(shown: Shown): Locator {
    return (isLocator(shown) ? shown : this.page.getByText(shown)).filter({ visible: true })
  }

  /** Once more when the page has just renewed the button, which then takes no tap yet. */
  async #tap(button: Shown, tap: (found: Locator) => Promise<void>): Promise<void> {
    do await tap(await this.#withinReach(button))
    while (await this.page.evaluate(() => pageClock.isTapRefused()).catch(() => false))
  }

  /** Switched on, under no cover (dialogs lie above it), and past the moment in which what is new takes no tap. */
  async #withinReach(button: Shown): Promise<Locator> {
    const found = this.#visible(isLocator(button) ? button : this.button(button))
    const isFree = (all: Element[]) =>
      all.some(
        (one) => !one.matches(':disabled') && (one.closest(':modal, .cover') || !document.querySelector('.cover')),
      )
    await this.until(() => found.evaluateAll(isFree).catch(() => false), String(found))
    await this.page.evaluate(() => pageClock.endAnimations())
    return found
  }
}

function isLocator(shown: Shown): shown is Locator {
  return typeof shown !== 'string' && !(shown instanceof RegExp)
}
