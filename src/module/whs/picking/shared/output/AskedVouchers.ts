import type { App } from '@/app/App'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import type { OutputReply, WarningLine } from '@/module/whs/data/picking/operations/output'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { isPackageOf } from './isPackageOf'
import type { WordedMove } from './StandbyMove'

type AskedLine = Pick<OutputLine, 'DevisionCode' | 'ProductID' | 'OutputedQuantity'>
type ListedLine = Pick<WarningLine, 'DevisionCode' | 'ProductID'>

interface AskedVoucher {
  /** As they were listed before. */
  lines: AskedLine[]
  /** What the phone queues once the voucher is made. Absent: the server sees to the goods. */
  move?: WordedMove
  /** Its order may end: what can still leave has been listed since then, or can't be listed now. */
  isLookedFor?: boolean
}

const storedVouchers = 'askedVouchers'

/**
 * Vouchers that were asked for, until their goods are on their way. One that is still here when more is to leave got no
 * answer: the server may have made it, and then makes no other for its goods. So they outlast the page and the app.
 */
export class AskedVouchers {
  constructor(readonly app: App) {}

  /** Goods of this order may be on a voucher, and nobody has looked since. */
  isUnknown(order: string): boolean {
    return this.#asked.some((voucher) => !voucher.isLookedFor && isOf(voucher, [order]))
  }

  lookedFor(orders: string[]): void {
    this.#store(this.#asked.map((voucher) => (isOf(voucher, orders) ? { ...voucher, isLookedFor: true } : voucher)))
  }

  /** Gives what takes the request back: a refusal is for it alone, and not for those before it. */
  keep({ lines, move }: AskedVoucher): () => void {
    const before = this.#asked
    const isAsked = isAmong(lines)
    const others = before.filter((other) => other.lines.length !== lines.length || !other.lines.every(isAsked))
    const asked = lines.map(({ DevisionCode, ProductID, OutputedQuantity }) => ({
      DevisionCode,
      ProductID,
      OutputedQuantity,
    }))
    this.#store([...others, { lines: asked, move }])
    return () => this.#store(before)
  }

  /** These lines are on a voucher. No other that was asked for any of them can be made. */
  forget(lines: AskedLine[]): void {
    this.#store(this.#asked.filter(({ lines: asked }) => !asked.some(isAmong(lines))))
  }

  /**
   * True when a fresh list of these orders' goods shows that vouchers were made: all of their goods have left since.
   * The moves are queued; while that can't be stored the vouchers stay known, and the moves are due later.
   */
  async settle(orders: string[], { ListOutputProduct, ListWarning }: OutputReply): Promise<boolean> {
    const listed = [...(ListOutputProduct ?? []), ...(ListWarning ?? [])]
    const codes = orders.map((code) => code.trim())
    const hasLeft = (line: AskedLine) =>
      codes.includes(line.DevisionCode.trim()) &&
      listed.filter(isAmong([line])).every(({ OutputedQuantity }) => OutputedQuantity > line.OutputedQuantity)
    const made = this.#asked.filter(({ lines }) => lines.every(hasLeft))
    const messages = movesOf(made)
    if (messages.length > 0) await this.app.use(OfflineAppService).PushMessageMulti(messages)
    this.forget(made.flatMap(({ lines }) => lines))
    this.lookedFor(orders)
    return made.length > 0
  }

  get #asked(): AskedVoucher[] {
    return this.app.$localstorage.getObject(storedVouchers) ?? []
  }

  #store(asked: AskedVoucher[]): void {
    this.app.$localstorage.setObject(storedVouchers, asked)
  }
}

function isOf({ lines }: AskedVoucher, orders: string[]): boolean {
  const codes = orders.map((code) => code.trim())
  return lines.some(({ DevisionCode }) => codes.includes(DevisionCode.trim()))
}

/** Tells the goods of these lines: an order and a product. Warnings may name none. */
function isAmong(lines: AskedLine[]): (line: ListedLine) => boolean {
  const nameOf = ({ DevisionCode, ProductID }: ListedLine) => `${DevisionCode.trim()} ${ProductID?.trim()}`
  const names = new Set(lines.map(nameOf))
  return (line) => names.has(nameOf(line))
}

/** Of several that were asked for the same goods only one was made: those go once, the way that was asked for last. */
function movesOf(vouchers: AskedVoucher[]): WorkMessage[] {
  return vouchers.flatMap(({ lines, move }, index) => {
    const isAskedLater = isAmong(vouchers.slice(index + 1).flatMap((later) => later.lines))
    const own = lines.filter((line) => !isAskedLater(line))
    return move && own.length > 0 ? messagesOf(move, own) : []
  })
}

/** Each row has its message, and behind those comes what ends every move. */
function messagesOf({ rows, messages }: WordedMove, lines: AskedLine[]): WorkMessage[] {
  const isTheirs = isPackageOf(lines)
  return messages.filter((_, index) => !rows[index] || isTheirs(rows[index]))
}
