import { PutEntry } from './PutEntry'
import type { Take } from './takes'

/** Boxes that count only once a scan or a letter has proved the product or the shelf. */
export class ProvedEntry extends PutEntry {
  isProved = false

  prove(): void {
    this.isProved = true
  }

  override confirmed(): Take | null {
    return this.isProved ? super.confirmed() : null
  }
}
