import type { App } from '@/app/App'
import type { LocalStorage } from '@/app/LocalStorage'
import type { OutputLine } from '@/module/whs/data/picking/records'
import type { WordedMove } from '../../shared/output/StandbyMove'

interface AskedMove {
  /** Order and product of each line. */
  goods: string[]
  move: WordedMove
}

const storedMoves = 'askedMoves'

/**
 * The moves of goods for which a voucher was asked. One that is still here when its goods are to leave again got no
 * answer: the server may have made its voucher, and then makes no other. So they outlast the page.
 */
export class AskedMoves {
  readonly #storage: LocalStorage
  #asked: AskedMove[]

  constructor(app: App) {
    this.#storage = app.$localstorage
    this.#asked = this.#storage.getObject(storedMoves) ?? []
  }

  of(lines: OutputLine[]): WordedMove | undefined {
    return this.#asked.find(isFor(lines))?.move
  }

  /** In the place of what was asked for these lines before. */
  keep(lines: OutputLine[], move: WordedMove): void {
    this.#store([...this.#without(lines), { goods: goodsOf(lines), move }])
  }

  forget(lines: OutputLine[]): void {
    this.#store(this.#without(lines))
  }

  #without(lines: OutputLine[]): AskedMove[] {
    const isAsked = isFor(lines)
    return this.#asked.filter((asked) => !isAsked(asked))
  }

  #store(asked: AskedMove[]): void {
    this.#asked = asked
    this.#storage.setObject(storedMoves, asked)
  }
}

function goodsOf(lines: OutputLine[]): string[] {
  return lines.map(({ DevisionCode, ProductID }) => `${DevisionCode.trim()} ${ProductID.trim()}`)
}

function isFor(lines: OutputLine[]): (asked: AskedMove) => boolean {
  const wanted = goodsOf(lines)
  return ({ goods }) => goods.some((one) => wanted.includes(one))
}
