import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { bufferAlias } from '../../shared/line/bufferAlias'
import { Pallet } from '../../shared/pallet/Pallet'
import { putChecks, stockChecks, takeChecks } from '../../shared/quantity/quantityChecks'
import { ProvedEntry } from '../../shared/take/ProvedEntry'
import { dateMissing, PutEntry, type EntryRules } from '../../shared/take/PutEntry'
import type { Share } from '../../shared/take/takes'
import type { HandBack } from '../handover/payloads'
import { besideTask } from '../handover/taskRows'
import { FindSameProductInPallet, handedBackLoad, spreadPallet, suggestedLoad, type Load } from './spreadPallet'

// A code doesn't say what was put of its rows before, so a handed-back task is held to no remainder until it is chosen
// from the pallet.
const straightPut: EntryRules = { work: 'châm', cap: 'datesFilled', checks: stockChecks }
const cappedPut: EntryRules = { work: 'châm', cap: 'onConfirming', checks: putChecks }

/** What the driver's pallet brings, and the load of it that is at hand. */
export class PalletLoads extends Part {
  /** A load stays in it until its put is stored, so that going back loses none. */
  ListProductInPallet: Load[] = []
  /** The load at hand, and the boxes of its take and its put. Each is there from its step on. */
  load!: Load
  take!: PutEntry
  put!: ProvedEntry
  /** The load was chosen from the list, and didn't come from its take. */
  isChosen = false
  /** The list as it will be after the put. */
  #rest: Load[] = []
  readonly #gate: Gate
  readonly #pallet: Pallet

  constructor(app: App, gate: Gate) {
    super(app)
    this.#gate = gate
    this.#pallet = new Pallet(app)
  }

  /** Lists the handed-back task and what else its pallet can serve, as far as the driver confirmed them. Gives the task. */
  async read(handBack: HandBack): Promise<Load> {
    const storeId = this.app.root.globals!.STOREINFO!.storeIDField
    const task = handedBackLoad(handBack, storeId)
    const upToDate = await this.#gate.openAtOnce()
    const suggested = upToDate ? await this.#pallet.suggestionsIfAny(task.total, upToDate) : []
    const others = besideTask(suggested, handBack, storeId)
    const loads = [task, ...others.map(suggestedLoad)]
    const confirmed = handBack.listProductGroupInPallet
    this.ListProductInPallet = confirmed?.length ? spreadPallet(loads, confirmed) : loads
    return task
  }

  openTake(load: Load): void {
    const cap = load.isHandedBack && load.shares.length > 1 ? 'datesFilled' : 'onConfirming'
    this.load = load
    this.take = new PutEntry(this.app, load, { work: 'lấy', cap, checks: takeChecks })
  }

  /** Goes on from the take of the first load to its put. False, and a text for the worker, when the take is refused. */
  confirmTake(): boolean {
    const take = this.take.confirmed()
    if (!take) return false
    const taken = { ...this.load, shares: take.shares, alias: bufferAlias(this.app.settings.bufferAreas, take.total) }
    const rest = this.ListProductInPallet.slice(1)
    this.ListProductInPallet = [taken, ...rest]
    this.#openPut(taken, rest, false)
    return true
  }

  /** What a count names of the take. Null, and a text for the worker, when one of several dates has no quantity. */
  skippedShares(): Share[] | null {
    const shares = this.take.skippedShares
    if (!this.take.hasDates || shares.every(({ quantity }) => quantity > 0)) return shares
    this.app.alert(dateMissing('châm'))
    return null
  }

  /** The reserve shelf was counted: the take is tried again against that stock, as it was typed. */
  counted(FROMLOCATIONINSTOCKQUANTITY: number): void {
    const { load, take } = this
    const shares = take.lines.map((line) => ({ row: line.row, quantity: take.quantityOf(line) }))
    this.openTake({ ...load, shares, total: { ...load.total, FROMLOCATIONINSTOCKQUANTITY } })
  }

  choose(index: number): void {
    const { chosen, rest } = FindSameProductInPallet(this.ListProductInPallet, index)
    this.#openPut(chosen, rest, true)
  }

  /** A share as its message names it: with its own date, and as the suggested quantity that of the whole load. */
  named({ row, quantity }: Share): Share {
    return { row: { ...this.load.total, EXPIREDDATE: row.EXPIREDDATE }, quantity }
  }

  /** The put is stored. */
  putAway(): void {
    this.ListProductInPallet = this.#rest
  }

  #openPut(load: Load, rest: Load[], isChosen: boolean): void {
    this.load = load
    this.put = new ProvedEntry(this.app, load, load.isHandedBack && !isChosen ? straightPut : cappedPut)
    this.isChosen = isChosen
    this.#rest = rest
  }
}
