import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { notCounted } from '@/module/whs/data/picking/operations/stock'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { consentOf } from '@/module/whs/shared/answerOf'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import type { LetterRun } from './LetterRun'
import ShelfCountDialog from './ShelfCountDialog.vue'

/** A shelf from which nothing could be taken is counted to 0, at once and not through the queue. */
export class ShelfCount extends Part {
  readonly #run: LetterRun
  readonly #gate: Gate

  constructor(app: App, run: LetterRun, gate: Gate) {
    super(app)
    this.#run = run
    this.#gate = gate
  }

  /** "Báo hết hàng": is the shelf empty, or only this device missing? */
  async ask(): Promise<void> {
    this.#run.prompter.silence()
    const isEmpty = await this.app.questions.ask(ShelfCountDialog, { stop: this.#run.stop })
    if (isEmpty) await this.StockCountQuantity()
    else if (isEmpty === false) await this.#run.passOver()
  }

  async StockCountQuantity(): Promise<void> {
    if (this.#run.comesToOthersHere) return this.#goOn()
    const { root } = this.app
    const { LocationID, LocationSymbol, ProductID, ProductName } = this.#run.stop
    const count = {
      ToLocationID: Math.trunc(LocationID),
      strLocationSymbol: LocationSymbol!,
      intToStoreID: root.globals!.STOREINFO!.storeIDField,
      strProductID: ProductID,
      decQuantity: 0,
      strUsername: root.UserName,
      strProductName: ProductName,
    }
    if (!root.IsOnline) return this.app.alert(notCounted(count))
    // Picks that came after the count would find their shelf empty, and be refused.
    if (!(await this.#gate.open({ refusal: () => notCounted(count) }))) return
    const request = this.app.use(PickingProductFactory).StockCountProductInLocation(count)
    if (!(await consentOf(this.app, request, 'Đang kiểm kệ về 0…'))) return
    await this.#goOn()
  }

  #goOn(): Promise<void> {
    this.#run.CancelPickProduct()
    return this.#run.tookNothing()
  }
}
