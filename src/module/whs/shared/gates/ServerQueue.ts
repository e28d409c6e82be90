import { failureText, hasTimedOut } from '@/app/failures'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { readNumber } from '@/lib/readJson'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'

/** Counts above 0 after which the worker gets the button back. */
const countsAtMost = 30
/** A network that has swallowed a count may be back before the request fails, so a second one goes out. */
const askAgainAfter = 10_000
/** So often in a row a refused count for a former user passes for work. They may have left the company. */
const refusalsAtMost = 30

export interface ServerCount {
  IsError?: boolean
  Message?: string
  /** How many of the user's messages the server has received but not executed. */
  Result?: number
}

/** Without a number the server can't tell; what it said then. */
type Left = number | { answer?: ServerCount }

/** How often in a row the server has refused to count for a former user alone, since the app started. */
class Refusals {
  readonly byUser = new Map<string, number>()
}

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
  /** The last one has run out of its time: the server may need longer. */
  #isSlow = false
  /** One beside them that gets all the time there is. */
  readonly #patientCount = joined(() => this.#count('countPatiently'))
  /** What the last try has given up. It may be there before the next one. */
  #missed: Promise<Left> | undefined

  /** Another wait begins. */
  forget(isBehind = false): void {
    this.isBehind = isBehind
    this.CountNonExc = this.#countTimesync = 0
    this.Clicked = false
    this.trouble = ''
    this.#missed = undefined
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
    const ends: Promise<Left | undefined>[] = this.#missed ? [this.#missed] : []
    if (this.#open.size < 2) {
      const counted = this.#count('GetCountSyncMessageNonExecByUser')
      this.#open.add(counted)
      void counted
        .then(() => false, hasTimedOut)
        .then((isSlow) => {
          this.#open.delete(counted)
          this.#isSlow = isSlow
        })
      ends.push(counted.catch(() => undefined))
    }
    const open = this.#isSlow ? [...this.#open, this.#patientCount()] : this.#open
    const answer = Promise.any(open).catch(() => new Promise<never>(() => {}))
    let giveUp = () => {}
    const silence = new Promise<undefined>(
      (resolve) => (giveUp = this.app.life.after(askAgainAfter, () => resolve(undefined))),
    )
    const left = await Promise.race([...ends, answer, silence]).finally(giveUp)
    this.#missed = left === undefined ? answer : undefined
    return left ?? {}
  }

  /** Rejects without an answer. */
  #count(operation: 'GetCountSyncMessageNonExecByUser' | 'countPatiently'): Promise<Left> {
    const factory = this.app.use(PickingProductFactory)
    const current = this.app.root.UserName
    const { byUser } = this.app.use(Refusals)
    const countOf = async (strUsername: string) => {
      const answer: ServerCount = await factory[operation]({ strUsername })
      if (answer?.IsError && strUsername !== current) {
        const refusals = (byUser.get(strUsername) ?? 0) + 1
        byUser.set(strUsername, refusals)
        return refusals > refusalsAtMost ? 0 : 1
      }
      const left = answer?.IsError ? undefined : readNumber(answer?.Result)
      if (left === undefined) {
        byUser.clear()
        throw { answer }
      }
      byUser.delete(strUsername)
      return Math.max(0, left)
    }
    return this.app
      .use(SentUsers)
      .unexecuted(current, countOf)
      .catch((failure: { answer?: ServerCount }) => {
        if (failure?.answer) return { answer: failure.answer }
        throw failure
      })
  }
}
