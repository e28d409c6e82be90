import { networkText } from '@/app/failures'
import { InternetChecker } from '../phone/nativePlugins'
import { NamedRecords } from './NamedRecords'

/**
 * Looks whether an attempt without an answer was booked after all. Undefined when that can't be read: the worker then knows
 * why.
 */
export type IsDone = () => Promise<boolean | undefined>

/**
 * Writes that left the phone and got no answer, so that the server may have booked them: what each attempt was about.
 * Made with the sender's own app, not by `use`: once its page is left, nothing is asked any more.
 */
export class UnansweredWrites extends NamedRecords<string[]> {
  protected readonly storageKey = 'unanswered_writes'
  /** However late it is: what was sent may have been booked. */
  protected override readonly keptFor = Infinity

  /**
   * What a write asks for that does harm when it runs twice. After an attempt without an answer the worker is asked first,
   * unless `isDone` finds its work. `question` is asked each time before something is sent. `about` tells this attempt
   * from others of the same name. Undefined: nothing is to be sent, and the worker knows why.
   */
  async once(name: string, isDone?: IsDone, question?: string, about = ''): Promise<Once | 'done' | undefined> {
    if (!(await this.#findsNetwork())) return void this.app.alert(networkText)
    const attempts = this.get(name)
    const found = attempts && isDone ? await isDone() : false
    if (found === undefined) return undefined
    if (found) {
      this.remove(name)
      return 'done'
    }
    const asked = attempts ? `${mayBeBooked(attempts)} ${question ?? 'Bạn vẫn muốn tiếp tục?'}` : question
    return !asked || (await this.app.confirm(asked)) ? new Attempt(this, name, about) : undefined
  }

  /** Phones tell late of a new network. */
  async #findsNetwork(): Promise<boolean> {
    const { app } = this
    if (app.device.network.type() !== 'none') return true
    const look = () => app.use(InternetChecker).CheckInternet().catch(console.warn)
    return (await app.busy(look, 'Đang kiểm tra kết nối mạng…')) === 'OK'
  }
}

function mayBeBooked(attempts: string[]): string {
  const told = [...new Set(attempts)].filter(Boolean).join('; ')
  return `Lần gửi trước${told && ` (${told})`} chưa có trả lời, máy chủ có thể đã ghi nhận. Vui lòng kiểm tra trước.`
}

/** One attempt of a write. Whoever sends it says so here, so that no caller has to remember. */
class Attempt {
  readonly #writes: UnansweredWrites
  readonly #name: string
  readonly #about: string

  constructor(writes: UnansweredWrites, name: string, about: string) {
    this.#writes = writes
    this.#name = name
    this.#about = about
  }

  /** Before the request leaves: the page or the app may be closed before its answer comes. */
  leaves(): void {
    this.#writes.set(this.#name, [...this.#attempts, this.#about])
  }

  /** With an answer that could be read. A refusal speaks for itself alone: an earlier attempt may have been booked. */
  ends(accepted: boolean): void {
    const own = this.#attempts.lastIndexOf(this.#about)
    const others = this.#attempts.filter((_, index) => index !== own)
    if (accepted || others.length === 0) this.#writes.remove(this.#name)
    else this.#writes.set(this.#name, others)
  }

  get #attempts(): string[] {
    return this.#writes.get(this.#name) ?? []
  }
}

/** Shows that a write won't run twice by mistake. Only `UnansweredWrites.once` gives it. */
export type Once = Attempt

export const isOnce = (proof: unknown): proof is Once => proof instanceof Attempt
