import { ReactiveState } from '@/app/ReactiveState'

export interface SearchRules<Row> {
  /** Asks for the rows; null or undefined when there is no answer to show. */
  find: (text: string) => Promise<Row[] | null | undefined>
  /** Told of a search that failed; the rows then stay. Without it they go. */
  failed?: (reason: unknown) => void
  /** Milliseconds after the last key; 500 when absent. */
  delay?: number
  /** Shortest text that is searched, without blanks around it; 2 when absent. */
  minimum?: number
}

/** Rows for what someone types: asks once typing pauses and shows only the latest answer. */
export class DebouncedSearch<Row> extends ReactiveState {
  text = ''
  /** Null: no list to show. */
  rows: Row[] | null = null
  searching = false
  readonly #rules: SearchRules<Row>
  #timer: ReturnType<typeof setTimeout> | undefined
  #latest = 0

  constructor(rules: SearchRules<Row>) {
    super()
    this.#rules = rules
  }

  /** For every change of the text. */
  typed(): void {
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => void this.search(), this.#rules.delay ?? 500)
  }

  /** Asks at once. A text that is too short hides the list. */
  async search(): Promise<void> {
    const text = this.text.trim()
    if (text.length < (this.#rules.minimum ?? 2)) return this.close()
    this.#stop()
    const turn = this.#latest
    this.searching = true
    const { find, failed } = this.#rules
    const rows = await find(text).catch((reason: unknown) => {
      if (!failed) return null
      if (turn === this.#latest) failed(reason)
      return this.rows
    })
    if (turn !== this.#latest) return
    this.rows = rows ?? null
    this.searching = false
  }

  /** Hides the list; whatever is still asked for or on its way no longer counts. For the end of a page too. */
  close(): void {
    this.#stop()
    this.rows = null
    this.searching = false
  }

  /** Empties the box as well. */
  clear(): void {
    this.text = ''
    this.close()
  }

  #stop(): void {
    clearTimeout(this.#timer)
    this.#latest++
  }
}
