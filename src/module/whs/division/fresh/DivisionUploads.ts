import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { DivideProductFreshFactory, type DivisionLine } from './DivideProductFreshFactory'

const slots = Array.from({ length: 100 }, (_, number) => `lstSync_${number}`)
const pause = 500

/**
 * Confirmed lines on their way to the server, each in a slot of local storage until it is accepted. A service, so that
 * one loop sends them, also after the page is left: a second one could empty a slot that a newer line has taken.
 */
export class DivisionUploads {
  #isRunning = false

  constructor(readonly app: App) {}

  /** Stores the line and what `alongside` stores, both or neither. False when the slots or the storage are full. */
  put(line: DivisionLine, alongside: () => void): boolean {
    const free = slots.find((slot) => !this.#lineIn(slot))
    if (!free) return false
    try {
      this.app.$localstorage.setObject(free, line)
      alongside()
      return true
    } catch {
      this.app.$localstorage.remove(free)
      return false
    }
  }

  /** Sends until a request brings no answer. The lines then wait for the next start. */
  async start(): Promise<void> {
    if (this.#isRunning) return
    this.#isRunning = true
    try {
      for (;;) {
        await this.#ProductdivisionDetailUpdate()
        await this.app.life.wait(pause)
      }
    } catch (failure) {
      this.#isRunning = false
      this.app.alert(failureText(failure))
    }
  }

  async #ProductdivisionDetailUpdate(): Promise<void> {
    const slot = slots.find((one) => this.#lineIn(one))
    // The loop also runs behind the sign-in page.
    if (!slot || !this.app.root.globals?.currentUser) return
    const { productdevisiondetailid, realquantity } = this.#lineIn(slot)!
    const reply = await this.app.use(DivideProductFreshFactory).ProductdivisionDetailUpdate({
      PRODUCTDEVISIONDETAILID: productdevisiondetailid,
      REALDIVQUANTITY: realquantity,
      username: this.app.root.UserName,
    })
    if (reply && !reply.IsError) this.app.$localstorage.remove(slot)
  }

  #lineIn(slot: string): DivisionLine | null {
    return this.app.$localstorage.getObject<DivisionLine>(slot)
  }
}
