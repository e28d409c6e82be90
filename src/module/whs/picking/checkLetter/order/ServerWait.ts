import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { LetterOrder } from './LetterOrder'
import ServerWaitDialog from './ServerWaitDialog.vue'

/** A long work of the server on an order. The picker sees its seconds counted. */
export class ServerWait extends Part {
  /** Stands before the seconds; empty while nothing is waited for. */
  text = ''
  seconds = 0
  readonly #job: LetterOrder
  #cancelTick = () => {}
  #closeDialog = () => {}

  constructor(app: App, job: LetterOrder) {
    super(app)
    this.#job = job
  }

  /** A wait that has begun goes on counting. */
  begin(text: string): void {
    if (!this.text) this.#count(0)
    this.text = text
    this.#closeDialog = this.app.questions.show(ServerWaitDialog, { wait: this, order: this.#job.code.trim() })
  }

  end(): void {
    this.text = ''
    this.#cancelTick()
    this.#closeDialog()
  }

  #count(seconds: number): void {
    this.seconds = seconds
    this.#cancelTick = this.app.life.after(1_000, () => this.#count(seconds + 1))
  }
}
