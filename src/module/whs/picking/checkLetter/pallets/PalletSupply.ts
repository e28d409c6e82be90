import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { OrderPallet } from '@/module/whs/data/picking/operations/packages'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { packageType } from '@/module/whs/data/picking/records'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import { isFree, ordersServedBy } from '../boxes/packageUse'
import type { LetterOrder } from '../order/LetterOrder'
import type { PalletCodes } from './PalletCodes'

/** Each code once, without those that a colleague is still filling. */
export function reusableCodes(rows: OrderPallet[], userName: string): string[] {
  const isFree = ({ LINEID, CREATEDUSER }: OrderPallet) =>
    (LINEID ?? 0) > 0 || !CREATEDUSER || CREATEDUSER.trim() === userName
  return [...new Set(rows.filter(isFree).map(({ PACKAGENUMBER }) => PACKAGENUMBER))]
}

/** The server words a switch as it likes: "false" and "0" are off. */
export function isSwitchedOn(value: unknown): boolean {
  return Boolean(value) && !/^(false|0|)$/i.test(String(value).trim())
}

/** Where an order gets a pallet: a new code, one that it had before, or a fixed pallet. Offered by `PalletDialog.vue`. */
export class PalletSupply extends Part {
  /** The store's pallets carry their codes for good, and are scanned. */
  isPICKUPMANAGEMENTPALLETCONFIG = false
  listPalletCode: string[] = []
  readonly #job: LetterOrder
  readonly #codes: PalletCodes

  constructor(app: App, job: LetterOrder, codes: PalletCodes) {
    super(app)
    this.#job = job
    this.#codes = codes
  }

  async CheckRunFunctionByConfig(): Promise<void> {
    const { storeIDField, BrandID, CompanyID } = this.#store
    const request = this.#factory.CheckRunFunctionByConfig({
      strFunction: 'PICKUPMANAGEMENTPALLETCONFIG',
      strUsername: this.app.root.UserName,
      intStoreID: storeIDField,
      intBrandID: BrandID,
      intConpanyID: CompanyID,
    })
    const reply = await consentOf(this.app, request, 'Đang tải cấu hình…')
    if (reply) this.isPICKUPMANAGEMENTPALLETCONFIG = isSwitchedOn(reply.Message)
  }

  /** Lists the codes that the order had before. False, and a text for the picker, when the server gave none. */
  async listCodes(): Promise<boolean> {
    const request = this.#factory.GetVoucherConcernPalletCode({ strVoucherConcern: this.#job.code })
    const reply = await consentOf(this.app, request, 'Đang tải pallet code…')
    if (!reply) return false
    this.listPalletCode = reusableCodes(reply.Data, this.app.root.UserName)
    return true
  }

  /** Undefined, and a text for the picker, when the server made none. */
  async newCode(): Promise<string | undefined> {
    const request = this.#factory.CreatePalletCode({
      strVoucherConcern: this.#job.code,
      intStoreID: this.#store.storeIDField,
      intLineID: 0,
      strUserName: this.app.root.UserName,
    })
    const reply = await answerOf(this.app, request, 'Đang tạo mã pallet code…')
    if (!reply) return undefined
    if (reply.Success && reply.Result) return reply.Result
    const none = 'Tạo mã pallet code không thành công, vui lòng báo IT kiểm tra, xin cảm ơn!'
    return void this.app.alert(reply.Success ? none : failureText(reply))
  }

  /**
   * True when the server has given the fixed pallet to the order, also at an earlier try that got no answer. While that
   * one may be the order's, no other is taken: it would stay in use, and nobody could scan it any more.
   */
  async claim(code: string): Promise<boolean> {
    const { app } = this
    const codes = this.#codes
    const earlier = codes.claimed
    if (earlier !== null && earlier !== code && !(await this.#mayGiveUp(earlier))) return false
    const orders = await this.#ordersOn(code)
    if (!orders) return false
    if (earlier === code && orders.includes(this.#job.code.trim())) return true
    if (!isFree(app, 'Pallet', code, orders)) return false

    codes.noteClaim(code)
    const fields = {
      ...this.#asked(code),
      intPackageType: packageType.fixedPallet,
      intStoreID: this.#store.storeIDField,
    }
    const reply = await answerOf(app, this.#factory.WHSPakagePrintedInsert(fields), 'Đang ghi nhận pallet…')
    if (!reply?.IsError) return reply !== undefined
    codes.noteClaim(earlier)
    app.alert(failureText(reply))
    return false
  }

  async #mayGiveUp(claimed: string): Promise<boolean> {
    const order = this.#job.code.trim()
    const orders = await this.#ordersOn(claimed)
    if (!orders?.includes(order)) return orders !== undefined
    this.app.alert(`Lệnh ${order} đang lấy pallet ${claimed}. Vui lòng quét đúng mã để tiếp tục.`)
    return false
  }

  #ordersOn(pallet: string): Promise<string[] | undefined> {
    return ordersServedBy(this.app, this.#asked(pallet), 'Đang kiểm tra pallet…')
  }

  #asked(strPackageNumber: string) {
    return { strPackageNumber, strVoucherConcern: this.#job.code, strUsername: this.app.root.UserName }
  }

  get #store() {
    return this.app.root.globals!.STOREINFO!
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
