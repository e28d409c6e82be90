import { Part } from '@/app/Part'
import type { Suggestion } from '../../shared/rows/suggestions'

interface UsedCode {
  code: string
  /** What was put under it, as the worker reads it. */
  puts: string[]
}

const key = 'usedHandBacks'
/** A driver's phone shows one code at a time, so the last few are all that can come again. */
const remembered = 20

/**
 * The hand-backs under which this phone has booked a put. A code has no number of its own: a second pallet may bring the
 * very same one, and an interrupted pallet goes on with it. So the worker is asked, not refused.
 */
export class UsedHandBacks extends Part {
  has(code: string): boolean {
    return this.#stored().some((used) => used.code === code)
  }

  /** False when the code was used, and the worker leaves it at that. */
  async mayTake(code: string): Promise<boolean> {
    const puts = this.#stored().find((used) => used.code === code)?.puts
    return (
      !puts || this.app.confirm(`Mã QR này đã châm: ${puts.join(', ')}. Không châm lại hàng đã châm. Vẫn tiếp tục?`)
    )
  }

  add(code: string, { PRODUCTNAME, TOLOCATIONSYMBOL }: Suggestion): void {
    const stored = this.#stored()
    const before = stored.find((used) => used.code === code)
    const puts = [...new Set([...(before?.puts ?? []), `${PRODUCTNAME} (${TOLOCATIONSYMBOL})`])]
    this.app.$localstorage.setObject(
      key,
      [...stored.filter((used) => used !== before), { code, puts }].slice(-remembered),
    )
  }

  #stored(): UsedCode[] {
    return this.app.$localstorage.getObject<UsedCode[]>(key) ?? []
  }
}
