import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { Part } from '@/app/Part'
import { CheckStringNullOrEmpty } from '@/lib/text'
import { authAPIService } from '@/module/offlineapp/delivery/authAPIService'
import { DeliveryNevraFactory, type PosMachine } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import type { CurrentOrder } from '../current/CurrentOrder'
import { RunLedger } from '../run/RunLedger'
import CardDialog from './CardDialog.vue'
import { paymentsWhere } from './cardSplit'

const askAgainAfter = 10_000
const lastTerminals = 'lstPosMachines'

/** The amount stays a text until it is confirmed: as a number, "500.000" would pass for 500. */
const emptyCard = () => ({ cardid: 0, cardcode: '', cardmoney: '' })

/** The form in which the driver notes what the customer paid at a card terminal. */
export class CardPayment extends Part {
  /** Those that this driver had last, until the service tells them: a dead zone makes no card payment cash. */
  lstPosMachines = this.app.use(PersonalRecords).getObject<PosMachine[]>(lastTerminals) ?? []
  /** What is entered for the current order's customer. */
  card = belongingTo(() => this.current.objSaleOrder, emptyCard)
  #closeDialog = () => {}

  constructor(
    app: App,
    private readonly current: CurrentOrder,
  ) {
    super(app)
  }

  /** Asks until the service answers or the page is left: the page may be opened without a network. */
  async GetNewPosMachines(): Promise<void> {
    try {
      await this.app.use(authAPIService).login()
      this.lstPosMachines = await this.app.use(DeliveryNevraFactory).GetNewPosMachines()
      this.app.use(PersonalRecords).setObject(lastTerminals, this.lstPosMachines)
    } catch (reason) {
      console.warn('no card terminals:', reason)
      this.app.life.after(askAgainAfter, () => void this.GetNewPosMachines())
    }
  }

  popupCardPay(): void {
    this.#closeDialog = this.app.questions.show(CardDialog, { payment: this, current: this.current })
  }

  /** Replaces the payment that was noted for these orders before; with 0 it is taken back. Other customers' stay. */
  CardPayConfirm(): void {
    const { app, current, card } = this
    const cardmoney = /^[\d,]+$/.test(card.cardmoney) ? Number(card.cardmoney.replaceAll(',', '')) : 0
    if (!current.objSaleOrder?.customerPhone) return app.alert('Không tìm thấy đơn hàng nào để thanh toán bằng cà thẻ.')
    const isTakenBack = card.cardmoney === '0' && current.paidByCard > 0
    if (!isTakenBack && CheckStringNullOrEmpty(card.cardcode)) return app.alert('Vui lòng nhập mã chuyển chi!')
    if (!isTakenBack && cardmoney === 0) return app.alert('Vui lòng nhập số tiền cần thanh toán!')
    const ledger = app.use(RunLedger)
    const lstSaleOrderPos = current.together.map(({ saleOrderID }) => saleOrderID)
    const earlier = paymentsWhere(
      ledger.objPos,
      (ids) => ids.length > 0 && !ids.some((id) => lstSaleOrderPos.includes(id)),
    )
    ledger.objPos = isTakenBack
      ? earlier
      : { lstSaleOrderPos, totalAmountPos: cardmoney, card: { ...card, cardmoney }, ...(earlier.card && { earlier }) }
    current.followPayment()
    this.#closeDialog()
    this.card = emptyCard()
  }
}
