import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { WorkMessage } from '@/module/offlineapp/queue/queuedMessage'
import { feedback, type Feedback } from '@/module/whs/shared/feedback'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { notQueued, withRestartAdvice } from '@/module/whs/shared/withRestartAdvice'
import ChangeReasonsDialog from '../../../shared/reasons/ChangeReasonsDialog.vue'
import { shelfEmptyReport, wrongPacksReport } from '../../../shared/reasons/pickReports'
import { PickRecorder } from '../../../shared/run/PickRecorder'
import type { CodeKind } from '../codeKind'
import { sharesOf, tooMuch, type TaskShare } from './overPick'
import { emptyShelfMessage, taskMessages } from './taskMessages'
import type { Task } from './tasks'

export const notUpdated = 'Lỗi cập nhật dữ liệu trên ứng dụng'

/** What the picks of one walk have in common. */
export interface WalkTerms {
  kind: CodeKind
  toLocation: number
  mayOverPick: boolean
  /** What was picked on it so far. */
  picked: TaskShare[]
}

/** What was recorded: a pick, or only that the shelf is empty. Null: nothing, and the task stays. */
export type Recorded = TaskShare[] | 'emptyShelf' | null

/** From "Xác nhận" to the recorded pick: the checks, the reasons for taking less, and what follows from them. */
export class TaskConfirmation extends Part {
  readonly #log: ServerLog
  readonly #report: Feedback
  readonly #recorder = new PickRecorder(this.app)
  /** The task whose shelf was reported empty. The count goes with its pick, however often that is tried, and no other. */
  #emptied: Task | undefined

  constructor(app: App, log: ServerLog) {
    super(app)
    this.#log = log
    this.#report = feedback(app, (reason) => log(notQueued, reason, 'PushMessage'))
  }

  async ConfirmQuantity(task: Task, terms: WalkTerms): Promise<Recorded> {
    // A box that was emptied holds a text.
    const picked = task.TotalQuantity || 0
    const tooLittle = `Số lượng thực lấy (${picked}) không được nhỏ hơn 1.`
    const refusal = picked < 0 ? tooLittle : tooMuch(task, picked, terms.mayOverPick, terms.picked)
    if (refusal) return this.#refuse(refusal)
    if (picked < task.Quantity) {
      const isShelfEmpty = await this.#isShelfEmpty(task)
      if (isShelfEmpty === undefined) return null
      if (isShelfEmpty) {
        if (picked === 0)
          return (await this.#record([], [emptyShelfMessage(this.app, task.lines[0]!)])) ? 'emptyShelf' : null
        this.#emptied = task
        if (picked < 1) return this.#refuse(tooLittle)
      }
    }
    const shares = sharesOf(task, picked, terms.picked)
    if (typeof shares === 'string') return this.#refuse(shares)
    const messages = taskMessages(this.app, { ...terms, shares, isstockcount: this.#emptied === task })
    return (await this.#record(shares, messages)) ? shares : null
  }

  /** Asks why less is taken, and reports each reason. Undefined: the picker goes back to the quantity. */
  async #isShelfEmpty(task: Task): Promise<boolean | undefined> {
    const given = await this.app.questions.ask(ChangeReasonsDialog, {
      change: 'điều chỉnh số lượng lấy hàng',
      product: task.ProductName,
      offered: { shelfEmpty: true, wrongPacks: false },
    })
    if (!given) return
    if (given.wrongPacks) this.#report(wrongPacksReport(task, given.note), task)
    if (given.shelfEmpty) this.#report(shelfEmptyReport(task), task)
    return given.shelfEmpty === true
  }

  async #refuse(text: string): Promise<null> {
    await this.app.tell(text)
    return null
  }

  async #record(shares: TaskShare[], messages: WorkMessage[]): Promise<boolean> {
    try {
      return await this.#recorder.record(shares, messages)
    } catch (failure) {
      const inLines = shares.length > 0 && (await this.#recorder.whatFailed(shares, messages)) === 'lines'
      const [text, step] = inLines ? [notUpdated, 'UpdateAllocatedProduct'] : [notQueued, 'PushMessage']
      this.app.alert(withRestartAdvice(text))
      this.#log(text, failure, step)
      return false
    }
  }
}
