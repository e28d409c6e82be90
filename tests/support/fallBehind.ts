import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import type { World } from '@practice/World'

/** The server has a message of user 1001 that it hasn't executed, and executes none until it is told to catch up. */
export function fallBehind({ received }: World): void {
  received.isBehind = true
  const message = { messagePush: { ID: crypto.randomUUID(), CREATEBY: '1001' }, messagePushDetails: [] }
  received.book(message as unknown as SentMessage)
}
