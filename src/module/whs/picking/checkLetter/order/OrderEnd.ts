import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { GreenBoxes } from '../../shared/boxes/GreenBoxes'
import { forgetLines } from '../../shared/orders/forgetLines'
import type { LetterOutput } from '../output/LetterOutput'
import type { AreaCompletion } from './AreaCompletion'
import type { LetterOrder } from './LetterOrder'
import { pickupTypes, type OrderSettings } from './OrderSettings'
import type { ScreenSettings } from './ScreenSettings'
import type { ServerWait } from './ServerWait'

const retryAfter = 3_000

export interface OrderEndRules {
  job: LetterOrder
  gate: Gate
  config: ScreenSettings
  settings: OrderSettings
  boxes: GreenBoxes
  completion: AreaCompletion
  wayOut: LetterOutput
  wait: ServerWait
}

/** The end of an order: the device forgets its work, and the picker's areas are completed. */
export class OrderEnd extends Part {
  readonly #rules: OrderEndRules

  constructor(app: App, rules: OrderEndRules) {
    super(app)
    this.#rules = rules
  }

  /** "KẾT THÚC LỆNH CHIA". After a wait for either queue, and after such a list, it has to be pressed again. */
  readonly ClearAll = joined(async (): Promise<void> => {
    const { job, gate, boxes, wayOut } = this.#rules
    if (!(await wayOut.letsOrderEnd())) return
    if (!(await gate.open({ repeated: true })) || !(await job.agreesToFinish())) return
    if (!this.#isRequest) {
      if (await forgetLines(this.app)) await this.#release()
    } else if (await this.#UpdatePickingUserFinishRP()) {
      // The goods are at their waiting line now, and need no seals to get there.
      boxes.forgetUse(job.code)
      boxes.forget()
      // The server has closed the request, so its areas go back whatever becomes of the lines.
      await Promise.all([this.#release(), forgetLines(this.app)])
    }
  })

  /** The server has to close it. */
  get #isRequest(): boolean {
    const { config, settings } = this.#rules
    return config.isPickingRP || settings.requestPickupType === pickupTypes.affiliate
  }

  /** Asks for as long as the server is still moving the picks to the waiting line. */
  async #UpdatePickingUserFinishRP(): Promise<boolean> {
    const app = this.app
    const { job, wait } = this.#rules
    const fields = {
      strVoucherConcern: job.StoreChangeOrderID,
      strRequestPickupID: job.code,
      strUsername: app.root.UserName,
      strStoreIDs: app.root.globals!.STOREINFO!.storeIDField,
    }
    const ask = () =>
      answerOf(app, app.use(PickingProductFactory).UpdatePickingUserFinishRP(fields), 'Đang kết thúc lệnh chia…')
    let reply = await ask()
    while (reply?.IsError && reply.Message?.includes('retry')) {
      wait.begin(
        'Đang chuyển dữ liệu lấy hàng ra line chờ. Vui lòng đợi trong giây lát và không tắt app, thời gian xử lý:',
      )
      await app.life.wait(retryAfter)
      reply = await ask()
    }
    wait.end()
    if (reply?.IsError) app.alert(failureText(reply))
    return reply !== undefined && !reply.IsError
  }

  #release(): Promise<void> {
    const { job, completion } = this.#rules
    job.forgetOtherScreens()
    return completion.CheckCompleAndUnlockLocationByUsername('finish')
  }
}
