import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { procedures, type Values } from './procedures'
import type { World } from './World'

/**
 * refuse: the first message of the push. loseRequest: it never arrives. loseAnswer: it is booked, but the phone hears
 * nothing. slow: it is handled when the phone waits no more.
 */
export type Fault = 'refuse' | 'loseRequest' | 'loseAnswer' | 'slow'

export interface Received {
  message: SentMessage
  /** Why it was refused; absent when it was booked. */
  refusal?: string
}

/** What the phones have sent, and the book-keeping that books each message once. */
export class ReceivedWork {
  /** In the order in which it was executed; a message that had been taken in before is not in it again. */
  readonly messages: Received[] = []
  /** What goes wrong with the next pushes, one each. */
  readonly faults: Fault[] = []
  /** Taken in, but not executed yet. */
  waiting: SentMessage[] = []
  /** Messages are only taken in; they are executed when somebody asks for it. */
  isBehind = false
  readonly #known = new Set<string>()

  /** Gives the status: 1 taken in, 3 known before. Throws why the message is refused. */
  book(message: SentMessage, world: World, refuse = false): 1 | 3 {
    const { ID } = message.messagePush
    if (this.#known.has(ID)) return 3
    if (this.isBehind && !refuse) this.waiting.push(message)
    else this.#execute(message, world, refuse)
    this.#known.add(ID)
    return 1
  }

  waitingOf(userName: string): SentMessage[] {
    return this.waiting.filter(({ messagePush }) => messagePush.CREATEBY === userName)
  }

  /** Executes what waits. The phones don't hear of a refusal any more. */
  catchUp(world: World, messages = this.waiting): void {
    this.waiting = this.waiting.filter((message) => !messages.includes(message))
    for (const message of messages) {
      try {
        this.#execute(message, world, false)
      } catch {
        // Kept with its reason.
      }
    }
  }

  /** All steps of a message or none. */
  #execute(message: SentMessage, world: World, refuse: boolean): void {
    try {
      if (refuse) throw new Error('Máy chủ từ chối')
      world.change(() => {
        for (const { STORENAME, PARAM, ADDITIONALPARAM } of message.messagePushDetails) {
          const procedure = procedures[STORENAME as keyof typeof procedures]
          if (!procedure) throw new Error(`Không có thủ tục ${STORENAME}`)
          procedure({ ...valuesOf(ADDITIONALPARAM), ...valuesOf(PARAM) }, world)
        }
      })
    } catch (error) {
      this.messages.push({ message, refusal: error instanceof Error ? error.message : String(error) })
      throw error
    }
    this.messages.push({ message })
  }
}

function valuesOf(list: string | null | undefined): Values {
  const parameters = JSON.parse(list || '[]') as { name: string; value: string | number | null }[]
  return Object.fromEntries(parameters.map(({ name, value }) => [name, value]))
}
