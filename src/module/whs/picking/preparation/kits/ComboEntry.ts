import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { exact } from '@/lib/exact'
import { joined } from '@/lib/joined'
import { Turns } from '@/lib/Turns'
import type { ProductCombo } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import { UnansweredWrites } from '@/services/servers/UnansweredWrites'
import type { Preparation } from '../Preparation'

/** Which combos are to be made, and how many. Their components become a request. */
export class ComboEntry extends Part {
  ListCombo: ProductCombo[] = []
  readonly #model: Preparation
  readonly #created: (id: number) => Promise<void>
  readonly #scans = new Turns()
  /** The request of this entry. Its materials may fail to load: the same combos are then not requested again. */
  #made: { id: number; combos: string } | undefined

  constructor(app: App, model: Preparation, created: (id: number) => Promise<void>) {
    super(app)
    this.#model = model
    this.#created = created
  }

  begin(): void {
    this.ListCombo = []
    this.#made = undefined
    this.#model.Step = 'combos'
  }

  /** A combo that is entered again counts once more, also before the answer to its first scan. */
  GetInfoProductCombo(strProductID: string): Promise<void> {
    return this.#scans.take(() => this.#add(strProductID))
  }

  async #add(strProductID: string): Promise<void> {
    if (!strProductID)
      return this.app.alert('Bị mất dữ liệu mã sản phẩm. Vui lòng quét hoặc nhập lại tên để tìm kiếm, xin cảm ơn')
    const known = this.ListCombo.filter(({ PRODUCTID }) => PRODUCTID.trim() === strProductID.trim())
    for (const combo of known) {
      combo.QUANTITY++
      this.ChangeQuantity(combo)
    }
    if (known.length > 0) return
    const request = this.app
      .use(PickingProductFactory)
      .GetInfoProductCombo({ strProductID, intStoreID: this.#model.storeId })
    const combo = (await consentOf(this.app, request, 'Đang tải combo…'))?.objPRODUCTCOMBOBO
    if (!combo) return
    // A server may leave them to the app.
    if (combo.LISTPICKINGDETAILBO.some(({ QUANTITY, BASEQUANTITY }) => !QUANTITY || !BASEQUANTITY))
      this.ChangeQuantity(combo)
    this.ListCombo.push(combo)
  }

  /** After every change of a combo's number, typed or stepped: its components follow. */
  ChangeQuantity(combo: ProductCombo): void {
    if (!(combo.QUANTITY > 0)) combo.QUANTITY = 0
    for (const component of combo.LISTPICKINGDETAILBO) {
      component.QUANTITY = exact(component.MASTERQUANTITY! * combo.QUANTITY)
      component.BASEQUANTITY = exact(component.QUANTITY * component.EXCHANGEQUANTITY!)
    }
  }

  /** "Xem nguyên vật liệu" */
  readonly InsertPickingDetail = joined(async (): Promise<void> => {
    const fields = this.#model.creationFields()
    if (!fields) return
    if (this.ListCombo.length === 0)
      return this.app.alert('Bị mất dữ liệu combo, vui lòng thao tác nhập lại sản phẩm combo, xin cảm ơn!')
    const wanted = this.ListCombo.filter(({ QUANTITY }) => QUANTITY > 0)
    const lines = wanted.flatMap(({ PRODUCTID, LISTPICKINGDETAILBO }) =>
      LISTPICKINGDETAILBO.map((line) =>
        Object.assign(line, fields, { VOUCHERCONCERN: PRODUCTID, INVENTORYSTATUSID: 1 }),
      ),
    )
    if (lines.length === 0) return this.app.alert('Vui lòng nhập số lượng cho combo cần tạo, xin cảm ơn!')
    const combos = JSON.stringify(lines)
    if (this.#made?.combos === combos) return this.#created(this.#made.id)
    const about = wanted.map(({ PRODUCTNAME, QUANTITY }) => `${QUANTITY} ${PRODUCTNAME}`).join(', ')
    // One for all kits: the combos may have been changed since the attempt that got no answer.
    const name = `kits of ${this.app.root.UserName}`
    const once = await new UnansweredWrites(this.app).once(name, undefined, undefined, about)
    if (!once || once === 'done') return
    const notMade = 'Lỗi tạo yêu cầu lấy hàng. Vui lòng liên hệ IT kiểm tra!'
    const id = await this.#model.InsertPickingDetail(lines, this.ListCombo, once, notMade)
    if (!id) return
    this.#made = { id, combos }
    await this.#created(id)
  })
}
