import { reactive } from 'vue'
import type { Life } from './Life'
import { ReactiveState } from './ReactiveState'

/** Tells how much of a work is done, from 0 to 1. */
export type Progress = (fraction: number) => void

/** The works beside which the page stays in use. The start page draws a thin bar while there are any. */
export class LoadingBar extends ReactiveState {
  private readonly works = new Set<{ fraction?: number }>()

  get isOn(): boolean {
    return this.works.size > 0
  }

  /** How far the latest work has come that tells it. */
  get fraction(): number | undefined {
    return [...this.works].findLast((work) => work.fraction !== undefined)?.fraction
  }

  /** Shows the bar until `run` has ended, on every way out, or `life` has. */
  async during<T>(life: Life, run: (progress: Progress) => Promise<T>): Promise<T> {
    const work = reactive<{ fraction?: number }>({})
    const end = () => void this.works.delete(work)
    this.works.add(work)
    const takeBack = life.atEnd(end)
    try {
      return await run((fraction) => (work.fraction = fraction))
    } finally {
      end()
      takeBack()
    }
  }
}
