import { Part } from '@/app/Part'
import { SentUsers } from '@/module/offlineapp/queue/SentUsers'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'

/** Counts above 0 after which the worker gets the button back. */
const countsAtMost = 30
/** A network that has swallowed a count may be back long before the request fails. */
const answerWithin = 5_000

export interface ServerCount {
  IsError?: boolean
  /** How many of the user's messages the server has received but not executed. */
  Result?: number
}

/** Work of this phone that the server has got but not executed, whoever was signed in when it was sent. `Gate` asks it. */
export class ServerQueue extends Part {
  /** As the server said last. */
  CountNonExc = 0
  /** The server was asked to execute; a sign of waiting stands in place of the button. */
  Clicked = false
  /** The last count got no answer. */
  isUnreachable = false
  #countTimesync = 0
  /** Doubled with each missed answer, so that a slow server is heard in the end. */
  #patience = answerWithin

  /** How much there is. Without a number the server can't tell; what it said then. */
  async left(): Promise<number | { answer?: ServerCount }> {
    const left = this.app.root.IsOnline ? await this.#count() : {}
    this.isUnreachable = typeof left === 'object' && !left.answer
    if (typeof left !== 'number') return left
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
    await Promise.allSettled(users.map((strUsername) => factory.SyncMessageNonExecByUser({ strUsername })))
  }

  async #count(): Promise<number | { answer?: ServerCount }> {
    const factory = this.app.use(PickingProductFactory)
    const countOf = async (strUsername: string) => {
      const answer: ServerCount = await factory.GetCountSyncMessageNonExecByUser({ strUsername })
      if (!answer || answer.IsError || typeof answer.Result !== 'number') throw { answer }
      return Math.max(0, answer.Result)
    }
    const counted = this.app
      .use(SentUsers)
      .unexecuted(this.app.root.UserName, countOf)
      .catch((failure: { answer?: ServerCount }) => ({ answer: failure?.answer }))
    return new Promise((resolve) => {
      const giveUp = this.app.life.after(this.#patience, () => {
        this.#patience *= 2
        resolve({})
      })
      void counted.then((left) => {
        giveUp()
        this.#patience = answerWithin
        resolve(left)
      })
    })
  }
}
