/*
 * Works out the closing figures of a run, looks up stores near a position and hands over to the
 * online half. The figures come from RunLedger in two rounds, both through #showDelivered(), while
 * the stores depend only on a position that is given or asked for. Leaving for the online half
 * first retries the refused orders, and may end in staying here.
 */
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { DeliveryNevraFactory, type NearStore } from '@/module/offlineapp/delivery/DeliveryNevraFactory'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { OnlineApp } from '@/services/session/OnlineApp'
import type { RefusedOrders } from '../refused/RefusedOrders'
import RefusedOrdersDialog from '../refused/RefusedOrdersDialog.vue'
import { told } from '../run/attempt'
import type { DriverPosition, Whereabouts } from '../run/DriverPosition'
import { cashOf, RunLedger } from '../run/RunLedger'

/** The end of a run: what the driver has earned, what is to be handed in, and where. */
export class RunSummary extends Part {
  /** Cash. */
  TotalAmountFinal = 0
  CustomerCountFinal = 0
  DeliveryPoint = 0
  lstNearStore: NearStore[] = []
  isNearStoresLoading = false

  constructor(
    app: App,
    private readonly refused: RefusedOrders,
    private readonly position: DriverPosition,
  ) {
    super(app)
  }

  count(): void {
    const ledger = this.app.use(RunLedger)
    this.DeliveryPoint = ledger.expectDeliveryPoint
    this.#showDelivered(ledger.lstSaleOrderFinal)
    // Not awaited: the ledger's list shows at once, and the full list replaces those figures later
    // instead of adding to them.
    void told(
      this.app,
      ledger.allDelivered().then((delivered) => this.#showDelivered(delivered)),
    )
  }

  /** Near the driver, or where the run has ended. */
  async findStores(where?: Whereabouts): Promise<void> {
    // A call during a search is dropped, even if it names another place.
    if (this.isNearStoresLoading) return
    this.lstNearStore = []
    this.isNearStoresLoading = true
    try {
      const { lat, lng } = where ?? (await this.position.recent())
      this.lstNearStore = await this.app.use(DeliveryNevraFactory).GetNearStoresByLatLng({ Lat: lat, Lng: lng })
    } catch {
      this.app.alert('Lỗi tìm siêu thị gần nhất để nộp tiền.')
    }
    // Also reached after a failure, as the catch ends it; otherwise the guard above would block
    // every later search.
    this.isNearStoresLoading = false
  }

  /** The push ends with this page, and the online half takes money only for deliveries that the service knows. */
  async retunToOnlineApp(): Promise<void> {
    const { app } = this
    if (app.root.IsOnline) {
      // If the retry throws, `left` is undefined and the page opens as it does for an empty list.
      const left = await app.busy(this.refused.retry(), 'Đang gửi dữ liệu giao hàng…').catch(console.error)
      if (left?.length && !(await app.questions.ask(RefusedOrdersDialog, { orders: left }))) return
    }
    app.use(OnlineApp).openWhenOnline('/#/redirecttocreatetransaction')
  }

  /**
   * Only neighbours are compared, so a customer's orders must lie together to count once: phones
   * A, A, B give 2, but A, B, A give 3.
   */
  #showDelivered(delivered: DeliverySaleOrder[]): void {
    this.TotalAmountFinal = cashOf(delivered)
    this.CustomerCountFinal = delivered.filter(
      ({ customerPhone }, index) => index === 0 || customerPhone !== delivered[index - 1]!.customerPhone,
    ).length
  }
}
