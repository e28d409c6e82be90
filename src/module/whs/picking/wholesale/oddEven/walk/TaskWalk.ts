import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { inFramedList } from '@/lib/framedList'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { UpToDate } from '@/module/whs/data/UpToDate'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { Allocation, failsWith } from '../../../shared/orders/Allocation'
import type { Leaving } from '../../../shared/run/PickRun'
import { VoiceRun } from '../../../shared/voice/VoiceRun'
import { linesUnreadable, noSuggestions, nothingLeft, walkDone } from '../../wholesaleTexts'
import type { CodeAreas, PickupRequest } from '../CodeAreas'
import { isCartonsByPaper, isLooseByLight } from '../codeKind'
import { loggedAs } from '../loggedAs'
import type { TaskShare } from './overPick'
import { TaskConfirmation } from './TaskConfirmation'
import { routeOf, taskKey, taskOf, type Task, type TaskLine } from './tasks'

type PickupReply = Awaited<ReturnType<PickingProductFactory['SuggestLocationForPickup']>>

export interface TaskWalkRules {
  code: CodeAreas
  log: ServerLog
  /** The server has to catch up before it can suggest shelves. */
  notExecuted: () => unknown
  /** A pick is recorded that is divided by paper. */
  paperDue: () => Promise<void>
  /** The walk is over, or there was none: the areas aren't as they are listed any more. */
  ended: () => Promise<void>
}

/** The walk through the ticked areas, task by task. Shown by `TaskStop.vue`. */
export class TaskWalk extends Part {
  /** The task is picked, and stays on the page for its division paper. */
  IsPickingProduct = false
  readonly run: VoiceRun<TaskLine, Task>
  readonly #allocation: Allocation<PickupReply, PickupRequest>
  readonly #confirmation: TaskConfirmation
  readonly #rules: TaskWalkRules
  #mayOverPick = false
  #picked: TaskShare[] = []

  constructor(app: App, rules: TaskWalkRules) {
    super(app)
    this.#rules = rules
    const { code, log, notExecuted } = rules
    this.#confirmation = new TaskConfirmation(app, log)
    this.run = new VoiceRun<TaskLine, Task>(app, {
      key: (line) => taskKey(line, code.kind),
      stop: (lines) => taskOf(lines, code.kind),
      closing: 'never',
    })
    this.#allocation = new Allocation(app, {
      ask(request: PickupRequest, upToDate) {
        const asked = app.use(PickingProductFactory).SuggestLocationForPickup(request, upToDate)
        return code.areas.keepTicked(asked).catch(failsWith(noSuggestions))
      },
      notExecuted,
      notInserted: loggedAs(log, 'InsertAllocatedProduct', 'Lỗi thêm dữ liệu đi lấy hàng'),
      noLines: {
        nothingLeft,
        unreadable(_, failure) {
          for (const text of [linesUnreadable, 'Lỗi load dữ liệu đi lấy hàng'])
            app.alert(loggedAs(log, 'GetListProductByListSO', text)(failure))
        },
      },
    })
  }

  /** The server keeps the ticked areas for the picker from now on, unless they hold nothing to pick. */
  async start(upToDate: UpToDate): Promise<void> {
    const { code, ended } = this.#rules
    const request = code.tickedAreas()
    if (!request) return
    const allocated = await this.#allocation.allocate(request, upToDate)
    if (allocated.outcome === 'nothing') return code.giveBackEmpty().then(ended)
    if (allocated.outcome === 'refused') return code.refresh(upToDate)
    if (allocated.outcome !== 'lines') return
    const { objLocation, strDivisionProductQuantityAppStoreIDs } = allocated.reply
    const storeId = this.app.root.globals!.STOREINFO!.storeIDField
    this.#mayOverPick = isLooseByLight(code.kind) && inFramedList(strDivisionProductQuantityAppStoreIDs, storeId)
    this.#picked = []
    this.run.start(routeOf(allocated.lines, objLocation!, code.kind, storeId))
  }

  /** "Xác nhận" */
  async ConfirmQuantity(): Promise<void> {
    const { kind, objPicking } = this.#rules.code
    const task = this.run.infoProduct!
    const toLocation = objPicking!.intOutputLocationID
    const terms = { kind, toLocation, mayOverPick: this.#mayOverPick, picked: this.#picked }
    const recorded = await this.#confirmation.ConfirmQuantity(task, terms)
    if (recorded === 'emptyShelf')
      return this.#next({ leaves: (line) => line.LocationID === task.LocationID && line.ProductID === task.ProductID })
    if (!recorded) return
    this.#picked.push(...recorded)
    this.IsPickingProduct = isCartonsByPaper(kind)
    if (!this.IsPickingProduct) return this.#next()
    // Asked for again during the wait for the paper, the cartons would be taken a second time.
    this.run.prompter.silence()
    await this.#rules.paperDue()
  }

  /** "Tiếp tục đi lấy hàng" */
  PickingProductNextTo(): Promise<void> {
    this.IsPickingProduct = false
    return this.#next()
  }

  leave(): void {
    this.IsPickingProduct = false
    this.run.leave()
  }

  async #next(leaving?: Leaving<TaskLine>): Promise<void> {
    this.run.next(leaving)
    if (this.run.infoProduct) return
    this.app.alert(walkDone, 'success')
    await this.#rules.ended()
  }
}
