import type { App } from '@/app/App'
import { inFramedListOrAll } from '@/lib/framedList'
import { joined } from '@/lib/joined'
import { OfflineBusinessApi, type ListedAnswer } from '../OfflineBusinessApi'
import { OfflineAppService } from './OfflineAppService'

/** Lets the page breathe after a list of messages was settled. */
const pauseAfterList = 200

/**
 * Carries queued messages to the server, oldest first, and settles each by the answer: accepted ones leave the queue,
 * refused ones are counted, and what nobody answered for stays as it is. One send at a time in the whole app, whichever
 * page asked for it.
 */
export class QueuePush {
  constructor(readonly app: App) {}

  readonly run = joined(() => (this.#byList() ? this.#pushList() : this.#pushOldest()))

  /** Some users of some stores send ten messages at a time. */
  #byList(): boolean {
    const { globals, UserPushMessageByList, StorePushMessageByList } = this.app.root
    return (
      inFramedListOrAll(UserPushMessageByList, globals?.currentUser?.UserName) &&
      inFramedListOrAll(StorePushMessageByList, globals?.STOREINFO?.storeIDField)
    )
  }

  async #pushOldest(): Promise<void> {
    const queue = this.app.use(OfflineAppService)
    const message = await queue.GetPushData()
    if (!message) return
    const { ID } = message.master
    let result: number
    try {
      result = (
        await this.app
          .use(OfflineBusinessApi)
          .PushDataAPI({ messagePush: message.master, messagePushDetails: message.details })
      ).result
    } catch (reason) {
      // Without any word from the server the message may have arrived or not: it goes again, and its ID keeps it single.
      if (reason !== 'ajax error') await queue.UpdatePushData(ID)
      return
    }
    if (result === 0) await queue.DeletePushData(ID)
    else if (result === 2) await queue.UpdatePushData(ID)
  }

  async #pushList(): Promise<void> {
    const messages = await this.app.use(OfflineAppService).GetListPushData()
    if (!messages || messages.ListPushDataModel.length === 0) return
    const reply = await this.app.use(OfflineBusinessApi).PushDataByListMessage(messages)
    const sent = new Set(messages.ListPushDataModel.map(({ messagePush }) => messagePush.ID))
    const answers = (reply?.ListPushDataModel ?? []).filter((answer) => sent.has(answer?.messagePush?.ID))
    await this.UpdateListPushData(answers.filter(({ IsError }) => IsError === true))
    await this.DeleteListPushData(answers.filter(({ strData }) => typeof strData === 'string' && strData !== ''))
  }

  /** Counts a refusal of each. */
  UpdateListPushData(refused: ListedAnswer[]): Promise<void> {
    return this.#settle(refused, (ID) => this.app.use(OfflineAppService).UpdatePushData(ID))
  }

  /** Takes each out of the queue. */
  DeleteListPushData(accepted: ListedAnswer[]): Promise<void> {
    return this.#settle(accepted, (ID) => this.app.use(OfflineAppService).DeletePushData(ID))
  }

  /** One after the other; a message that can't be settled keeps its place and is sent again. */
  async #settle(answers: ListedAnswer[], one: (ID: string) => Promise<void>): Promise<void> {
    for (const { messagePush } of answers) await one(messagePush.ID).catch(() => {})
    await new Promise((resolve) => setTimeout(resolve, pauseAfterList))
  }
}
