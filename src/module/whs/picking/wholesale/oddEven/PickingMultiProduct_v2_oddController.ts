import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import type { AreaRow } from '@/module/whs/data/picking/records'
import { HeldSteps } from '@/module/whs/shared/gates/HeldSteps'
import { toldAndLogged } from '@/module/whs/shared/gates/SyncGate'
import { serverLog, type ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { oneWorkStore } from '@/module/whs/shared/workStores'
import { BarcodeScanner } from '@/services/phone/BarcodeScanner'
import { OnlineApp } from '@/services/session/OnlineApp'
import { noCode } from '../wholesaleTexts'
import { CodeAreas } from './CodeAreas'
import { DivisionPapers } from './papers/DivisionPapers'
import { PutAwayHistory } from './papers/PutAwayHistory'
import { notUpdated } from './walk/TaskConfirmation'
import { TaskWalk } from './walk/TaskWalk'

/** Held steps that a new start at the areas makes pointless. Those of the papers stay. */
const areaSteps = ['IsDetectOtion', 'IsScanPickingCode', 'IsUnlockArea', 'IsClearPickingCode'] as const
type Step = (typeof areaSteps)[number] | 'IsGetProductDividedPackage' | 'IsAddProductDividedPackage'

/**
 * Picks the loose items or the cartons of a picking code, in areas that the server keeps for the picker. Every step that
 * asks the server waits for the phone's queue and the server's.
 */
export class PickingMultiProduct_v2_oddController extends Screen {
  readonly held: HeldSteps<Step>
  readonly code: CodeAreas
  readonly walk: TaskWalk
  readonly papers: DivisionPapers
  readonly history = new PutAwayHistory(this.app)
  readonly #log: ServerLog
  /** The code, and the area to give back, that wait for the gates. */
  #SOID = ''
  #objLocation: AreaRow | undefined

  constructor(app: App, engine: OfflineAppController) {
    super(app)
    app = this.app
    const log = (this.#log = serverLog(app, engine, 'PickingMultiProduct_v2_oddController'))
    const code = (this.code = new CodeAreas(app, log))
    this.held = new HeldSteps<Step>(app, engine, {
      steps: {
        IsGetProductDividedPackage: () => this.papers.GetProductDividedPackage(),
        IsDetectOtion: () => this.#ExecuteDetectOtionOddEvenOfPickingCode(this.#SOID),
        IsAddProductDividedPackage: () => this.papers.AddProductDividedPackage(),
        IsScanPickingCode: () => code.GetAllocatedProductGroupByParentLocation(this.#SOID),
        IsUnlockArea: () => this.UnlockLocation(this.#objLocation!),
        IsClearPickingCode: () => this.ClearAll(),
      },
      every: 500,
      endless: true,
      look: { form: 'progress', total: true },
      unreadable: toldAndLogged(app, log),
    })
    this.walk = new TaskWalk(app, engine, {
      code,
      log,
      notExecuted: () => this.held.pushed(),
      paperDue: () => this.papers.openAfterPick(),
      ended: () => this.GetAllocatedProductGroupBySubGroup(),
    })
    const justPicked = () => (this.walk.IsPickingProduct ? this.walk.run.infoProduct!.ProductID : undefined)
    this.papers = new DivisionPapers(app, { code, held: this.held, justPicked, log })
    if (oneWorkStore(app)) void this.whileOpen(engine.databaseOpen()).then(() => this.held.queueEmpty())
  }

  /** A scan of a picking code: first its kind, then its areas. */
  DetectOtionOddEvenOfPickingCode(code: string): Promise<void> {
    return this.#startOver('IsDetectOtion', code, 'Vui lòng quét mã đơn hàng')
  }

  /** Back to the areas, as the server has them now. Those of a walk stay kept for the picker. */
  GetAllocatedProductGroupBySubGroup(code = this.code.voucherConcern): Promise<void> {
    return this.#startOver('IsScanPickingCode', code, noCode)
  }

  /** "ĐI LẤY HÀNG" */
  readonly GetAllocatedProductByParentID = joined(async (): Promise<void> => {
    if (await this.held.queueEmpty()) await this.walk.start()
  })

  /** "Hoàn tất" of an area. */
  async UnlockLocation(area: AreaRow): Promise<void> {
    if (!(await this.held.gate.queueEmpty(toldAndLogged(this.app, this.#log, notUpdated)))) return
    this.#objLocation = area
    if (await this.#isExecuted('IsUnlockArea')) await this.code.release(area)
  }

  /** "HOÀN TẤT LẤY HÀNG" */
  async ClearAll(): Promise<void> {
    if ((await this.held.queueEmpty()) && (await this.#isExecuted('IsClearPickingCode'))) await this.code.finish()
  }

  /** The code "SYNC" hangs where the picker can be sure of the network. */
  async scanToSync(): Promise<void> {
    const text = await this.app.use(BarcodeScanner).scanBarcode()
    if (text === null) return
    if (text.toUpperCase() !== 'SYNC')
      return this.app.alert('Vui lòng đến đúng vị trí để kiểm tra đồng bộ dữ liệu, xin cảm ơn!')
    if (await this.held.queueEmpty()) await this.held.pushed()
  }

  /** "CHIA HÀNG" */
  ChangeDirectionDivisionApp(): void {
    this.app.use(OnlineApp).openWhenOnline('/#/dividegoodsbyphone/' + encodeURIComponent(this.code.voucherConcern))
  }

  async #ExecuteDetectOtionOddEvenOfPickingCode(code: string): Promise<void> {
    if (await this.code.detectKind(code)) await this.GetAllocatedProductGroupBySubGroup(code)
  }

  async #startOver(step: Step, code: string, withoutCode: string): Promise<void> {
    this.#ReturnStep1()
    if (!code) return this.app.alert(withoutCode)
    if (!(await this.held.queueEmpty())) return
    this.#SOID = code
    await this.held.whenExecuted(step)
  }

  #ReturnStep1(): void {
    this.walk.leave()
    this.papers.close()
    for (const step of areaSteps) this.held.release(step)
  }

  /** When the server is behind, the step begins again by itself after the wait. */
  async #isExecuted(step: Step): Promise<boolean> {
    this.held.hold(step)
    const isExecuted = await this.held.executed()
    if (isExecuted) this.held.release(step)
    return isExecuted
  }
}
