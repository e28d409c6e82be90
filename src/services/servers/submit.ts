import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { failed } from './failed'
import { UnansweredWrites, type IsDone } from './UnansweredWrites'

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
  /** Told when no answer came; absent: to check the network. */
  unanswered?: string
  /** Names what must not be booked twice by mistake: after an attempt without an answer the next one asks first. */
  once?: string
  /** Looks whether that attempt was booked after all; then nothing is sent. */
  isDone?: IsDone
}

/** True when the server has booked it. Otherwise the worker said no, or is told why not. */
export async function submit(
  app: App,
  { send, question, cover, done = ['succeed'], failure, unanswered = networkText, once, isDone }: Write,
): Promise<boolean> {
  const attempt = once ? await app.use(UnansweredWrites).once(once, isDone, question) : undefined
  if (attempt === 'done') return true
  if (once ? !attempt : question && !(await app.confirm(question))) return false
  attempt?.leaves()
  const answer = await (cover ? app.busy(send, cover) : send())
  const isBooked = done.includes(answer)
  if (answer !== failed && answer !== null) attempt?.isAnswered(isBooked)
  if (isBooked) return true
  app.alert(failure ?? (answer === failed ? unanswered : String(answer ?? networkText)))
  return false
}
