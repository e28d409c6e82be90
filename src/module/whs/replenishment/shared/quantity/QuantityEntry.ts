import { Part } from '@/app/Part'
import { entered, numberOf, type Typed } from './quantityChecks'

/** One quantity in base units, as the worker types it into `QuantityBox.vue`. */
export class QuantityEntry extends Part {
  Quantity: Typed = 0
  #most = Infinity

  /** Proposes a quantity. The box takes no more than `most`. */
  begin(quantity: number, most: number): void {
    this.Quantity = quantity
    this.#most = most
  }

  /** For every change of the box. */
  CheckQuantity(): void {
    if (!(numberOf(this.Quantity) > this.#most)) return
    this.app.alert('Vui lòng không lấy quá số lượng yêu cầu!')
    this.Quantity = this.#most
  }

  /** The quantity, 0 too. Null, and a text for the worker, when the box is empty or holds a minus. */
  confirmed(): number | null {
    const quantity = numberOf(this.Quantity)
    const refusal = entered(quantity)
    if (refusal) this.app.alert(refusal)
    return refusal ? null : quantity
  }
}
