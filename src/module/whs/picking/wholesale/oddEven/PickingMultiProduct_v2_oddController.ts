import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import type { AreaRow } from '@/module/whs/data/picking/records'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { syncDone, toldAndLogged } from '@/module/whs/shared/gates/syncTexts'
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

/**
 * Picks the loose items or the cartons of a picking code, in areas that the server keeps for the picker. Every step that
 * asks the server waits for the phone's queue and the server's.
 */
export class PickingMultiProduct_v2_oddController extends Screen {
  readonly gate: Gate
  readonly code: CodeAreas
  readonly walk: TaskWalk
  readonly papers: DivisionPapers
  readonly history = new PutAwayHistory(this.app)
  readonly #log: ServerLog

  constructor(app: PageApp) {
    super(app)
    const log = (this.#log = serverLog(app, 'PickingMultiProduct_v2_oddController'))
    const code = (this.code = new CodeAreas(app, log))
    const gate = (this.gate = new Gate(app, {
      pending: { form: 'progress', total: true },
      unreadable: toldAndLogged(app, log),
    }))
    this.walk = new TaskWalk(app, {
      code,
      log,
      notExecuted: () => gate.notExecuted(this.GetAllocatedProductByParentID),
      paperDue: () => this.papers.StartGetProductDividedPackage(),
      ended: () => this.GetAllocatedProductGroupBySubGroup(),
    })
    const justPicked = () => (this.walk.IsPickingProduct ? this.walk.run.infoProduct!.ProductID : undefined)
    this.papers = new DivisionPapers(app, { code, gate, justPicked, log })
    if (oneWorkStore(app))
      void app
        .use(SQLiteHelperService)
        .databaseOpen()
        .then(() => gate.queueEmpty())
  }

  /** A scan of a picking code: first its kind, then its areas. */
  async DetectOtionOddEvenOfPickingCode(code: string): Promise<void> {
    this.#ReturnStep1()
    if (!code) return this.app.alert('Vui lòng quét mã đơn hàng')
    if (!(await this.gate.open())) return
    const kind = await this.code.detectKind(code)
    if (kind) await this.GetAllocatedProductGroupBySubGroup(code, kind)
  }

  /** Back to the areas, as the server has them now. Those of a walk stay kept for the picker. */
  async GetAllocatedProductGroupBySubGroup(code = this.code.voucherConcern, kind = this.code.kind): Promise<void> {
    this.#ReturnStep1()
    if (!code) return this.app.alert(noCode)
    const upToDate = await this.gate.open()
    if (upToDate) await this.code.GetAllocatedProductGroupByParentLocation(code, kind, upToDate)
  }

  /** "ĐI LẤY HÀNG" */
  readonly GetAllocatedProductByParentID = joined(async (): Promise<void> => {
    const upToDate = await this.gate.open()
    if (upToDate) await this.walk.start(upToDate)
  })

  /** "Hoàn tất" of an area. */
  async UnlockLocation(area: AreaRow): Promise<void> {
    const unreadable = toldAndLogged(this.app, this.#log, notUpdated)
    if (await this.gate.open({ unreadable })) await this.code.release(area)
  }

  /** "HOÀN TẤT LẤY HÀNG" */
  async ClearAll(): Promise<void> {
    if (await this.gate.open()) await this.code.finish()
  }

  /** The code "SYNC" hangs where the picker can be sure of the network. */
  async scanToSync(): Promise<void> {
    const text = await this.app.use(BarcodeScanner).scanBarcode('Quét mã đồng bộ')
    if (text === null) return
    if (text.toUpperCase() !== 'SYNC')
      return this.app.alert('Vui lòng đến đúng vị trí để kiểm tra đồng bộ dữ liệu, xin cảm ơn!')
    if (await this.gate.open({ repeated: true })) this.app.alert(syncDone, 'success')
  }

  /** "CHIA HÀNG" */
  ChangeDirectionDivisionApp(): void {
    this.app.use(OnlineApp).openWhenOnline('/#/dividegoodsbyphone/' + encodeURIComponent(this.code.voucherConcern))
  }

  #ReturnStep1(): void {
    this.walk.leave()
    this.papers.close()
  }
}
