import type { Life } from '@/app/Life'

/**
 * Work that comes back: each run starts a period after the last one ended. A run may be asked for while there is one;
 * the work itself keeps them apart. After the end of `life` a run still finishes, but no other follows.
 */
export class Cycle {
  #disarm = () => {}

  constructor(
    readonly life: Life,
    readonly period: number,
    readonly work: () => Promise<void>,
  ) {}

  async run(): Promise<void> {
    this.#disarm()
    try {
      await this.work()
    } catch (error) {
      // null: a request brought no answer, which has been recorded.
      if (error !== null) console.error(error)
    }
    this.#disarm()
    this.#disarm = this.life.after(this.period, () => void this.run())
  }
}
