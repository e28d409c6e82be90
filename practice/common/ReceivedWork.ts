import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import type { Procedure } from '@/module/whs/data/pushMessages'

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

/** Values of a procedure's parameters by name; the data beside the procedure under the names that it has there. */
export type Values = Record<string, string | number | null>

/** How steps of a message are booked, by procedure. A booking throws what a server would refuse. */
export type Bookings<Result = void> = Partial<Record<Procedure, (values: Values, message: SentMessage) => Result>>

/** For a procedure that is only kept with what was received. */
export function noted(): void {}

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
  /** Each that knows a procedure books its steps. */
  readonly bookings: Bookings[] = []
  /** One that gives true has booked the step, in place of all `bookings`. */
  readonly exceptions: Bookings<boolean>[] = []
  readonly #known = new Set<string>()

  constructor(private readonly allOrNothing: (step: () => void) => void) {}

  /** Gives the status: 1 taken in, 3 known before. Throws why the message is refused. */
  book(message: SentMessage, refuse = false): 1 | 3 {
    const { ID } = message.messagePush
    if (this.#known.has(ID)) return 3
    if (this.isBehind && !refuse) this.waiting.push(message)
    else this.#execute(message, refuse)
    this.#known.add(ID)
    return 1
  }

  /** The steps of one procedure that were booked, the first one first. */
  booked(procedure: Procedure): { values: Values; message: SentMessage }[] {
    return this.messages
      .filter(({ refusal }) => refusal === undefined)
      .flatMap(({ message }) =>
        stepsOf(message)
          .filter((step) => step.procedure === procedure)
          .map(({ values }) => ({ values, message })),
      )
  }

  waitingOf(userName: string): SentMessage[] {
    return this.waiting.filter(({ messagePush }) => messagePush.CREATEBY === userName)
  }

  /** Executes what waits. The phones don't hear of a refusal any more. */
  catchUp(messages = this.waiting): void {
    this.waiting = this.waiting.filter((message) => !messages.includes(message))
    for (const message of messages) {
      try {
        this.#execute(message, false)
      } catch {
        // Kept with its reason.
      }
    }
  }

  /** All steps of a message or none. */
  #execute(message: SentMessage, refuse: boolean): void {
    try {
      if (refuse) throw new Error('Máy chủ từ chối')
      this.allOrNothing(() => {
        for (const { procedure, values } of stepsOf(message)) {
          if (this.exceptions.some((exception) => exception[procedure]?.(values, message))) continue
          const books = this.bookings.flatMap((bookings) => bookings[procedure] ?? [])
          if (books.length === 0) throw new Error(`Không có thủ tục ${procedure}`)
          for (const book of books) book(values, message)
        }
      })
    } catch (error) {
      this.messages.push({ message, refusal: error instanceof Error ? error.message : String(error) })
      throw error
    }
    this.messages.push({ message })
  }
}

export function stepsOf({ messagePushDetails }: SentMessage): { procedure: Procedure; values: Values }[] {
  return messagePushDetails.map(({ STORENAME, PARAM, ADDITIONALPARAM }) => ({
    procedure: STORENAME as Procedure,
    values: { ...valuesOf(ADDITIONALPARAM), ...valuesOf(PARAM) },
  }))
}

export function valuesOf(list: string | null | undefined): Values {
  const parameters = JSON.parse(list || '[]') as { name: string; value: string | number | null }[]
  return Object.fromEntries(parameters.map(({ name, value }) => [name, value]))
}
