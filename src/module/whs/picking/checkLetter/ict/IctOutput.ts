import type { App } from '@/app/App'
import { belongingTo } from '@/app/belongingTo'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import type { Transfer } from '@/module/whs/data/picking/operations/output'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { PrinterChoice } from '@/module/whs/shared/printing/PrinterChoice'
import type { OutputRun } from '../../shared/output/OutputRun'
import type { LetterOrder } from '../order/LetterOrder'
import type { ServerWait } from '../order/ServerWait'
import type { Pallets } from '../pallets/Pallets'
import type { ImeiMemory } from '../proofs/ImeiMemory'
import { transferPapers } from './transferPapers'

const askEvery = 6_000
/** The last order that was output so. It outlasts the page: an order that has left must not be packed after a restart. */
const lastOutput = 'lastIctOutput'

export interface IctRules {
  job: Pick<LetterOrder, 'code' | 'areas'>
  imeis: ImeiMemory
  wait: ServerWait
  printers: PrinterChoice
  output: OutputRun
  pallets: Pallets
}

/** The output of an ICT store: the server outputs the whole order by itself, and makes transfers of it. */
export class IctOutput extends Part {
  /** Shown by `TransferList.vue` until the picker is done with them. */
  lstVoucherConcern: Transfer[] | null = null
  /** The order on the screen has been output so. */
  isOut = belongingTo(
    () => this.#rules.job.code,
    () => this.app.$localstorage.get(lastOutput) === this.#rules.job.code,
  )
  readonly #rules: IctRules

  constructor(app: App, rules: IctRules) {
    super(app)
    this.#rules = rules
  }

  /** "XUẤT HÀNG CHO KHO ICT" */
  readonly OutProductICT = joined(async (): Promise<void> => {
    const { job, imeis, wait, printers, output, pallets } = this.#rules
    if (!(await this.app.confirm('Xác nhận xuất hàng cho kho ICT?'))) return
    imeis.forgetScans()
    const made = await this.#ExcuteOutProductICT().catch((failure) => this.app.alert(failureText(failure)))
    wait.end()
    if (!made) return
    output.clear()
    output.hasLeft = job.areas.isDone
    pallets.left()
    this.app.$localstorage.set(lastOutput, job.code)
    this.isOut = true
    const { lstVoucherConcern, lstStoreChangeID } = made
    this.lstVoucherConcern = lstVoucherConcern
    // Where they aren't listed by themselves, the transfers name them too.
    const ids = lstStoreChangeID.length > 0 ? lstStoreChangeID : lstVoucherConcern.map((one) => one.StoreChangeID)
    await printers.printAtOnce(transferPapers(this.app, ids.join(',')))
  })

  /** "In lại" always asks for the printer. */
  reprint({ StoreChangeID }: Transfer): Promise<void> {
    const { printers } = this.#rules
    return printers.GetStoreLinuxPrinter(transferPapers(this.app, StoreChangeID))
  }

  /** Asks for as long as the server is at work. Rejects with its refusal. */
  async #ExcuteOutProductICT() {
    const app = this.app
    const fields = { strRequestPickupID: this.#rules.job.code, strUsername: app.root.UserName }
    for (;;) {
      const reply = await app.busy(app.use(PickingProductFactory).OutProductICT(fields), 'Đang xuất hàng…')
      if (reply.isError) throw reply.message
      if (reply.data) return reply.data
      this.#rules.wait.begin('Đang xuất hàng. Vui lòng đợi trong giây lát, thời gian xử lý:')
      await app.life.wait(askEvery)
    }
  }
}
