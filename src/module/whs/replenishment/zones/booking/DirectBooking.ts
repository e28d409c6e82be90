/*
 * Sends puts and moves of a pallet's rest straight to the server and judges from each answer
 * whether they are booked. A put first settles an earlier unanswered one of the same goods, then
 * goes out, and only a booked one lowers the saved suggestions and clears the goods in hand. A
 * call that throws leaves its put in `#unanswered`, which the next put reads. A move takes its
 * rows from a fresh reading of the old shelf, and reads that shelf again when its own call throws.
 */
import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { keepAfterBooking } from '@/module/whs/shared/keepAfterBooking'
import { framed, type SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import type { Pallet } from '../../shared/pallet/Pallet'
import type { PalletRow } from '../../shared/pallet/palletStock'
import { productOf, remainder } from '../../shared/rows/suggestions'
import { SavedSuggestions } from '../../shared/start/SavedSuggestions'
import { quantityOf, rowOnShelf, type Take } from '../../shared/take/takes'
import { ClearedGoods } from '../ClearedGoods'
import { shelfStock } from '../pallet/shelfStock'
import type { AdjustmentReasons } from '../reasons/AdjustmentReasons'
import type { ZoneRow } from '../ZoneRow'
import { movedRest, noStockList, type Booking, type MoveOutcome, type RestMove } from './Booking'

const againOrOldShelf = 'bấm ĐỒNG Ý để thử lại, BỎ QUA nếu muốn trả về vị trí cũ'

interface Parts {
  gate: Gate
  helpers: SupportUsers
  adjustment: AdjustmentReasons
  /** What the goods come off. */
  pallet: Pallet
}

/** Books by a call to the server. A call carries no id by which a second one could be known, so only the worker repeats it. */
export class DirectBooking extends Part implements Booking {
  readonly namesPallets = true
  readonly #parts: Parts
  /** A put to which no answer came: the server may have booked it. */
  #unanswered?: Take<ZoneRow>

  constructor(app: App, parts: Parts) {
    super(app)
    this.#parts = parts
  }

  async put(put: Take<ZoneRow>, pallet?: string | null): Promise<Take<ZoneRow> | null> {
    // Compared by identity: only a put built on the very same `total` object counts as a repeat. A
    // put of other goods goes out without a question.
    const unanswered = this.#unanswered?.total === put.total ? this.#unanswered : undefined
    const wasBooked = unanswered && (await this.#wasBooked(unanswered))
    // Null stops here, so nothing is sent while the earlier put is unsettled. Undefined (no
    // earlier put) and false (the worker says it was not booked) both go on to sending.
    if (wasBooked === null) return null
    // When the earlier put was booked, that one is the result, not the new input. If 5 went
    // unanswered and the worker now enters 3, a "yes" returns the put of 5, and the steps below
    // count 5.
    const booked = wasBooked ? unanswered! : await this.#send(put, pallet)
    if (!booked) return null
    this.#unanswered = undefined
    keepAfterBooking(() => this.app.use(SavedSuggestions).lowerBy(booked.shares))
    keepAfterBooking(() => this.app.use(ClearedGoods).booked(booked))
    // The reasons travelled inside the put's own request as `listDetailFeedBack`, so they count as
    // sent only once that put is booked.
    this.#parts.adjustment.sent()
    return booked
  }

  get mayBeBooked(): boolean {
    return this.#unanswered !== undefined
  }

  /**
   * Only the worker can tell, from what the server had on the shelf before and has now; where that was reported empty, from
   * what is on the pick shelf. Null while that can't be read, of which there is a text, and when the question was closed: a
   * "no" would send the put again.
   */
  async #wasBooked(put: Take<ZoneRow>): Promise<boolean | null> {
    const { FROMLOCATIONID, FROMLOCATIONSYMBOL, TOLOCATIONID, TOLOCATIONSYMBOL, PRODUCTNAME, QUANTITYUNIT } = put.total
    const { hasClearedShelf } = this.#parts.adjustment
    const upToDate = await this.#parts.gate.open({ repeated: true })
    if (!upToDate) return null
    const stock = await shelfStock(this.app, hasClearedShelf ? TOLOCATIONID : FROMLOCATIONID, upToDate)
    // A failed reading and an answer without a list both end up as undefined here. An empty list
    // is a real reading and goes on, with a stock of 0.
    const rows = 'failure' in stock ? undefined : stock.rows
    if (!rows) {
      this.app.alert('failure' in stock ? failureText(stock.failure) : noStockList.trouble)
      return null
    }
    // Other products on the same shelf count as 0: rows of 4 and 6 of this product beside 3 of
    // another give 10.
    const ofProduct = (goods: PalletRow[]) =>
      sum(goods, (row) => (productOf(row) === productOf(put.total) ? row.QUANTITY : 0))
    // The figure from before is the stock that the pallet was loaded with, so it must not be
    // refreshed between the put and this question. With 10 before and 4 now, a put of 6 has most
    // likely arrived.
    const shown = hasClearedShelf
      ? `Theo hệ thống, kệ châm ${TOLOCATIONSYMBOL} hiện có ${ofProduct(rows)}.`
      : `Tồn kệ ${FROMLOCATIONSYMBOL}: trước khi châm ${ofProduct(this.#parts.pallet.ListPutawayProductSearch)}, ` +
        `hiện còn ${ofProduct(rows)}.`
    return this.app.choose(
      `Chưa rõ hệ thống đã ghi nhận lần châm ${quantityOf(put)} ${QUANTITYUNIT} ${PRODUCTNAME} hay chưa. ${shown} ` +
        'Bấm ĐỒNG Ý nếu đã ghi nhận, BỎ QUA để gửi lại.',
    )
  }

  async #send(put: Take<ZoneRow>, FROMPACKAGENUMBER?: string | null): Promise<Take<ZoneRow> | null> {
    // With several shares each row carries its own part, say 4 and 2. A lone share carries the
    // row's remainder instead, and the quantity put stands in `inputquantity`.
    const request = this.app.use(AddProductLocationFactory).ConfirmAddProduct({
      lstPutawayProductDetail: put.shares.map((share) => ({
        ...rowOnShelf(share),
        LSTEXCHANGEQUANTITYNEW: share.units ?? [],
        // Of a single row the server reads `inputquantity`.
        INPUTEDQUANTITY: put.shares.length > 1 ? share.quantity : remainder(share.row),
        FROMPACKAGENUMBER,
      })),
      inputquantity: quantityOf(put),
      putawayUser: this.app.root.UserName,
      strUserSupListID: framed(this.#parts.helpers.listUser),
      listDetailFeedBack: this.#parts.adjustment.listDetail,
    })
    // Noted before the answer is awaited, so that the quantity sent is still known if the page is
    // left meanwhile.
    this.app.use(ClearedGoods).sending(put)
    try {
      const reply = await this.app.busy(request, 'Đang ghi nhận…')
      // An error reply is still an answer, so the put isn't kept as unanswered. The worker is told
      // to look it up in the history instead.
      if (reply.IsError) {
        this.app.alert(
          `Lỗi [${failureText(reply)}], có thể hệ thống đã ghi nhận lần châm này, ` +
            'vui lòng kiểm tra lịch sử tác động, nếu đã ghi nhận vui lòng tắt app mở lại.\n' +
            `Nếu đã ghi nhận và pallet còn hàng, hãy trả về kệ ${put.total.FROMLOCATIONSYMBOL}.`,
        )
        return null
      }
      return put
    } catch (failure) {
      // Only a call that throws gets here. Keeping the put makes the next try for the same goods
      // ask before it sends.
      this.#unanswered = put
      this.app.alert(failureText(failure))
      this.app.alert(`Lỗi [${failureText(failure)}]`)
      return null
    }
  }

  async moveRest(move: RestMove, upToDate: UpToDate): Promise<MoveOutcome> {
    const stock = await shelfStock(this.app, move.from.id, upToDate)
    if ('failure' in stock) {
      // After an unanswered try, a shelf that can't be read proves nothing, so the doubt is
      // carried on. Without such a try nothing has been sent, and the worker may simply choose.
      if (move.mayBeBooked) return this.#unknown(stock.failure)
      return this.#ask(
        stock.failure,
        stock.isRefusal ? 'bấm đồng ý để thử lại, bỏ qua nếu muốn trả về vị trí cũ' : againOrOldShelf,
      )
    }
    if (!stock.rows) return noStockList
    if (stock.rows.length === 0) {
      // An empty old shelf means that the earlier try went through. On a first try it means that
      // there is nothing to move.
      if (move.mayBeBooked) return this.#moved(move)
      this.app.alert('Không còn tồn trên kệ để chuyển sang vị trí mới, vui lòng kiểm tra lại tồn kệ!')
      return 'stay'
    }
    // Each row found on the old shelf goes along with its full content, whatever its product.
    const request = this.app.use(AddProductLocationFactory).ConfirmReturnLocation({
      lstPutawayProductDetail: stock.rows.map((row) => ({
        ...movedRest(row, move),
        FROMPACKAGENUMBER: move.fromPallet,
        TOPACKAGENUMBER: move.toPallet,
        REALPRODUCTID: '',
        REALQUANTITY: 0,
      })),
      putawayUser: this.app.root.UserName,
    })
    try {
      const reply = await this.app.busy(request, 'Đang ghi nhận trả pallet…')
      if (reply.IsError) return this.#ask(reply, againOrOldShelf)
    } catch (failure) {
      // If only the answer got lost, the old shelf is empty now, and the rest must not be carried back to it.
      const left = await shelfStock(this.app, move.from.id, upToDate)
      // The worker hears of the failed move, not of the failed reading. `unknown` makes the next
      // try come with `mayBeBooked` set.
      if ('failure' in left) return this.#unknown(failure)
      // A missing list counts as not empty, since only a length of exactly 0 shows that the goods
      // have left. In that case the code falls through to the success below.
      if (left.rows?.length !== 0) {
        this.app.alert(failureText(failure))
        return { trouble: `Lỗi + [${failureText(failure)}]` }
      }
    }
    return this.#moved(move)
  }

  #moved({ from, to }: RestMove): MoveOutcome {
    this.app.alert(`Hoàn tất trả sản phẩm từ kệ cũ [ ${from.symbol} ], tới kệ mới [ ${to.symbol} ].`, 'success')
    return 'moved'
  }

  #unknown(failure: unknown): MoveOutcome {
    this.app.alert(failureText(failure))
    return 'unknown'
  }

  async #ask(failure: unknown, choice: string): Promise<MoveOutcome> {
    // Only an explicit BỎ QUA gives up the new shelf. A question that is closed without an answer
    // counts as `stay`, so the pallet isn't sent back by accident.
    return (await this.app.choose(`Lỗi [${failureText(failure)}], ${choice}`)) === false ? 'oldShelf' : 'stay'
  }
}
