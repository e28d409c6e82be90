import type { Life } from '@/app/Life'
import { joined } from '@/lib/joined'

/** again: another run follows after the period. stop: none does by itself. */
export type Next = 'again' | 'stop'

/**
 * Work that comes back: each run starts a period after the last one ended. Who asks for a run while there is one joins
 * it. After the end of `life` a run still finishes, but no other follows.
 */
export class Cycle {
  #disarm = () => {}

  constructor(
    readonly life: Life,
    readonly period: number,
    readonly work: () => Promise<Next>,
  ) {}

  readonly run = joined(async () => {
    this.#disarm()
    let next: Next = 'again'
    try {
      next = await this.work()
    } catch (error) {
      // null: a request brought no answer, which has been recorded.
      if (error !== null) console.error(error)
    }
    if (next === 'again') this.#disarm = this.life.after(this.period, () => void this.run())
  })
}
