import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { AreaProgress } from '@/module/whs/data/picking/operations/areas'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRow } from '@/module/whs/data/picking/records'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { idsOf } from '../../shared/orders/AreaList'
import type { LetterOrder } from './LetterOrder'

/** Areas that are given back: one on its own, or all of the picker's, because the order ends or its goods are output. */
interface Release {
  areas: AreaRow[]
  occasion: 'area' | 'finish' | 'output'
}

/** What the request says of an occasion that needed no answer of the picker. */
const occasionFields = {
  area: {},
  finish: { IsOutProduct: false, isFinishSC: true },
  output: { IsOutProduct: true },
}

const progressUnknown =
  'Kiểm tra tiến độ lấy hàng khu vực bạn vừa lấy "không thành công"! Hệ thống sẽ "mở khóa" khu để bạn tiếp tục thao tác! ' +
  '(Báo IT nếu câu thông báo này hiện lên "nhiều lần", xin cảm ơn!)'

export interface CompletionRules {
  job: LetterOrder
  gate: Gate
  /** The server has agreed that areas are complete, and their order stays. */
  completed: (occasion: 'area' | 'output') => unknown
  /** The picker holds nothing of the finished order any more. */
  ended: () => void
}

export function areComplete(progress: AreaProgress[], areas: number): boolean {
  const isComplete = (area: AreaProgress) => area.PERCENTCOMPLETE > area.PERCENTCONFIG || area.PERCENTCOMPLETE === 1
  return progress.length >= areas && progress.every(isComplete)
}

/** Gives areas back, as complete when they are picked far enough or a supervisor says so. Asks in `IncompleteAreas.vue`. */
export class AreaCompletion extends Part {
  /** The picker has to say what becomes of these. */
  incomplete: Release | null = null
  readonly #rules: CompletionRules

  constructor(app: App, rules: CompletionRules) {
    super(app)
    this.#rules = rules
  }

  /** "Hoàn tất" of an area. After a wait for either queue it has to be pressed again. */
  async UnlockLocation(area: AreaRow): Promise<void> {
    const { gate } = this.#rules
    if (!this.app.root.IsOnline)
      return this.app.alert(
        'Không có tín hiệu internet. Vui lòng kiểm tra lại đường truyền hoặc diện thoại sau đó tắt app thử lại, xin cảm ơn',
      )
    if (await gate.open({ repeated: true })) await this.#check({ areas: [area], occasion: 'area' })
  }

  /** All areas of the picker. For an output nothing is asked, and the order stays. */
  async CheckCompleAndUnlockLocationByUsername(occasion: 'finish' | 'output'): Promise<void> {
    const release = { areas: this.#rules.job.areas.own, occasion }
    if (release.areas.length > 0) await this.#check(release)
    else this.#released(release)
  }

  /** The picker's answer: with a supervisor the areas are complete as they are, without one they are left for later. */
  answer(strConfirmUser = ''): Promise<void> {
    const fields = { strConfirmUser, IsComplete: strConfirmUser !== '', IsOutProduct: false }
    return this.#UnlockLocationAndComplete(this.incomplete!, fields)
  }

  async #check(release: Release): Promise<void> {
    const { areas, occasion } = release
    const request = this.#factory.GetCompletePickProductArea(this.#about(areas))
    const reply = await answerOf(this.app, request, 'Đang kiểm tra tiến độ lấy hàng…', () => progressUnknown)
    const progress = (reply?.IsError ? [] : reply?.lstPercentCompleteParentLocation) ?? []
    const IsComplete = areComplete(occasion === 'area' ? progress.slice(0, 1) : progress, areas.length)
    if (reply && !IsComplete && occasion !== 'output') this.incomplete = release
    else await this.#UnlockLocationAndComplete(release, { strConfirmUser: '', IsComplete, ...occasionFields[occasion] })
  }

  async #UnlockLocationAndComplete(
    release: Release,
    fields: { strConfirmUser: string; IsComplete: boolean },
  ): Promise<void> {
    const saleOrderID = this.#rules.job.StoreChangeOrderID
    const request = this.#factory.UnlockLocationAndComplete({ ...this.#about(release.areas), ...fields, saleOrderID })
    const failed = () => 'Bị lỗi mở khóa và hoàn tất khu (js) server'
    if (!(await consentOf(this.app, request, 'Đang trả khu vực…', failed))) return
    this.#released(release)
    const { occasion } = release
    if (fields.IsComplete && occasion !== 'finish') await this.#rules.completed(occasion)
  }

  #released({ areas, occasion }: Release): void {
    this.#rules.job.areas.free(areas)
    this.incomplete = null
    if (occasion === 'finish') this.#rules.ended()
  }

  #about(areas: AreaRow[]) {
    const { UserName, globals } = this.app.root
    return {
      strUsername: UserName,
      listParentLocationID: idsOf(areas),
      strVoucherConcern: this.#rules.job.code,
      strStoreIDs: globals!.STOREINFO!.storeIDField,
    }
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
