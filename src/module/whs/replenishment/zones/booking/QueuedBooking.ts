/*
 * Turns puts and pallet moves into messages and records them on the phone, so a booking succeeds
 * once its messages are recorded, without waiting for the server to carry them out. A put makes
 * one message for each share, a move a single one for the whole shelf. After either is recorded,
 * the pending adjustment reasons follow in a message of their own. If recording fails, the put
 * gives null and the move `stay`.
 */
import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { detail, message, moveType, processUpdate } from '@/module/whs/data/pushMessages'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { notQueued } from '@/module/whs/shared/withRestartAdvice'
import { actionOf, termsWithAny, type MoveTerms } from '../../shared/booking/replenishMessages'
import { unitMoves } from '../../shared/booking/unitMoves'
import { logged, notRecorded, WorkRecorder } from '../../shared/booking/WorkRecorder'
import { productOf } from '../../shared/rows/suggestions'
import { quantityOf, type Take } from '../../shared/take/takes'
import { ClearedGoods } from '../ClearedGoods'
import { shelfStock } from '../pallet/shelfStock'
import type { AdjustmentReasons } from '../reasons/AdjustmentReasons'
import type { ZoneRow } from '../ZoneRow'
import { movedRest, noStockList, type Booking, type MoveOutcome, type RestMove } from './Booking'

interface Parts {
  helpers: SupportUsers
  adjustment: AdjustmentReasons
  log: ServerLog
}

/** Books through the phone's queue. */
export class QueuedBooking extends Part implements Booking {
  /**
   * The pallet return therefore asks for no pallet scan and passes no code to the move.
   */
  readonly namesPallets = false
  /** What can't be stored isn't booked. */
  readonly mayBeBooked = false
  readonly #parts: Parts
  readonly #moves: WorkRecorder
  /**
   * Separate from `#moves` only in the text reported when recording fails.
   */
  readonly #feedback: WorkRecorder

  constructor(app: App, parts: Parts) {
    super(app)
    this.#parts = parts
    this.#moves = new WorkRecorder(app, logged(parts.log, notRecorded))
    const feedbackNotRecorded = `Lỗi khi cập nhật báo gợi ý điều chỉnh (${notQueued})`
    this.#feedback = new WorkRecorder(app, logged(parts.log, feedbackNotRecorded))
  }

  /**
   * Built anew at each use, so a booking takes the helpers as they are at that moment.
   */
  get #terms(): MoveTerms {
    return termsWithAny(this.app, this.#parts.helpers)
  }

  async put(put: Take<ZoneRow>): Promise<Take<ZoneRow> | null> {
    const messages = put.shares.map((share) => {
      const { INVENTORYSTATUSID: status, REQUESTSTOCKPROCESSID: id = 0 } = share.row
      // Each process hears of the whole put, not of its own date's share.
      const update = processUpdate({ I_REQUESTSTOCKPROCESSID: id, I_CONFIRMQUANTITY: quantityOf(put) })
      // A row without a process id falls back to 0 and gets its stock moves alone. With shares of
      // 4 and 2 that both have a process, each of the two updates confirms 6.
      return message('Châm hàng Alphabet mới', [
        ...unitMoves(share, { ...this.#terms, status }),
        ...(Number(id) > 0 ? [detail('WHS.REQUESTSTOCK_PROCESS_UPD', actionOf(share.row), update, '')] : []),
      ])
    })
    // Handed to the recorder along with the messages instead of being run here, as the goods must
    // stay noted as in hand if recording fails.
    const keep = () => this.app.use(ClearedGoods).booked(put)
    if (!(await this.#moves.record(messages, keep, put.shares))) return null
    // The put counts as booked whatever becomes of the feedback.
    await this.#storeFeedback()
    return put
  }

  async moveRest(move: RestMove, upToDate: UpToDate): Promise<MoveOutcome> {
    const stock = await shelfStock(this.app, move.from.id, upToDate)
    // Both kinds of failure lead to the question about the old shelf; they differ only in the
    // wording.
    if ('failure' in stock) {
      const text = failureText(stock.failure)
      this.app.alert(text)
      return { trouble: stock.isRefusal ? `Lỗi [${text}]` : `Lỗi + [${text}]` }
    }
    if (!stock.rows) return noStockList
    // No check of `mayBeBooked` is needed: this way of booking never answers `unknown`, so an
    // empty shelf can't stem from a try in doubt.
    if (stock.rows.length === 0) {
      this.app.alert(
        'Không còn tồn trên kệ để chuyển sang vị trí mới hoặc kết nối mạng đang có vấn đề, vui lòng kiểm tra lại tồn kệ!, ' +
          'bấm OK -> xác nhận lại chữ cái để thử lại',
      )
      return 'stay'
    }
    // The action type must come after the spread, so that it replaces any that the common terms
    // bring.
    const terms = { ...this.#terms, actionType: moveType.palletReturn }
    // The moves of all rows are flattened into one list, so that the shelf's content is recorded
    // as one message and not row by row.
    const moves = stock.rows.flatMap((row) =>
      unitMoves({ row: movedRest(row, move), quantity: row.QUANTITY }, terms).map((one) => ({
        ...one,
        ACTION: `Châm sản phẩm (${productOf(row)})`,
      })),
    )
    const rest = message('Châm hàng Alphabet mới - Đổi vị trí sản phầm trên kệ', moves)
    if (!(await this.#moves.record([rest]))) return 'stay'
    await this.#storeFeedback()
    return 'moved'
  }

  /** What can't be stored waits for the next booking. */
  async #storeFeedback(): Promise<void> {
    const { adjustment } = this.#parts
    if (adjustment.listDetail.length === 0) return
    const batch = message('CHÂM HÀNG ALPHABET MỚI - Điều chỉnh Số lượng', adjustment.listDetail)
    // The reasons are marked as sent only after recording. Until then they stay in `listDetail`,
    // where the next call finds them.
    if (await this.#feedback.record([batch])) adjustment.sent()
  }
}
