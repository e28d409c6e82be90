import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { PhoneQueue, type PhoneQueueRules } from './PhoneQueue'
import { ServerQueue, type Refusal, type ServerQueueRules } from './ServerQueue'
import { syncDone, type Unreadable } from './syncTexts'

export type GateRules = PhoneQueueRules & ServerQueueRules

/** In what a step differs from the others of its screen. */
export interface Manner {
  /** Sends what waits on the phone by itself, and asks the worker only when something stays: for a step amid other work. */
  sendsFirst?: boolean
  /** Comes again after "ĐỒNG BỘ NGAY" also where the worker repeats other steps: it followed a walk, and can't be repeated. */
  goesOn?: boolean
  /** What the worker reads when the server can't tell, in place of a wait. */
  refusal?: Refusal
  unreadable?: Unreadable
}

/**
 * Stands before every step that reads what is left to do. It is open when no work waits on the phone and the server has
 * executed all that was sent from it; else the step would be offered goods that are done. Shut, it shows why and holds the
 * step, but nothing else: what is on the phone already can be worked on. One gate for each screen, and no page places
 * anything for it.
 */
export class Gate extends Part {
  readonly phone: PhoneQueue
  readonly server: ServerQueue
  /** The latest step that found it shut. */
  #held: (() => unknown) | undefined
  /** It comes again when the phone's work is sent. */
  #goesOn = false
  readonly #rules: GateRules

  constructor(app: App, rules: GateRules) {
    super(app)
    this.#rules = rules
    const dropped = () => (this.#held = undefined)
    this.phone = new PhoneQueue(app, rules, { pushed: () => this.#goesOn && this.#takeUp(), dropped })
    this.server = new ServerQueue(app, rules, { executed: () => this.#takeUp(), dropped })
  }

  /**
   * What the server's operations ask for; undefined when the gate is shut. `again` is run after the wait: the whole step
   * with all its data, which comes to the gate once more. Null: the worker is told, and repeats it.
   */
  async open(again: (() => unknown) | null, manner: Manner = {}): Promise<UpToDate | undefined> {
    const { sendsFirst = false, goesOn, refusal, unreadable } = manner
    if ((await this.phone.isEmpty(sendsFirst, unreadable)) && (await this.server.isEmpty(refusal)))
      return {} as UpToDate
    this.#hold(again, goesOn)
    return undefined
  }

  /** The same for a step that goes on without what it would read: nobody has to wait for it. */
  async openAtOnce(): Promise<UpToDate | undefined> {
    const isOpen = this.app.root.IsOnline && (await this.phone.isSent()) && (await this.server.left()) === 0
    return isOpen ? ({} as UpToDate) : undefined
  }

  /** For a step that reads nothing from the server, but must not leave unsent work behind. The worker repeats it. */
  async queueEmpty(): Promise<boolean> {
    const isEmpty = await this.phone.isEmpty(false)
    if (!isEmpty) this.#hold(null)
    return isEmpty
  }

  /** The server refused a step with "NONEXEC": the gate is shut after all. `again`: as for `open`. */
  notExecuted(again: (() => unknown) | null): void {
    this.#hold(again)
    this.server.waitAMoment()
  }

  #hold(again: (() => unknown) | null, goesOn = false): void {
    const { pending } = this.#rules
    this.#goesOn = goesOn || (typeof pending === 'object' && pending.push.next === 'step')
    this.#held = again ?? (() => this.#tellDone())
  }

  #takeUp(): void {
    const step = this.#held
    this.#held = undefined
    step?.()
  }

  /** Other work may have come meanwhile. */
  async #tellDone(): Promise<void> {
    if (await this.open(null)) this.app.alert(syncDone, 'success')
  }
}
