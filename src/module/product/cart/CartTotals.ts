import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { Turns } from '@/lib/Turns'
import { failed } from '@/services/servers/failed'
import type { SaleDetailBO, SaleOrderInfo } from '../shared/order/SaleOrderInfo'
import type { PromotionSelection } from '../shared/promotions/PromotionChoices'
import { reportFailure, type FailureWording } from '../shared/reportFailure'
import { coveredLines, discountsIn, lineAmount, sumOf, totalToCollect } from '../shared/salesMoney'
import { ShoppingCartService } from '../shared/servers/ShoppingCartService'
import { MainGroupList } from './MainGroupList'

export const newTotalFailure: FailureWording = {
  caption: 'Lỗi khi tính lại tổng tiền lúc chọn khuyến mãi tại giỏ hàng',
  parameter: 'SetTotalAmountNew',
}

/** What the cart costs. The back office has a part in that, so each reckoning waits for the one before. */
export class CartTotals extends Part {
  /** Of the lines, never below 0; null until they are priced. */
  TotalAmount: number | null = null
  /** With what was chosen for the whole order; null until something was tapped there. */
  TotalAmountNew: number | null = null
  /** How many reckonings are not done yet. */
  pending = 0
  private cartSum = 0
  /** Their main groups as they were known when the cart was opened: its total changes only by what the seller chooses. */
  private readonly accessories: string
  readonly #turns = new Turns()

  constructor(
    app: App,
    private readonly order: SaleOrderInfo,
  ) {
    super(app)
    this.accessories = new MainGroupList(app, 'accessories').ids
  }

  get TOTALAMOUNT(): number {
    return this.TotalAmountNew ?? this.TotalAmount ?? 0
  }

  /** Before the promotions come, so nothing is chosen yet. */
  priceLines(): Promise<void> {
    return this.inTurn({ caption: 'Lỗi hiển thị thông tin giỏ hàng' }, async () => {
      this.TotalAmountNew = null
      this.cartSum = await this.priced(this.order.SALEDETAILBOLIST)
      this.TotalAmount = Math.max(this.cartSum, 0)
    })
  }

  /** `ProductIDList`: what percentages are taken of. */
  SetTotalAmountNew(selection: PromotionSelection, ProductIDList: string | string[]): Promise<void> {
    return this.inTurn(newTotalFailure, async () => {
      const coveredSum = await this.priced(coveredLines(this.order, ProductIDList))
      this.TotalAmountNew = totalToCollect(this.cartSum, coveredSum, selection)
    })
  }

  /** Waits for the reckonings that were asked for so far. */
  settled(): Promise<void> {
    return this.#turns.take(async () => {})
  }

  private async inTurn(wording: FailureWording, reckon: () => Promise<void>): Promise<void> {
    this.pending++
    await this.#turns.take(reckon).catch((error) => reportFailure(this.app, error, wording))
    this.pending--
  }

  private async priced(lines: SaleDetailBO[]): Promise<number> {
    const discountsOf = discountsIn(this.order)
    const parts = []
    for (const line of lines) {
      const { amount, isRoundedByServer } = lineAmount(line, discountsOf(line), this.accessories)
      parts.push({ each: isRoundedByServer ? await this.rounded(amount) : amount, QUANTITY: line.QUANTITY })
    }
    return sumOf(parts)
  }

  /** Without an answer the accessory counts as it is. */
  private async rounded(strSalePrice: number): Promise<number> {
    const answer = await this.app.use(ShoppingCartService).RoundPriceAccessory({ strSalePrice })
    return (answer !== failed && Number(answer)) || strSalePrice
  }
}
