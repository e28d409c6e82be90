import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { framed, type SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { keepAfterBooking } from '../../shared/booking/keepAfterBooking'
import { remainder } from '../../shared/rows/suggestions'
import { SavedSuggestions } from '../../shared/start/SavedSuggestions'
import { quantityOf, rowOnShelf, type Take } from '../../shared/take/takes'
import { shelfStock } from '../pallet/shelfStock'
import type { AdjustmentReasons } from '../reasons/AdjustmentReasons'
import type { ZoneRow } from '../ZoneRow'
import { movedRest, noStockList, type Booking, type MoveOutcome, type RestMove } from './Booking'

const againOrOldShelf = 'bấm ĐỒNG Ý để thử lại, BỎ QUA nếu muốn trả về vị trí cũ'

/** Books by a call to the server. A call carries no id by which a second one could be known, so only the worker repeats it. */
export class DirectBooking extends Part implements Booking {
  readonly namesPallets = true
  readonly #helpers: SupportUsers
  readonly #adjustment: AdjustmentReasons

  constructor(app: App, helpers: SupportUsers, adjustment: AdjustmentReasons) {
    super(app)
    this.#helpers = helpers
    this.#adjustment = adjustment
  }

  async put(put: Take<ZoneRow>, FROMPACKAGENUMBER?: string | null): Promise<boolean> {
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
      strUserSupListID: framed(this.#helpers.listUser),
      listDetailFeedBack: this.#adjustment.listDetail,
    })
    try {
      const reply = await this.app.busy(request, 'Đang ghi nhận…')
      if (reply.IsError) {
        this.app.alert(
          `Lỗi [${failureText(reply)}], có thể hệ thống đã ghi nhận lần châm này, ` +
            'vui lòng kiểm tra lịch sử tác động, nếu đã ghi nhận vui lòng tắt app mở lại.',
        )
        return false
      }
    } catch (failure) {
      this.app.alert(failureText(failure))
      this.app.alert(`Lỗi [${failureText(failure)}]`)
      return false
    }
    keepAfterBooking(() => this.app.use(SavedSuggestions).lowerBy(put.shares))
    this.#adjustment.sent()
    return true
  }

  async moveRest(move: RestMove, upToDate: UpToDate): Promise<MoveOutcome> {
    const stock = await shelfStock(this.app, move.from.id, upToDate)
    if ('failure' in stock)
      return this.#ask(
        stock.failure,
        stock.isRefusal ? 'bấm đồng ý để thử lại, bỏ qua nếu muốn trả về vị trí cũ' : againOrOldShelf,
      )
    if (!stock.rows) return noStockList
    if (stock.rows.length === 0) {
      this.app.alert('Không còn tồn trên kệ để chuyển sang vị trí mới, vui lòng kiểm tra lại tồn kệ!')
      return 'stay'
    }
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
      this.app.alert(failureText(failure))
      return { trouble: `Lỗi + [${failureText(failure)}]` }
    }
    this.app.alert(
      `Hoàn tất trả sản phẩm từ kệ cũ [ ${move.from.symbol} ], tới kệ mới [ ${move.to.symbol} ].`,
      'success',
    )
    return 'moved'
  }

  async #ask(failure: unknown, choice: string): Promise<MoveOutcome> {
    return (await this.app.confirm(`Lỗi [${failureText(failure)}], ${choice}`)) ? 'stay' : 'oldShelf'
  }
}
