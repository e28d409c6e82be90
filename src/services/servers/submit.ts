import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { failed } from './failed'
import { UnansweredWrites } from './UnansweredWrites'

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
}

const mayBeBooked = 'Lần gửi trước chưa có trả lời, máy chủ có thể đã ghi nhận. Vui lòng kiểm tra trước.'

/** True when the server has booked it. Otherwise the worker said no, or is told why not. */
export async function submit(
  app: App,
  { send, question, cover, done = ['succeed'], failure, unanswered = networkText, once }: Write,
): Promise<boolean> {
  const writes = app.use(UnansweredWrites)
  const asked = once && writes.has(once) ? `${mayBeBooked} ${question ?? 'Bạn vẫn muốn gửi lại?'}` : question
  if (asked && !(await app.confirm(asked))) return false
  // Before it leaves: the page or the app may be closed before the answer comes.
  if (once) writes.set(once, true)
  const answer = await (cover ? app.busy(send, cover) : send())
  if (once && answer !== failed && answer !== null) writes.remove(once)
  if (done.includes(answer)) return true
  app.alert(failure ?? (answer === failed ? unanswered : String(answer ?? networkText)))
  return false
}
