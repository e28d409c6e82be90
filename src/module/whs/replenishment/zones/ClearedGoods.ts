import type { App } from '@/app/App'
import { isSame } from '@/lib/isSame'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { accepted } from '@/services/servers/listIn'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { groupKey, quantityOf, type Share, type Take } from '../shared/take/takes'
import type { ZoneRow } from './ZoneRow'

const key = 'clearedGoods'

interface InHand extends Share<ZoneRow> {
  /** Their put was sent, and may be booked. */
  isSent?: boolean
}

/** What the user took from shelves that were reported empty: the server has it nowhere until it is put. */
export class ClearedGoods {
  readonly #records: PersonalRecords

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  /** Their reserve shelf is empty. What is in hand is kept although the page is left before the answer. */
  async clear(goods: Take<ZoneRow>): Promise<void> {
    const { total } = goods
    const request = this.app.use(AddProductLocationFactory).ClearLocaitonStockInfoQuantity({
      strLocationSymbol: total.FROMLOCATIONSYMBOL,
      strUsername: this.app.root.UserName,
      strStoreIDs: String(this.app.root.globals!.STOREINFO!.storeIDField),
      strProductID: total.PRODUCTID,
      strBatchno: '',
    })
    accepted(await request)
    this.#keep([...this.#others(total), { row: total, quantity: quantityOf(goods) }])
  }

  /** Their put goes to the server: only its answer tells whether it is booked. */
  sending(put: Take<ZoneRow>): void {
    const sent = { quantity: quantityOf(put), isSent: true }
    this.#keep(this.#inHand.map((goods) => (isSame(goods.row, put.total, groupKey) ? { ...goods, ...sent } : goods)))
  }

  /** Their put is booked. What didn't fit is told then. */
  put({ total }: Take<ZoneRow>): void {
    this.#keep(this.#others(total))
  }

  /** What an earlier visit has left in hand is told once. */
  async tellLeft(): Promise<void> {
    for (const { row, quantity, isSent } of this.#inHand) {
      const goods = `${quantity} ${row.QUANTITYUNIT} ${row.PRODUCTNAME} (kệ ${row.TOLOCATIONSYMBOL})`
      const text = isSent
        ? `Chưa rõ hệ thống đã ghi nhận lần châm ${goods} hay chưa.`
        : `Lần trước bạn chưa châm ${goods}, và hệ thống không còn ghi nhận hàng này.`
      await this.app.tell(text + ' Vui lòng kiểm kệ nơi bạn để hàng.', 'notice')
      this.#keep(this.#others(row))
    }
  }

  get #inHand(): InHand[] {
    return this.#records.getObject(key) ?? []
  }

  #others(goods: ZoneRow): InHand[] {
    return this.#inHand.filter(({ row }) => !isSame(row, goods, groupKey))
  }

  #keep(goods: InHand[]): void {
    if (goods.length > 0) this.#records.setObject(key, goods)
    else this.#records.remove(key)
  }
}
