import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { readNumber } from '@/lib/readJson'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'

/** Counts above 0 after which the worker gets the button back. */
const countsAtMost = 30
/** A network that has swallowed a count may be back before the request fails, so a second one goes out. */
const askAgainAfter = 10_000

export interface ServerCount {
  IsError?: boolean
  Message?: string
  /** How many of the user's messages the server has received but not executed. */
  Result?: number
}

/** Without a number the server can't tell; what it said then. */
type Left = number | { answer?: ServerCount }

/** Work of this phone that the server has got but not executed, whoever was signed in when it was sent. `Gate` asks it. */
export class ServerQueue extends Part {
  /** As the server said last. */
  CountNonExc = 0
  /** It refused a step because there is some, without saying how much. */
  isBehind = false
  /** The server was asked to execute; a sign of waiting stands in place of the button. */
  Clicked = false
  /** Why there is no count. */
  trouble = ''
  #countTimesync = 0
  /** Counts that aren't answered yet. */
  readonly #open = new Set<Promise<Left>>()

  /** Another wait begins. */
  forget(isBehind = false): void {
    this.isBehind = isBehind
    this.CountNonExc = this.#countTimesync = 0
    this.Clicked = false
    this.trouble = ''
  }

  /** How much there is. */
  async left(): Promise<Left> {
    const left = this.app.root.IsOnline ? await this.#answer() : {}
    if (typeof left !== 'number') {
      this.trouble = failureText(left.answer) || 'Chưa liên lạc được với máy chủ. Ứng dụng sẽ tự kiểm tra lại…'
      return left
    }
    this.trouble = ''
    this.CountNonExc = left
    if (left > 0 && ++this.#countTimesync < countsAtMost) return left
    this.#countTimesync = 0
    this.Clicked = false
    return left
  }

  /** The button "THỰC HIỆN ĐỒNG BỘ NGAY". */
  async SyncMessageNonExecByUser(): Promise<void> {
    this.Clicked = true
    const factory = this.app.use(PickingProductFactory)
    const users = this.app.use(SentUsers).with(this.app.root.UserName)
    const asked = users.map((strUsername) => factory.SyncMessageNonExecByUser({ strUsername }))
    await Promise.all(asked).catch(() => (this.Clicked = false))
  }

  /** To a new count, or to an earlier one that a slow server answers only now. */
  async #answer(): Promise<Left> {
    const answers: Promise<Left>[] = [Promise.any(this.#open).catch(() => new Promise<never>(() => {}))]
    if (this.#open.size < 2) {
      const counted = this.#count()
      this.#open.add(counted)
      answers.push(counted.catch(() => ({})).finally(() => this.#open.delete(counted)))
    }
    let giveUp = () => {}
    answers.push(new Promise((resolve) => (giveUp = this.app.life.after(askAgainAfter, () => resolve({})))))
    return Promise.race(answers).finally(giveUp)
  }

  /** Rejects without an answer. */
  #count(): Promise<Left> {
    const factory = this.app.use(PickingProductFactory)
    const countOf = async (strUsername: string) => {
      const answer: ServerCount = await factory.GetCountSyncMessageNonExecByUser({ strUsername })
      const left = answer?.IsError ? undefined : readNumber(answer?.Result)
      if (left === undefined) throw { answer }
      return Math.max(0, left)
    }
    return this.app
      .use(SentUsers)
      .unexecuted(this.app.root.UserName, countOf)
      .catch((failure: { answer?: ServerCount }) => {
        if (failure?.answer) return { answer: failure.answer }
        throw new Error('no count')
      })
  }
}
