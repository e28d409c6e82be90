import { vi } from 'vitest'
import { Mailboxes } from '@practice/mail/Mailboxes'
import { workingApp } from '@tests/support/workingApp'

/** A signed-in app for the tests of the mail controllers. What stands in `replies` answers that operation. */
export async function mailApp(user?: string) {
  const replies: Record<string, (fields: Record<string, unknown>) => unknown> = {}
  const nameOf = (url: string) => url.split('/').at(-1)!
  const made = await workingApp({ user, instead: (url, { body }) => replies[nameOf(url)]?.(body as never) })
  vi.spyOn(console, 'log').mockImplementation(() => {})
  /** The fields of every request for that operation. */
  const asked = (operation: string) =>
    made.requests.filter(({ url }) => nameOf(url) === operation).map(({ body }) => body as Record<string, unknown>)
  return { ...made, replies, asked, boxes: made.world.use(Mailboxes) }
}

export const serverDown = () => new Response('down', { status: 500 })
