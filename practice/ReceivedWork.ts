import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { procedures, type Values } from './procedures'
import type { Stock } from './warehouse'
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
  /** In the order in which it came; a message that had been booked before is not in it again. */
  readonly messages: Received[] = []
  /** What goes wrong with the next pushes, one each. */
  readonly faults: Fault[] = []
  readonly #booked = new Set<string>()

  /** All steps of a message or none. Gives the status: 1 booked, 3 booked before. Throws why it is refused. */
  book(message: SentMessage, world: World, refuse = false): 1 | 3 {
    const { ID } = message.messagePush
    if (this.#booked.has(ID)) return 3
    const stock = world.warehouse.stock.map((row) => ({ ...row }))
    try {
      if (refuse) throw new Error('Máy chủ từ chối')
      for (const { STORENAME, PARAM, ADDITIONALPARAM } of message.messagePushDetails) {
        const procedure = procedures[STORENAME as keyof typeof procedures]
        if (!procedure) throw new Error(`Không có thủ tục ${STORENAME}`)
        procedure({ ...valuesOf(ADDITIONALPARAM), ...valuesOf(PARAM) }, world)
      }
    } catch (error) {
      world.warehouse.stock = stock
      this.messages.push({ message, refusal: error instanceof Error ? error.message : String(error) })
      throw error
    }
    this.#booked.add(ID)
    this.messages.push({ message })
    publishChanges(world, stock)
    return 1
  }
}

function valuesOf(list: string | null | undefined): Values {
  const parameters = JSON.parse(list || '[]') as { name: string; value: string | number | null }[]
  return Object.fromEntries(parameters.map(({ name, value }) => [name, value]))
}

/** Tells the phones what lies where now. The statements say by how much, so none may run twice. */
function publishChanges(world: World, before: Stock[]): void {
  const PULLID = (world.published.at(-1)?.PULLID ?? 0) + 1
  for (const { location, product, quantity, expires, batch } of world.warehouse.stock) {
    const old = before.find((row) => row.location === location && row.product === product && row.batch === batch)
    if (old?.quantity === quantity) continue
    world.published.push({
      PULLDETAILID: (world.published.at(-1)?.PULLDETAILID ?? 0) + 1,
      PULLID,
      CREATEDDATE: new Date().toISOString(),
      SQLSTATEMENT: old
        ? `UPDATE WHS_LOCATION_INSTOCK SET QUANTITY = QUANTITY + ${quantity - old.quantity} WHERE LOCATIONID = ${location.id} AND PRODUCTID = '${product.id}' AND BATCHNO = '${batch}'`
        : `INSERT INTO WHS_LOCATION_INSTOCK VALUES (${location.id}, '${product.id}', ${quantity}, '${expires}', '${batch}')`,
    })
  }
}
