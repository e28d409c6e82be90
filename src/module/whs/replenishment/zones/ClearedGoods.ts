import type { App } from '@/app/App'
import { isSame } from '@/lib/isSame'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { accepted } from '@/services/servers/listIn'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { groupKey, quantityOf, type Take } from '../shared/take/takes'
import type { ZoneRow } from './ZoneRow'

const key = 'clearedGoods'

interface InHand {
  row: ZoneRow
  /** So much was sent as put, and may be booked. */
  sent?: number
}

/** What to do with goods that the server has nowhere. Whether there are any, only the worker knows. */
export function ifInHand(held: string): string {
  return `Nếu ${held} chưa châm, vui lòng kiểm kệ nơi bạn để hàng: hệ thống không còn ghi nhận hàng này.`
}

/** What the user took from shelves that were reported empty: the server has it nowhere until it is put. */
export class ClearedGoods {
  readonly #records: PersonalRecords

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  /** Their reserve shelf is empty. What is in hand is kept although the page is left before the answer. */
  async clear({ total }: Take<ZoneRow>): Promise<void> {
    const request = this.app.use(AddProductLocationFactory).ClearLocaitonStockInfoQuantity({
      strLocationSymbol: total.FROMLOCATIONSYMBOL,
      strUsername: this.app.root.UserName,
      strStoreIDs: String(this.app.root.globals!.STOREINFO!.storeIDField),
      strProductID: total.PRODUCTID,
      strBatchno: '',
    })
    accepted(await request)
    this.#keep([...this.#others(total), { row: total }])
  }

  /** Their put goes to the server: only its answer tells whether it is booked. */
  sending(put: Take<ZoneRow>): void {
    const sent = quantityOf(put)
    this.#keep(this.#inHand.map((goods) => (isSame(goods.row, put.total, groupKey) ? { ...goods, sent } : goods)))
  }

  /** Their put is booked. What didn't fit is told then. */
  booked({ total }: Take<ZoneRow>): void {
    this.#keep(this.#others(total))
  }

  /** What an earlier visit has left in hand is told once. */
  async tellLeft(): Promise<void> {
    for (const { row, sent } of this.#inHand) {
      const goods = `${row.PRODUCTNAME} (kệ ${row.TOLOCATIONSYMBOL})`
      const text =
        sent === undefined
          ? ifInHand('lần trước bạn còn cầm ' + goods)
          : `Chưa rõ hệ thống đã ghi nhận lần châm ${sent} ${row.QUANTITYUNIT} ${goods} hay chưa. Vui lòng kiểm kệ nơi bạn để hàng.`
      await this.app.tell(text, 'notice')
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
