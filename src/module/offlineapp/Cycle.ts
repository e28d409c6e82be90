import type { Life } from '@/app/Life'

/** again: run again after the period. stop: never by itself. */
export type Next = 'again' | 'stop'

/**
 * Work that comes back: each run starts a period after the last one ended. There is one run at a time; who asks for
 * another meanwhile joins it. After the end of `life` a run still finishes, but no other follows.
 */
export class Cycle {
  #running: Promise<void> | undefined
  #disarm = () => {}

  constructor(
    readonly life: Life,
    readonly period: number,
    readonly work: () => Promise<Next>,
  ) {}

  run(): Promise<void> {
    return (this.#running ??= this.#once())
  }

  async #once(): Promise<void> {
    this.#disarm()
    let next: Next = 'again'
    try {
      next = await this.work()
    } catch (error) {
      console.error(error)
    }
    this.#running = undefined
    if (next === 'again') this.#disarm = this.life.after(this.period, () => void this.run())
  }
}
