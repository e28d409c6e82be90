import type { App } from '@/app/App'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import type { OutputReply } from '@/module/whs/data/picking/operations/output'
import type { OutputLine } from '@/module/whs/data/picking/records'
import type { WordedMove } from './StandbyMove'

type AskedLine = Pick<OutputLine, 'DevisionCode' | 'ProductID' | 'OutputedQuantity'>

export interface AskedVoucher {
  /** As they were listed before. */
  lines: AskedLine[]
  /** What the phone queues once the voucher is made. Absent: the server sees to the goods. */
  move?: WordedMove
}

const storedVouchers = 'askedVouchers'

/**
 * Vouchers that were asked for, until their goods are on their way. One that is still here when more is to leave got no
 * answer: the server may have made it, and then makes no other for its goods. So they outlast the page and the app.
 */
export class AskedVouchers {
  constructor(readonly app: App) {}

  /** The one that was asked for any of these lines. */
  of(lines: AskedLine[]): AskedVoucher | undefined {
    return this.#asked.find(({ lines: asked }) => asked.some(isAmong(lines)))
  }

  /** One of which a fresh list of these orders' goods shows that it was made: all of its goods have left since. */
  madeOf(orders: string[], { ListOutputProduct = [], ListWarning = [] }: OutputReply): AskedVoucher | undefined {
    const listed = [...ListOutputProduct, ...ListWarning]
    const codes = orders.map((code) => code.trim())
    const hasLeft = (line: AskedLine) =>
      codes.includes(line.DevisionCode.trim()) &&
      listed.filter(isAmong([line])).every(({ OutputedQuantity }) => OutputedQuantity > line.OutputedQuantity)
    return this.#asked.find(({ lines }) => lines.every(hasLeft))
  }

  keep({ lines, move }: AskedVoucher): void {
    const asked = lines.map(({ DevisionCode, ProductID, OutputedQuantity }) => ({
      DevisionCode,
      ProductID,
      OutputedQuantity,
    }))
    this.#store([...this.#asked, { lines: asked, move }])
  }

  forget(lines: AskedLine[]): void {
    this.#store(this.#asked.filter(({ lines: asked }) => !asked.some(isAmong(lines))))
  }

  /** It was made. Its move is queued; while that can't be stored the voucher stays known, and the move is due later. */
  async settle({ lines, move }: AskedVoucher): Promise<true> {
    if (move) await this.app.use(OfflineAppService).PushMessageMulti(move.messages)
    this.forget(lines)
    return true
  }

  get #asked(): AskedVoucher[] {
    return this.app.$localstorage.getObject(storedVouchers) ?? []
  }

  #store(asked: AskedVoucher[]): void {
    this.app.$localstorage.setObject(storedVouchers, asked)
  }
}

/** Tells the goods of these lines: an order and a product. */
function isAmong(lines: AskedLine[]): (line: AskedLine) => boolean {
  const nameOf = ({ DevisionCode, ProductID }: AskedLine) => `${DevisionCode.trim()} ${ProductID.trim()}`
  const names = new Set(lines.map(nameOf))
  return (line) => names.has(nameOf(line))
}
