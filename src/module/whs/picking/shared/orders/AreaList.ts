import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { inFramedList } from '@/lib/framedList'
import { isSame } from '@/lib/isSame'
import type { AreaRow } from '@/module/whs/data/picking/records'
import { keptUnlessRefused } from './keptUnlessRefused'

/** As requests name areas: "3,7". */
export function idsOf(areas: AreaRow[]): string {
  return areas.map(({ LOCATIONID }) => LOCATIONID).join(',')
}

/** The areas in which an order can be picked, and those that the picker ticks. Shown by `AreaChoice.vue`. */
export class AreaList extends Part {
  /** In the server's order. */
  lstParentLocation: AreaRow[] = []
  /** Something may have been picked since: what is left in them isn't known before they are loaded again. */
  isOutdated = false
  /** "TẤT CẢ" is ticked. Ticks of single areas don't change it. */
  AllAreas = { IsCheck: false }
  /** User whose locks are this picker's own; null where areas aren't locked. */
  lockedFor: string | null = null
  readonly #sparesOthers: boolean

  /** `sparesOthers`: "TẤT CẢ" leaves the areas of colleagues alone. Else they are ticked along, and the server decides. */
  constructor(app: App, { sparesOthers = false } = {}) {
    super(app)
    this.#sparesOthers = sparesOthers
  }

  /** With `lockedFor`, a user name, the areas that this user has locked come ticked, and those of others are off. */
  load(areas: AreaRow[], lockedFor: string | null = null): void {
    this.lstParentLocation = areas.map((area) => {
      // Servers may pad a user name, or write it as a number.
      const USERLOCK = String(area.USERLOCK ?? '').trim()
      const holder = lockedFor === null ? '' : USERLOCK
      return {
        ...area,
        ...(area.USERLOCK && { USERLOCK }),
        ISCHECK: Boolean(holder) && holder === lockedFor?.trim(),
        DISABLE: Boolean(holder) && holder !== lockedFor?.trim(),
      }
    })
    this.lockedFor = lockedFor?.trim() ?? null
    this.AllAreas.IsCheck = false
    this.isOutdated = false
  }

  /** What is ticked now stays so after `load`, but for what colleagues hold by then, so that the next press starts. */
  async tickAgain(load: () => Promise<void>): Promise<void> {
    const ticked = this.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    await load()
    for (const area of this.lstParentLocation)
      area.ISCHECK = !area.DISABLE && ticked.some((one) => isSame(one, area, ['LOCATIONID']))
  }

  /** Those that the server keeps for this picker. */
  get own(): AreaRow[] {
    return this.lstParentLocation.filter(({ USERLOCK }) => USERLOCK && USERLOCK === this.lockedFor)
  }

  /**
   * For the request by which the server locks the ticked areas and says what to take there. The list knows it from then
   * on, also when it can't be loaded again: whoever finds nothing to take there has to give them back.
   */
  async keepTicked<Reply extends { IsError: boolean }>(request: Promise<Reply>): Promise<Reply> {
    const reply = await keptUnlessRefused(request, () => this.#holdTicked())
    this.isOutdated ||= !reply.IsError
    return reply
  }

  #holdTicked(): void {
    const holder = { USERLOCK: this.lockedFor, FULLNAME: this.app.root.globals!.currentUser!.FullName }
    for (const area of this.lstParentLocation) if (area.ISCHECK && !area.USERLOCK) Object.assign(area, holder)
  }

  /** The server keeps these for the picker no more. Those of colleagues stay theirs. */
  free(areas: AreaRow[]): void {
    const isFree = { ISCHECK: false, USERLOCK: '', FULLNAME: '', LOCKEDDATE: '' }
    for (const area of areas) if (area.USERLOCK === this.lockedFor) Object.assign(area, isFree)
  }

  /** After "TẤT CẢ" has changed. */
  CheckAllAreas(): void {
    for (const area of this.lstParentLocation)
      if (!(this.#sparesOthers && area.DISABLE)) area.ISCHECK = this.AllAreas.IsCheck
  }

  /** Nothing is left to pick in any of them. */
  get isDone(): boolean {
    return this.lstParentLocation.every((area) => area.ISDONE)
  }

  /** The ticked areas; null, and a text for the picker, when one lies in a store that is not among `strStoreIDs`. */
  ticked(strStoreIDs: string): AreaRow[] | null {
    const areas = this.lstParentLocation.filter((area) => area.ISCHECK)
    const foreign = areas.findIndex((area) => !inFramedList(`,${strStoreIDs},`, area.STOREID))
    if (foreign < 0) return areas
    const symbols = areas
      .slice(0, foreign + 1)
      .map((area) => area.LOCATIONSYMBOL)
      .join(',')
    this.app.alert(
      `Khu vực ${symbols} không nằm trong kho làm việc ${strStoreIDs}. ` +
        'Vui lòng chọn lại đúng kho làm việc hoặc quét lại mã lấy hàng.',
    )
    return null
  }

  /** The same for a step that needs at least one. */
  chosen(strStoreIDs: string): AreaRow[] | null {
    const areas = this.ticked(strStoreIDs)
    if (areas?.length !== 0) return areas
    this.app.alert('Vui lòng chọn vị trí đi lấy hàng.')
    return null
  }
}
