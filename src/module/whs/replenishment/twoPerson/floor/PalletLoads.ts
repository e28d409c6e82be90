import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { sum } from '@/lib/exact'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { bufferAlias } from '../../shared/line/bufferAlias'
import { Pallet } from '../../shared/pallet/Pallet'
import { putChecks, stockChecks, takeChecks } from '../../shared/quantity/quantityChecks'
import { ProvedEntry } from '../../shared/take/ProvedEntry'
import { dateMissing, PutEntry, type EntryRules } from '../../shared/take/PutEntry'
import { quantityOf, type Share } from '../../shared/take/takes'
import type { HandBack } from '../handover/payloads'
import { besideTask } from '../handover/taskRows'
import { FindSameProductInPallet, handedBackLoad, spreadPallet, suggestedLoad, type Load } from './spreadPallet'

// A code doesn't say what was put of its rows before, so a handed-back task is held to no remainder until it is chosen
// from the pallet.
const straightPut: EntryRules = { work: 'châm', cap: 'datesFilled', checks: stockChecks }
const cappedPut: EntryRules = { work: 'châm', cap: 'onConfirming', checks: putChecks }

/** A load and how much of it was taken. */
export interface LoadTake {
  load: Load
  take: PutEntry
}

/** A load and how much of it is put. */
export interface LoadPut {
  load: Load
  put: ProvedEntry
  /** It was chosen from the list, and didn't come from its take. */
  isChosen: boolean
  /** The list as it will be after the put. */
  rest: Load[]
}

/** What the driver's pallet brings. */
export class PalletLoads extends Part {
  /** A load stays in it until its put is stored, so that going back loses none. */
  ListProductInPallet: Load[] = []
  readonly #gate: Gate
  readonly #pallet = new Pallet(this.app)

  constructor(app: App, gate: Gate) {
    super(app)
    this.#gate = gate
  }

  /** Lists the handed-back task and what else its pallet can serve, as far as the driver confirmed them. Gives the task. */
  async read(handBack: HandBack): Promise<Load> {
    const storeId = this.app.root.globals!.STOREINFO!.storeIDField
    const task = handedBackLoad(handBack, storeId)
    const upToDate = await this.#gate.openIfOnline()
    const suggested = upToDate ? await this.#pallet.suggestionsIfAny(task.total, upToDate) : []
    const others = besideTask(suggested, handBack, storeId)
    const loads = [task, ...others.map(suggestedLoad)]
    const confirmed = handBack.listProductGroupInPallet
    this.ListProductInPallet = confirmed?.length ? spreadPallet(loads, confirmed) : loads
    const brought = sum(confirmed ?? [], ({ QUANTITY }) => QUANTITY)
    if (!upToDate && brought > sum(this.ListProductInPallet, quantityOf))
      this.app.alert(
        'Chưa tải được các sản phẩm khác trên pallet. Khi có mạng, hãy quét lại mã QR để châm tiếp. Nhờ xe nâng giữ mã QR.',
        'notice',
      )
    return task
  }

  openTake(load: Load): LoadTake {
    const cap = load.isHandedBack && load.shares.length > 1 ? 'datesFilled' : 'onConfirming'
    return { load, take: new PutEntry(this.app, load, { work: 'lấy', cap, checks: takeChecks }) }
  }

  /** From the take of the first load to its put. Undefined, and a text for the worker, when the take is refused. */
  confirmTake({ load, take }: LoadTake): LoadPut | undefined {
    const confirmed = take.confirmed()
    if (!confirmed) return undefined
    const alias = bufferAlias(this.app.settings.bufferAreas, confirmed.total)
    const taken = { ...load, shares: confirmed.shares, alias }
    const rest = this.ListProductInPallet.slice(1)
    this.ListProductInPallet = [taken, ...rest]
    return this.#openPut(taken, rest, false)
  }

  /** What a count names of the take. Null, and a text for the worker, when one of several dates has no quantity. */
  skippedShares({ take }: LoadTake): Share[] | null {
    if (!take.hasDates || take.lines.every(take.isFilled, take)) return take.skippedShares
    this.app.alert(dateMissing('châm'))
    return null
  }

  /** The reserve shelf was counted: the take is tried again against that stock, as it was typed. */
  counted({ load, take }: LoadTake, FROMLOCATIONINSTOCKQUANTITY: number): LoadTake {
    const shares = take.lines.map((line) => ({ row: line.row, quantity: take.quantityOf(line) }))
    return this.openTake({ ...load, shares, total: { ...load.total, FROMLOCATIONINSTOCKQUANTITY } })
  }

  choose(index: number): LoadPut {
    const { chosen, rest } = FindSameProductInPallet(this.ListProductInPallet, index)
    return this.#openPut(chosen, rest, true)
  }

  /** The put is stored. */
  putAway({ rest }: LoadPut): void {
    this.ListProductInPallet = rest
  }

  #openPut(load: Load, rest: Load[], isChosen: boolean): LoadPut {
    const put = new ProvedEntry(this.app, load, load.isHandedBack && !isChosen ? straightPut : cappedPut)
    return { load, put, isChosen, rest }
  }
}

/** A share as its message names it: with its own date, and as the suggested quantity that of the whole load. */
export function named({ total }: Load, { row, quantity }: Share): Share {
  return { row: { ...total, EXPIREDDATE: row.EXPIREDDATE }, quantity }
}
