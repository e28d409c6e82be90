import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { CartStore } from '../shared/order/CartStore'
import type { SaleOrderInfo } from '../shared/order/SaleOrderInfo'
import { SalesSession } from '../shared/SalesSession'
import { ShoppingCartService } from '../shared/servers/ShoppingCartService'

/** Sends an order. It runs to its end also when the page is left: a cart that has become an order must not stay. */
export class OrderCreation {
  constructor(readonly app: App) {}

  async send(order: SaleOrderInfo): Promise<void> {
    const { app } = this
    const answer = await app.busy(app.use(ShoppingCartService).CreateOrder(order), 'Đang tạo đơn hàng…')
    if (answer !== 'succeed') return app.alert(answer ?? networkText)
    app.use(CartStore).remove()
    app.use(SalesSession).ClearDataRootScope()
    app.alert('Tạo đơn hàng thành công', 'success')
  }
}
