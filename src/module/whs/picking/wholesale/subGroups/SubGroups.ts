import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import { isSame } from '@/lib/isSame'
import type { MainGroup, SubGroup } from '@/module/whs/data/picking/operations/orders'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import { consentOf } from '@/module/whs/shared/answerOf'
import { getWorkStore } from '@/module/whs/shared/workStores'
import { storedPicking, storePicking, type PickingCode } from '../storedPicking'
import { loadingCode } from '../wholesaleTexts'

/** The product groups of a picking code, who holds them, and those that the picker chooses. Shown by `SubGroupChoice.vue`. */
export class SubGroups extends Part {
  /** The code whose groups are listed; before that, the one to offer. */
  objPicking: PickingCode | null | undefined
  lstMainGroup: MainGroup[] = []
  /** Finished ones last. */
  lstSubGroup: SubGroup[] = []
  /** Something may have been picked since: how much is done isn't known before they are loaded again. */
  isOutdated = false
  /** Ids of the chosen sub-groups. */
  lstSelection: number[] = []
  /** Ids of the main groups whose sub-groups are shown. */
  readonly unfolded = new Set<number>()

  constructor(app: App) {
    super(app)
    this.objPicking = storedPicking(app)
  }

  get TotalSKU(): number {
    return sum(this.lstMainGroup, ({ TOTAL }) => TOTAL)
  }

  get DoneSKU(): number {
    return sum(this.lstMainGroup, ({ DONETOTAL }) => DONETOTAL)
  }

  /** The chosen ids as the server wants them: ordered as texts, framed by commas. */
  get strSubGroupID(): string {
    return `,${this.lstSelection.map(String).sort().join(',')},`
  }

  isOwn(group: SubGroup): boolean {
    return isSame<Pick<SubGroup, 'PICKINGUSER'>>(group, { PICKINGUSER: this.app.root.UserName }, ['PICKINGUSER'])
  }

  toggle(mainGroupId: number): void {
    if (!this.unfolded.delete(mainGroupId)) this.unfolded.add(mainGroupId)
  }

  /**
   * The picker's own groups are chosen, and those of `chosen` that nobody holds. When the server says nothing of the
   * groups, all stays as it was.
   */
  async load(voucherConcern: string, upToDate: UpToDate, chosen: number[] = []): Promise<void> {
    const strStoreIDs = getWorkStore(this.app)
    if (!strStoreIDs) return
    const strUsername = this.app.root.UserName
    const fields = { strVoucherConcern: voucherConcern, strStoreIDs, strUsername, intPickingType: 0 }
    const request = this.#factory.GetAllocatedProductGroupBySubGroup(fields, upToDate)
    const reply = await consentOf(this.app, request, loadingCode)
    if (!reply?.lstSubGroup) return
    const { lstMainGroup, lstSubGroup } = reply
    const code = { lstVoucher: reply.lstVoucher!, voucherConcern, intOutputLocationID: reply.intOutputLocationID! }
    storePicking(this.app, { lstMainGroup, lstSubGroup, ...code })
    this.objPicking = code
    this.isOutdated = false
    this.lstMainGroup = lstMainGroup
    this.lstSubGroup = lstSubGroup.toSorted((one, other) => other.STATUSID - one.STATUSID)
    this.lstSelection = lstSubGroup
      .filter((group) => this.isOwn(group) || (!group.PICKINGUSER && chosen.includes(group.SUBGROUPID)))
      .map(({ SUBGROUPID }) => SUBGROUPID)
  }

  /** The server has given the chosen groups to the picker, or may have. The list knows it also when it can't be loaded again. */
  holdChosen(): void {
    const { UserName: PICKINGUSER, globals } = this.app.root
    const holder = { PICKINGUSER, PICKINGFULLNAME: globals!.currentUser!.FullName }
    for (const group of this.lstSubGroup)
      if (this.lstSelection.includes(group.SUBGROUPID) && !group.PICKINGUSER) Object.assign(group, holder)
  }

  /** Asks, then gives a sub-group back. True when the server has agreed: the lists are out of date then, and gone. */
  async giveBack(subGroupId: number): Promise<boolean> {
    if (!(await this.app.confirm('Kết thúc lấy nhóm hàng này?'))) return false
    const request = this.#factory.MarkAllocatedProductBySubGroupID({
      strVoucherConcern: this.objPicking!.lstVoucher,
      strSubGroupID: `,${subGroupId},`,
      strMarkUserName: '',
      strUsername: this.app.root.UserName,
    })
    const failed = (failure: unknown) => 'Lỗi kết thúc lấy hàng: ' + failureText(failure)
    if (!(await consentOf(this.app, request, 'Đang kết thúc nhóm hàng…', failed))) return false
    this.lstMainGroup = []
    this.lstSubGroup = []
    return true
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
