import type { App } from '@/app/App'
import { inFramedListOrAll } from '@/lib/framedList'
import { joined } from '@/lib/joined'
import { Turns } from '@/lib/Turns'
import { listed } from '@/services/servers/listIn'
import { OfflineBusinessApi, type ListedAnswer } from '../OfflineBusinessApi'
import { OfflineAppService, type StoredMessage } from './OfflineAppService'
import { SentUsers } from './SentUsers'

/** Lets the page breathe after a list of messages was settled. */
const pauseAfterList = 200

/**
 * Carries queued messages to the server, oldest first, and settles each by the answer: accepted ones leave the queue,
 * refused ones are counted, and what nobody answered for stays as it is. One send at a time in the whole app, whichever
 * page asked for it.
 */
export class QueuePush {
  readonly #sends = new Turns()

  constructor(readonly app: App) {}

  /** Sends what waits, now: one message, or a list. */
  readonly SyncPushData = joined(() => this.#sends.take(() => (this.#byList() ? this.#pushList() : this.#pushOldest())))

  /**
   * Sends these messages out of turn, and counts no refusal. Gives the IDs of those that the server still doesn't have. A
   * server that leaves one without an answer isn't asked about the others: each would take its time.
   */
  tryAgain(ids: string[]): Promise<string[]> {
    return this.#sends.take(async () => {
      const queue = this.app.use(OfflineAppService)
      const staying: string[] = []
      let answers = this.app.root.IsOnline
      for (const id of ids) {
        const message = await queue.GetPushData(id)
        if (!message) continue
        const outcome = answers ? await this.#send(message) : 'unanswered'
        answers = outcome !== 'unanswered'
        // The server has it, even if a full disk keeps it here: it goes again later, and its ID keeps it single.
        if (outcome === 'accepted') await queue.DeletePushData(id).catch(() => {})
        else staying.push(id)
      }
      return staying
    })
  }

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
    const outcome = await this.#send(message)
    if (outcome === 'accepted') await queue.DeletePushData(message.master.ID)
    if (outcome === 'refused') await queue.UpdatePushData(message.master.ID)
  }

  /** troubled, unanswered: the message may have arrived or not. It goes again, and its ID keeps it single. */
  async #send({ master, details }: StoredMessage): Promise<'accepted' | 'refused' | 'troubled' | 'unanswered'> {
    const message = { messagePush: master, messagePushDetails: details }
    try {
      const { result } = await this.app
        .use(SentUsers)
        .send([master.CREATEBY], () => this.app.use(OfflineBusinessApi).PushDataAPI(message))
      if (result === 0) return 'accepted'
      return result === 2 ? 'refused' : 'troubled'
    } catch (reason) {
      return reason === null ? 'refused' : 'unanswered'
    }
  }

  async #pushList(): Promise<void> {
    const messages = await this.app.use(OfflineAppService).GetListPushData()
    if (!messages || messages.ListPushDataModel.length === 0) return
    const users = messages.ListPushDataModel.map(({ messagePush }) => messagePush.CREATEBY)
    const reply = await this.app
      .use(SentUsers)
      .send(users, () => this.app.use(OfflineBusinessApi).PushDataByListMessage(messages))
    const sent = new Set(messages.ListPushDataModel.map(({ messagePush }) => messagePush.ID))
    const answers = (listed<ListedAnswer>(reply?.ListPushDataModel) ?? [])
      .filter((answer) => answer !== null)
      .filter(({ messagePush }) => sent.has(messagePush?.ID))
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
    await this.app.life.wait(pauseAfterList)
  }
}
