import { DayRecords } from './DayRecords'

const mayBeBooked = 'Lần gửi trước chưa có trả lời, máy chủ có thể đã ghi nhận. Vui lòng kiểm tra trước.'

/**
 * Looks whether an attempt without an answer was booked after all. Undefined when that can't be read: the worker then knows
 * why.
 */
export type IsDone = () => Promise<boolean | undefined>

/** Writes that left the phone and got no answer, so that the server may have booked them: how often each was tried. */
export class UnansweredWrites extends DayRecords<number> {
  protected readonly storageKey = 'unanswered_writes'

  /**
   * What a write asks for that does harm when it runs twice. After an attempt without an answer the worker is asked first,
   * unless `isDone` finds its work. `question` is asked in any case. Undefined: nothing is to be sent.
   */
  once(name: string): Promise<Once | undefined>
  once(name: string, isDone?: IsDone, question?: string): Promise<Once | 'done' | undefined>
  async once(name: string, isDone?: IsDone, question?: string): Promise<Once | 'done' | undefined> {
    const isOpen = this.has(name)
    const found = isOpen && isDone ? await isDone() : false
    if (found === undefined) return undefined
    if (found) {
      this.remove(name)
      return 'done'
    }
    const asked = isOpen ? `${mayBeBooked} ${question ?? 'Bạn vẫn muốn gửi lại?'}` : question
    return !asked || (await this.app.confirm(asked)) ? new Attempt(this, name) : undefined
  }
}

/** One attempt of a write. Whoever sends it says so here, so that no caller has to remember. */
class Attempt {
  readonly #writes: UnansweredWrites
  readonly #name: string

  constructor(writes: UnansweredWrites, name: string) {
    this.#writes = writes
    this.#name = name
  }

  /** Before the request leaves: the page or the app may be closed before its answer comes. */
  leaves(): void {
    this.#writes.set(this.#name, this.#tries + 1)
  }

  /** An answer that could be read. A refusal speaks for itself alone: an earlier attempt may have been booked. */
  isAnswered(accepted: boolean): void {
    if (accepted || this.#tries <= 1) this.#writes.remove(this.#name)
    else this.#writes.set(this.#name, this.#tries - 1)
  }

  get #tries(): number {
    return Number(this.#writes.get(this.#name) ?? 0)
  }
}

/** Shows that a write won't run twice by mistake. Only `UnansweredWrites.once` gives it. */
export type Once = Attempt

export const isOnce = (proof: unknown): proof is Once => proof instanceof Attempt
