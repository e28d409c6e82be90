import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { PagedList, PageOutcome } from '@/controls/lists/PagedList'
import { barePhoneNumber } from '@/lib/text'
import { failed } from '@/services/servers/failed'
import { DeliveryService } from '../shared/portal/DeliveryService'
import type { DeliveryRow } from '../shared/portal/rows'

const homeDelivery = 2

/** Fills the list with the store's deliveries, as the portal searches and filters them. None is kept on the device. */
export class ManagerView extends Part {
  /** The search: a phone number, a name or an order code. */
  phonenumber = ''
  /** The last request ran out of time. */
  #timedOut = false

  constructor(
    app: App,
    private readonly list: PagedList<DeliveryRow>,
  ) {
    super(app)
  }

  get rows(): DeliveryRow[] {
    return this.list.rows
  }

  /** What is searched for, when that is a whole order code. The portal knows codes in capitals. */
  get orderCode(): string | undefined {
    const search = this.phonenumber.trim().toUpperCase()
    return /^\S{15}$/.test(search) && search.includes('SO', 3) ? search : undefined
  }

  load(pages?: number): Promise<void> {
    const { app } = this
    const search = {
      intStoreID: app.root.STOREINFO?.storeIDField,
      strSearch: barePhoneNumber(this.phonenumber),
      intDeliverTypeID: homeDelivery,
      isFinal: app.root.isfinish ? 1 : 0,
    } as const
    const request = this.list.load(async (intPage) => {
      const answer = await app.use(DeliveryService).GetDeliveryByStore({ ...search, intPage })
      this.#timedOut = answer === 'timeout'
      return answer === 'timeout' ? failed : answer
    }, pages)
    return this.#tellFailure(request)
  }

  more(): Promise<void> {
    return this.#tellFailure(this.list.more())
  }

  async #tellFailure(request: Promise<PageOutcome>): Promise<void> {
    if ((await request) !== 'failed') return
    this.app.alert(this.#timedOut ? 'Lỗi lấy thông tin giao hàng theo kho (timeout)' : networkText)
  }
}
