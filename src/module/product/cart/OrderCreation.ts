import type { App } from '@/app/App'
import { submit } from '@/services/servers/submit'
import { CartStore } from '../shared/order/CartStore'
import type { SaleOrderInfo } from '../shared/order/SaleOrderInfo'
import { SalesSession } from '../shared/SalesSession'
import { ShoppingCartService } from '../shared/servers/ShoppingCartService'

/** Sends an order. It runs to its end also when the page is left: a cart that has become an order must not stay. */
export class OrderCreation {
  constructor(readonly app: App) {}

  async send(order: SaleOrderInfo): Promise<void> {
    const { app } = this
    const send = () => app.use(ShoppingCartService).CreateOrder(order)
    if (!(await submit(app, { send, cover: 'Đang tạo đơn hàng…' }))) return
    app.use(CartStore).remove()
    app.use(SalesSession).ClearDataRootScope()
    app.alert('Tạo đơn hàng thành công', 'success')
  }
}
