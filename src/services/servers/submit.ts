import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { failed } from './failed'

/** A write whose answer is either a word for "done" or a text for the worker. */
export interface Write {
  send: () => Promise<unknown>
  /** Asked first; without "Đồng ý" nothing is sent. */
  question?: string
  /** The page is covered with this text until the answer comes; absent: the page shows its own wait. */
  cover?: string
  /** The answers that mean done; "succeed" when absent. */
  done?: unknown[]
  /** Told for every other answer, in place of the server's text. */
  failure?: string
}

/** True when the server has booked it. Otherwise the worker said no, or is told why not. */
export async function submit(
  app: App,
  { send, question, cover, done = ['succeed'], failure }: Write,
): Promise<boolean> {
  if (question && !(await app.confirm(question))) return false
  const answer = await (cover ? app.busy(send, cover) : send())
  if (done.includes(answer)) return true
  app.alert(failure ?? (answer === failed ? networkText : String(answer ?? networkText)))
  return false
}
