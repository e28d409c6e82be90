import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import type { StockRow } from '@/module/whs/data/replenishment/records'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { listOrNone } from '@/services/servers/listIn'
import type { Booking, Shelf } from '../booking/Booking'
import { palletOnShelf, provesPallet, type FixedPallet } from './fixedPallet'

interface Suggested {
  SUGGESTLOCATIONID: number
  SUGGESTLOCATIONSYMBOL: string
  PRIORITIZE?: number
}

/** In place of a shelf's id: back to the old one, without a question. */
const straightBack = -404
const emptyShelf = 3
const forTheRest = 'trả về cho sản phẩm còn lại sau khi châm'

interface ReturnRules {
  /** Where the pallet came from. */
  from: Shelf
  /** What is left on it. */
  stock: StockRow[]
  booking: Booking
  gate: Gate
  /** Shelves hold fixed pallets. */
  hasFixedPallets: boolean
  /** Code of the one that was taken down. */
  fromPallet?: string | null
  /** True when the suggestion is too old: the screen has then left the product. */
  expired: () => boolean
  /** The pallet is on a shelf. */
  done: () => Promise<void>
}

/** Brings the rest of a pallet back to its shelf, or to one that the server suggests. `ReturnStep.vue` shows it. */
export class PalletReturn extends Part {
  awaited: 'suggestion' | 'oldShelf' | 'newShelf' | 'pallet' = 'suggestion'
  /** Where the worker is to go. */
  shelf: Shelf
  /** The server may have the rest on the new shelf: the move to it is on its way, or got no answer. */
  mayBeBooked = false
  /** An empty shelf gets the pallet itself, so there is none to scan. */
  #isEmptyShelf = false
  #pallet?: FixedPallet
  #isMoving = false
  readonly #rules: ReturnRules

  constructor(app: App, rules: ReturnRules) {
    super(app)
    this.#rules = rules
    this.shelf = rules.from
  }

  /** The worker carries the rest to a shelf on which the server doesn't have it yet. */
  get isOnNewWay(): boolean {
    return this.awaited === 'newShelf' || this.awaited === 'pallet'
  }

  async SuggestReturnLocationAgain(): Promise<void> {
    const { from, stock } = this.#rules
    this.awaited = 'suggestion'
    const request = this.app.use(AddProductLocationFactory).SuggestReturnLocationAgain({
      STOREID: this.app.root.globals!.STOREINFO!.storeIDField,
      APPNAME: 'Châm Hàng',
      listInputPalletBO: stock,
      intType: 2,
      userName: this.app.root.UserName,
      intFromLocationID: from.id,
    })
    let suggested: Suggested | undefined
    try {
      suggested = listOrNone<Suggested>(await this.app.busy(request, 'Đang tìm vị trí trả pallet…'), 'Data')[0]
    } catch (failure) {
      return this.#ReturnOldLocation(`Lỗi gợi ý được vị trí ${forTheRest} ${failureText(failure)}`)
    }
    const id = Number(suggested?.SUGGESTLOCATIONID)
    if (!suggested || !id) return this.#ReturnOldLocation(`Không gợi ý được vị trí ${forTheRest}`)
    if (id === straightBack) return this.#toOldShelf()
    if (id === Number(from.id)) return this.#ReturnOldLocation(`Vị trí gợi ý ${forTheRest} là vị trí cũ`)
    this.shelf = { id, symbol: suggested.SUGGESTLOCATIONSYMBOL }
    this.#isEmptyShelf = suggested.PRIORITIZE === emptyShelf
    this.awaited = 'newShelf'
  }

  /** A letter was chosen, or "ĐÃ XONG" pressed at a shelf that has none. */
  async CheckCharacter(isRight: boolean): Promise<void> {
    const { from, booking, gate, hasFixedPallets, fromPallet, expired, done } = this.#rules
    if (this.awaited === 'oldShelf') return !expired() && isRight ? done() : undefined
    if (this.awaited !== 'newShelf' || !isRight) return
    if (!hasFixedPallets || !booking.namesPallets) return this.#moveRest()
    if (this.#isEmptyShelf) {
      // No code is read at a shelf that has no letter.
      if (!fromPallet) return this.#ReturnOldLocation(`Không xác định được mã pallet của kệ ${from.symbol}`)
      return this.#moveRest(fromPallet)
    }
    const upToDate = await gate.open()
    if (!upToDate) return
    this.#pallet = await palletOnShelf(this.app, this.shelf, upToDate)
    if (this.#pallet) this.awaited = 'pallet'
  }

  async ScanPalletCode(code: string): Promise<void> {
    if (provesPallet(this.app, code, this.#pallet!)) await this.#moveRest(this.#pallet!.code)
  }

  async #moveRest(toPallet?: string | null): Promise<void> {
    const { from, fromPallet, booking, gate, expired, done } = this.#rules
    const upToDate = await gate.open()
    if (!upToDate || this.#isMoving || expired()) return
    this.#isMoving = true
    const { shelf: to, mayBeBooked } = this
    this.mayBeBooked = true
    const outcome = await booking.moveRest({ from, to, fromPallet, toPallet, mayBeBooked }, upToDate)
    // A scan that was made meanwhile must not move it again.
    if (outcome === 'moved') return done()
    this.#isMoving = false
    this.mayBeBooked = outcome === 'unknown'
    if (outcome === 'oldShelf') this.#toOldShelf()
    else if (typeof outcome === 'object') await this.#ReturnOldLocation(outcome.trouble)
  }

  async #ReturnOldLocation(why: string): Promise<void> {
    const question = `${why}, bấm ĐỒNG Ý để về vị trí cũ?, bấm BỎ QUA nếu bạn muốn gợi ý lại vị trí cần trả`
    if (await this.app.confirm(question)) this.#toOldShelf()
    else await this.SuggestReturnLocationAgain()
  }

  #toOldShelf(): void {
    this.shelf = this.#rules.from
    this.awaited = 'oldShelf'
  }
}
