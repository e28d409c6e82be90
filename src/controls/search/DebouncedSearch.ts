import { ReactiveState } from '@/app/ReactiveState'
import { failed, type Failed } from '@/services/servers/failed'

export interface SearchRules<Row> {
  /** Asks for the rows; null when there is no list to show. */
  find: (text: string) => Promise<Row[] | null | Failed>
  /** Told why a search was rejected; the rows then stay. Without it `hasFailed` tells, and they go. */
  tellFailure?: (reason: unknown) => void
  /** A search that fails or finds none leaves the rows. */
  keepsRows?: true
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
  /** The last search got no answer, and nobody has told so. */
  hasFailed = false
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
    const { find, tellFailure, keepsRows } = this.#rules
    const rows = await find(text).catch((reason: unknown) => {
      if (!tellFailure) return failed
      if (turn === this.#latest) tellFailure(reason)
      return this.rows
    })
    if (turn !== this.#latest) return
    this.hasFailed = rows === failed
    const found = rows === failed ? null : rows
    if (found?.length || !this.rows?.length || !keepsRows) this.rows = found
    this.searching = false
  }

  /** Hides the list; whatever is still asked for or on its way no longer counts. For the end of a page too. */
  close(): void {
    this.#stop()
    this.rows = null
    this.searching = this.hasFailed = false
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
