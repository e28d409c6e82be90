import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import { packageUse } from '../boxes/packageUse'

const fixedPallet = 3

interface PalletRow {
  PACKAGENUMBER: string
  LINEID?: number | null
  CREATEDUSER?: string | null
}

/** Each code once, without those that a colleague is still filling. */
export function reusableCodes(rows: PalletRow[], userName: string): string[] {
  const isFree = ({ LINEID, CREATEDUSER }: PalletRow) =>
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
  readonly #order: () => string

  constructor(app: App, order: () => string) {
    super(app)
    this.#order = order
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
    const request = this.#factory.GetVoucherConcernPalletCode({ strVoucherConcern: this.#order() })
    const reply = await consentOf(this.app, request, 'Đang tải pallet code…')
    if (!reply) return false
    this.listPalletCode = reusableCodes(JSON.parse(reply.Data || '[]') ?? [], this.app.root.UserName)
    return true
  }

  /** Undefined, and a text for the picker, when the server made none. */
  async newCode(): Promise<string | undefined> {
    const request = this.#factory.CreatePalletCode({
      strVoucherConcern: this.#order(),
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
   * True when the fixed pallet was free, and the server has given it to the order. A claim that got no answer may have
   * been accepted. It is remembered past the end of the page, and shows when the pallet is scanned again.
   */
  async claim(strPackageNumber: string): Promise<boolean> {
    const app = this.app
    const pallet = { strPackageNumber, strVoucherConcern: this.#order(), strUsername: app.root.UserName }
    const unanswered = 'claimedPallet ' + Object.values(pallet).join()
    const wasClaimed = app.$localstorage.get(unanswered) !== null
    const use = await packageUse(app, 'Pallet', pallet, 'Đang kiểm tra pallet…', wasClaimed)
    if (!use) return false
    app.$localstorage.set(unanswered, true)
    const fields = { ...pallet, intPackageType: fixedPallet, intStoreID: this.#store.storeIDField }
    const claim = () => answerOf(app, this.#factory.WHSPakagePrintedInsert(fields), 'Đang ghi nhận pallet…')
    const reply = use === 'own' ? { IsError: false } : await claim()
    if (!reply) return false
    app.$localstorage.remove(unanswered)
    if (reply.IsError) app.alert(failureText(reply))
    return !reply.IsError
  }

  get #store() {
    return this.app.root.globals!.STOREINFO!
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
