import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRow } from '@/module/whs/data/picking/records'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { AreaList, idsOf } from '../../shared/orders/AreaList'
import { AreaLocks, notUnlocked } from '../../shared/orders/AreaLocks'
import { forgetLines } from '../../shared/orders/forgetLines'
import { knowsOutputLocation } from '../../shared/orders/knowsOutputLocation'
import { storedPicking, storePicking, type PickingCode } from '../storedPicking'
import { loadingCode, scanAgain } from '../wholesaleTexts'
import type { CodeKind } from './codeKind'
import { loggedAs } from './loggedAs'

export type PickupRequest = Parameters<PickingProductFactory['SuggestLocationForPickup']>[0]

/** The picking code on the screen: its kind, its areas and their locks. Whoever asks it for a step has passed the gates. */
export class CodeAreas extends Part {
  /** The code whose areas are listed; before that, the one to offer. */
  objPicking: PickingCode | null | undefined
  /** Of the code whose areas are listed. */
  kind: CodeKind = { IsOdd: 1, intPickingType: 0 }
  readonly areas = new AreaList(this.app)
  readonly #log: ServerLog
  readonly #locks: AreaLocks

  constructor(app: App, log: ServerLog) {
    super(app)
    this.#log = log
    this.objPicking = storedPicking(app)
    this.#locks = new AreaLocks(app, this.areas, () => [this.voucherConcern])
  }

  /** Empty when there is no code. */
  get voucherConcern(): string {
    return this.objPicking?.voucherConcern ?? ''
  }

  /** Of a code whose areas are still to come. Undefined when the server didn't tell. */
  async detectKind(strVoucherConcern: string): Promise<CodeKind | undefined> {
    const request = this.#factory.DetectOtionOddEvenOfPickingCode({ strVoucherConcern })
    const failed = loggedAs(this.#log, 'DetectOtionOddEvenOfPickingCode')
    const reply = await consentOf(this.app, request, loadingCode, failed)
    return reply && { IsOdd: reply.intIsOdd!, intPickingType: reply.intPickingType! }
  }

  GetAllocatedProductGroupByParentLocation(voucherConcern: string, kind: CodeKind, upToDate: UpToDate): Promise<void> {
    this.areas.load([])
    return this.#load(voucherConcern, kind, upToDate)
  }

  /** Who holds which area may have changed. The list stays when the server doesn't answer. */
  refresh(upToDate: UpToDate): Promise<void> {
    return this.areas.tickAgain(() => this.#load(this.voucherConcern, this.kind, upToDate))
  }

  async #load(voucherConcern: string, kind: CodeKind, upToDate: UpToDate): Promise<void> {
    const strStoreIDs = getWorkStore(this.app)
    if (!strStoreIDs) return
    const asked = { strVoucherConcern: voucherConcern, strStoreIDs, IsOdd: kind.IsOdd }
    const request = this.#factory.SuggestParentLocationForPickup(asked, upToDate)
    const reply = await consentOf(this.app, request, loadingCode)
    if (!reply) return
    this.kind = kind
    this.#keep({ voucherConcern, intOutputLocationID: reply.intOutputLocationID!, lstVoucher: reply.lstVoucher! })
    this.areas.load(reply.lstParentLocation ?? [], this.app.root.UserName)
  }

  /** What to ask the server for; null, and a text for the picker, when the ticked areas or the stored code won't do. */
  tickedAreas(): PickupRequest | null {
    const { root } = this.app
    const workStores = getWorkStore(this.app)
    const areas = workStores && this.areas.chosen(workStores)
    if (!areas) return null
    const stored = storedPicking(this.app)
    if (stored === undefined) this.app.alert('Mất dữ liệu gợi ý. Vui lòng quay về trang chủ và thử lại, xin cảm ơn!')
    if (stored === null) this.app.alert(`Vui lòng ${scanAgain}.`)
    if (!stored || !knowsOutputLocation(this.app, stored.intOutputLocationID, scanAgain)) return null
    return {
      strVoucherConcern: stored.lstVoucher,
      strStoreIDs: root.globals!.STOREINFO!.storeIDField,
      strUsername: root.UserName,
      listParentLocationID: idsOf(areas),
      strPickingSO: stored.voucherConcern,
      ...this.kind,
    }
  }

  /** The ticked areas were locked a moment ago and hold nothing to pick. */
  giveBackEmpty(): Promise<void> {
    return this.#locks.giveBackEmpty([], loggedAs(this.#log, 'UnlockLocation', notUnlocked))
  }

  async release(area: AreaRow): Promise<void> {
    if (await this.#locks.UnlockLocation([area]))
      this.app.alert('Hoàn tất lấy hàng khu ' + area.LOCATIONSYMBOL, 'success')
  }

  /** Asks, then forgets the pick lines. The code leaves the screen only when the server has taken its areas back. */
  async finish(): Promise<void> {
    if (!(await this.app.confirm('Bạn có chắc muốn hoàn tất việc lấy hàng (sỉ) - lẻ?'))) return
    if (!(await forgetLines(this.app))) return
    if (!storedPicking(this.app))
      return this.app.alert('Bị mất dữ liệu khu. Vui lòng thoát ra trang chủ và thử lại, xin cảm ơn!')
    if (!(await this.#locks.UnlockLocation(this.areas.own, () => notUnlocked))) return
    this.areas.load([])
    this.#keep(null)
  }

  #keep(code: PickingCode | null): void {
    this.objPicking = code
    storePicking(this.app, code)
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
