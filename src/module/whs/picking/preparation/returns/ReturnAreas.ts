import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { shelfPart } from '@/lib/locationCode'
import type { ReturnOrderLine } from '@/module/whs/data/picking/operations/preparation'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRow } from '@/module/whs/data/picking/records'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { AreaList } from '../../shared/orders/AreaList'
import { noOutputArea } from '../../shared/output/outputTexts'
import type { Preparation } from '../Preparation'
import type { ReturnOrders } from './ReturnOrders'

/** The areas of one return, from the choice of its order to its completion. */
export class ReturnAreas extends Part {
  /** Set at every step after the list of orders. */
  objPicking: ReturnOrderLine | undefined
  OutputLocationID = 0
  /** Products left to pick over all areas, and all products. */
  totalPickSKU = 0
  totalSKU = 0
  readonly list = new AreaList(this.app, { sparesOthers: true })
  readonly #model: Preparation
  readonly #orders: () => ReturnOrders

  constructor(
    app: App,
    model: Preparation,
    readonly gate: Gate,
    orders: () => ReturnOrders,
  ) {
    super(app)
    this.#model = model
    this.#orders = orders
  }

  get code(): string {
    return this.objPicking!.VOUCHERCONCERN
  }

  /** By these the server finds the order's goods on the shelves for returns. */
  get inZone() {
    const { storeId } = this.#model
    return {
      strVoucherConcern: this.code,
      strPickingID: this.objPicking!.PICKINGID,
      strStoreIDs: storeId,
      strZoneType: '28',
    }
  }

  /** An order gets its request when it is first chosen. */
  ChoicePicking(order: ReturnOrderLine): Promise<void> {
    this.objPicking = order
    return this.#open()
  }

  async GetPickingArea(): Promise<void> {
    const upToDate = await this.gate.open()
    if (!upToDate) return
    const { storeId } = this.#model
    this.list.AllAreas.IsCheck = false
    const request = this.#factory.GetPickingArea(this.inZone, upToDate)
    const reply = await consentOf(this.app, request, 'Đang tải khu vực lấy hàng…')
    if (!reply) return
    const { Result: areas, intOutputLocationID = 0 } = reply
    if (intOutputLocationID <= 0) return this.app.alert(noOutputArea(storeId))
    this.OutputLocationID = intOutputLocationID
    this.totalPickSKU = areas?.[0]?.TOTALPICKSKU ?? 0
    this.totalSKU = areas?.[0]?.TOTALALLAREASKU ?? 0
    const rows = (areas ?? []).map((area) => ({
      ...area,
      LOCATIONSYMBOL: shelfPart(area.LOCATIONSYMBOL),
      STOREID: storeId,
      ISDONE: area.PICKSKU === 0,
      MUSTHAVESKU: 0,
    }))
    this.list.load(rows, this.app.root.UserName)
    if (rows.length > 0) this.#model.Step = 'areas'
    else
      this.app.alert(
        `Không tìm thấy khu lấy hàng của đơn ${this.code}. ` +
          'Vui lòng kiểm tra lịch sử lấy hàng và tồn kệ xuất trả nhà cung cấp trước khi thao tác, xin cảm ơn!',
      )
  }

  /** "Hoàn tất" of an area only gives it back. */
  async UnlockLocationAndComplete(area: AreaRow): Promise<void> {
    if (!(await this.gate.open({ repeated: true }))) return
    const request = this.#factory.UnlockLocationAndComplete({
      strUsername: area.USERLOCK!,
      listParentLocationID: String(area.LOCATIONID),
      strVoucherConcern: this.code,
      strConfirmUser: '',
      IsComplete: false,
    })
    if (await consentOf(this.app, request, 'Đang trả khu vực…')) this.list.free([area])
  }

  /** "Hoàn tất lấy hàng". Whether enough was picked is the server's to say. */
  readonly CompletePickingByPickingID = joined(async (): Promise<void> => {
    if (!(await this.gate.open({ repeated: true })) || !(await this.#mayComplete())) return
    const { strPickingID, strVoucherConcern } = this.inZone
    const request = this.#factory.CompletePickingByPickingID({
      strPickingID,
      strVoucherConcern,
      strUsername: this.app.root.UserName,
    })
    if (!(await consentOf(this.app, request, 'Đang hoàn tất lấy hàng…'))) return
    const type = this.#model.objpickingtype!.PICKINGTYPENAME
    this.app.alert(
      `Hoàn tất lấy hàng thành công. Ứng dụng sẽ quay trở lại màng hình danh sách đợt lấy hàng ${type}`,
      'success',
    )
    await this.#orders().searchAgain()
  })

  /** It ends the whole return, not only an area. */
  async #mayComplete(): Promise<boolean> {
    if (this.list.isOutdated || this.totalPickSKU === 0) return true
    return this.app.confirm(`Còn ${this.totalPickSKU} SKU chưa lấy. Bạn vẫn muốn hoàn tất?`)
  }

  /** A second tap must not make a second request. */
  readonly #open = joined(async (): Promise<void> => {
    const order = this.objPicking!
    if (!(order.PICKINGID > 0)) await this.#orders().InsertRePaySupplierPickingDetail(order)
    if (order.PICKINGID > 0) await this.GetPickingArea()
  })

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
