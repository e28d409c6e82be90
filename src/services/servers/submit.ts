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
  /** The answers that mean done, or how they are told; "succeed" when absent. */
  done?: unknown[] | ((answer: unknown) => boolean)
  /** Told for every other answer, in place of the server's text. */
  failure?: string
  /** Names what must not be booked twice by mistake: after an attempt without an answer the next one asks first. */
  once?: string
  /** What the worker reads of this attempt then, where one name stands for several writes. */
  about?: string
  /**
   * Reads again what the page shows, after every answer and after none, and tells whether the server has it. As long as
   * that is open, the next attempt begins with it.
   */
  isDone?: IsDone
}

/**
 * True when the server has booked it. Otherwise the worker said no, or is told why not. Without an answer nothing is called
 * failed.
 */
export async function submit(
  app: App,
  { send, question, cover, done = ['succeed'], failure, once, about, isDone }: Write,
): Promise<boolean> {
  const covered = <T>(work: () => Promise<T>) => (cover ? app.busy(work, cover) : work())
  const look = isDone && (() => covered(isDone))
  const attempt = once ? await new UnansweredWrites(app).once(once, look, question, about) : undefined
  if (attempt === 'done') return true
  if (once ? !attempt : question && !(await app.confirm(question))) return false
  attempt?.leaves()
  const answer = await covered(send)
  const isAnswered = answer !== failed && answer !== null
  const isBooked = isAnswered && (typeof done === 'function' ? done(answer) : done.includes(answer))
  if (isAnswered && !isBooked) {
    attempt?.ends(false)
    app.alert(failure ?? String(answer))
    await look?.()
    return false
  }
  const isFound = look ? await look() : isBooked
  // The page still shows what was before.
  if (isFound === undefined) return false
  if (isBooked || isFound) attempt?.ends(true)
  else app.alert(networkText)
  return isBooked || isFound
}
