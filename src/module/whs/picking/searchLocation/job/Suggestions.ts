import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct, ShortProduct } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { consentOf } from '@/module/whs/shared/answerOf'
import { getWorkStore } from '@/module/whs/shared/workStores'
import NotEnoughDialog from '../../shared/orders/NotEnoughDialog.vue'
import { stockRefusal } from './lineRules'
import type { OrderLines } from './OrderLines'

export interface SuggestionRules {
  operation: 'SuggestedLocation' | 'SuggestedLocationByLight' | 'SuggestedLocationByLightNew'
  /** Lines that are finished are sent along. */
  withFinished: boolean
  /** Who finds that the stock is short: the server with its list, or this device from the shelves that it got. */
  shortStock: 'server' | 'device'
  /** An answer without shelves: the start goes on, or it ends, with the text if there is one. */
  withoutShelves: 'goes on' | { text?: string }
}

export const suggesting = 'Đang tìm vị trí lấy hàng…'

/** A short line names its order as a pick line does. */
const orderOf = (line: ShortProduct) => (line as Partial<RequestProduct>).VoucherConcernList?.[0]?.VoucherConcern

/** Has the server say from which shelves the held orders are picked. */
export class Suggestions extends Part {
  readonly #lines: OrderLines
  readonly #rules: SuggestionRules

  constructor(app: App, lines: OrderLines, rules: SuggestionRules) {
    super(app)
    this.#lines = lines
    this.#rules = rules
  }

  /** True when the lines have their shelves and can be picked. */
  async fetch(upToDate: UpToDate): Promise<boolean> {
    const { shortStock, withoutShelves } = this.#rules
    const reply = await this.#ask(this.#lines.lstRequestProduct, upToDate)
    if (!reply) return false
    if (shortStock === 'server' && reply.lstNotEnough?.length) {
      this.app.questions.show(NotEnoughDialog, { products: reply.lstNotEnough, orderOf })
      return false
    }
    const shelves = reply.objLocation ?? []
    if (shelves.length === 0 && withoutShelves !== 'goes on') return this.#refuse(withoutShelves.text)
    try {
      await this.app.use(PickingTables).UpdateSuggestedLocation(shelves)
    } catch {
      return this.#refuse('Lỗi cập nhật vị trí gợi ý lấy hàng.')
    }
    const unread = 'DB bị lỗi nên load danh sách sản phẩm khi gợi ý đi lấy hàng không được!'
    if (!(await this.#lines.GetListProductByListSO(unread))) return false
    const refusal = shortStock === 'device' && stockRefusal(this.#lines.lstRequestProduct)
    return !refusal || this.#refuse(refusal)
  }

  async #ask(lines: RequestProduct[], upToDate: UpToDate) {
    const { operation, withFinished } = this.#rules
    const strStoreIDs = getWorkStore(this.app)
    if (!strStoreIDs) return undefined
    const fields = {
      listParentLocationID: lines.map(({ LstLocationID }) => (LstLocationID ? LstLocationID + ',' : '')).join(''),
      lstRequestLocationProduct: lines.filter(({ Quantity }) => withFinished || Quantity > 0),
      strStoreIDs,
    }
    const request = this.app.use(PickingProductFactory)[operation](fields, upToDate)
    return consentOf(this.app, request, suggesting)
  }

  #refuse(text: string | undefined): false {
    if (text) this.app.alert(text)
    return false
  }
}
