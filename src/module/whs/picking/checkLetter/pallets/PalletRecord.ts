import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { LineOutputReply } from '@/module/whs/data/picking/operations/output'
import { queueServerCalls } from '@/module/whs/shared/serverLog/queueServerCalls'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'
import { withRestartAdvice } from '@/module/whs/shared/withRestartAdvice'
import type { LetterOrder } from '../order/LetterOrder'
import type { OrderSettings } from '../order/OrderSettings'
import { handOffWork } from './handOffWork'
import type { PalletCodes } from './PalletCodes'

/** Milliseconds after the storing: the picker sees what comes next, and may go on or leave for the QC page. */
const shownAfter = 500
const sentAfter = 2_500

const failures = {
  qc: { text: 'Lỗi khi lưu dữ liệu đồng bộ cho QC', entry: 'Lỗi đồng bộ ghi nhận QC', step: 'StartQC' },
  noQc: {
    text: 'Lỗi đồng bộ ghi nhận pallet không QC',
    entry: 'Lỗi đồng bộ ghi nhận pallet không QC',
    step: 'SavePackageButNoQC',
  },
}

export interface RecordRules {
  job: LetterOrder
  codes: PalletCodes
  settings: OrderSettings
  log: ServerLog
}

/** Tells the server of the current pallet, by a queued message, and keeps the order's output with it on the device. */
export class PalletRecord extends Part {
  /** The last output of the order on the screen, if it goes to a waiting line. */
  responsecache: LineOutputReply | undefined
  readonly #rules: RecordRules

  constructor(app: App, rules: RecordRules) {
    super(app)
    this.#rules = rules
  }

  /** False, and a text for the picker, when it wasn't stored. `show` follows soon, and the end when it could be sent. */
  queue(way: keyof typeof failures, show: () => void): Promise<boolean> {
    return this.app.busy(this.#queue(way, show), 'Đang ghi nhận pallet…')
  }

  async #queue(way: keyof typeof failures, show: () => void): Promise<boolean> {
    const app = this.app
    const { job, codes, settings, log } = this.#rules
    const { isOnline, isPackingRoute: goesToPacking } = settings
    const isQC = way === 'qc'
    const pallet = {
      code: codes.PalletCode,
      order: job.code.trim(),
      isQC,
      isReused: codes.isReused,
      isOnline,
      goesToPacking,
    }
    try {
      const work = handOffWork(pallet, app.root.UserName, app.root.globals!.STOREINFO!)
      await queueServerCalls(app, work, () => codes.handedOver(isQC, this.responsecache))
    } catch (failure) {
      const { text, entry, step } = failures[way]
      app.alert(withRestartAdvice(text))
      log(entry, failure, step)
      return false
    }
    await app.life.wait(shownAfter)
    show()
    await app.life.wait(sentAfter - shownAfter)
    return true
  }
}
