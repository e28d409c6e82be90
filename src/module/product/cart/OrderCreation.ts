import type { App } from '@/app/App'
import { formatMoney } from '@/lib/money'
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
    const isCreated = await submit(app, {
      send: () => app.use(ShoppingCartService).CreateOrder({ objSaleInfoBO: order }),
      cover: 'Đang tạo đơn hàng…',
      // All sales of a seller: an order that got no answer may be entered anew.
      once: `sales of ${app.root.UserName}`,
      about: `${order.FULLNAME}, ${formatMoney(order.TOTALAMOUNT ?? 0)}`,
    })
    if (!isCreated) return
    app.use(CartStore).takeOut(order.SALEDETAILBOLIST)
    app.use(SalesSession).ClearDataRootScope()
    app.alert('Tạo đơn hàng thành công', 'success')
  }
}
