import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import type { SuggestedLine } from '@/module/whs/data/picking/operations/output'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { OutputLine } from '@/module/whs/data/picking/records'
import { answerOf, consentOf } from '@/module/whs/shared/answerOf'
import type { SupportUsers } from '@/module/whs/shared/support/SupportUsers'
import { getWorkStore } from '@/module/whs/shared/workStores'
import type { OrderJob } from '../orders/OrderJob'
import { findLocation, type LookupTexts } from './findLocation'
import { isPackageOf } from './isPackageOf'
import type { OutputRun } from './OutputRun'

/** The lines that a picker may choose, by their `ZoneType`. */
const zones = {
  opening: { type: 10, refusal: 'Siêu thị khai trương vui lòng quét Line chờ khai trương' },
  sub: {
    type: 8,
    refusal: 'Vị trí bạn vừa quét không phải line chờ phụ. Vui lòng quét line chờ phụ còn trống, xin cảm ơn!',
  },
}

export interface WaitingLineRules {
  job: Pick<OrderJob, 'codes' | 'OutputLocationID'>
  helpers: Pick<SupportUsers, 'strUserSupListID'>
  /** The lines on other floors are right too. Else only the suggested one is. */
  takesFloors?: boolean
  /** What the picker reads, where a screen has its own words: of the look-up, and when the line's entry isn't answered. */
  lookup?: LookupTexts
  unregistered?: () => string
}

/**
 * The waiting line of an output: one that the server suggests or, for a shop that opens and as a sub line, one that the
 * picker chooses. Shown by `LineScan.vue`.
 */
export class WaitingLine extends Part {
  /** The line; 0 and empty while an opening shop has none. */
  LocationID = 0
  LocationSymbol = ''
  GateSymbol = ''
  IsOpeningStore = false
  /** Lines on which the order has goods already. */
  ListLocationSymbol: string[] = []
  /** Where there are any, the goods go to one of these. */
  ListSuggestMultiFloor: SuggestedLine['ListSuggestMultiFloor'] = []
  /** The picker has turned down the suggested line. */
  IsActiceScanSubLine = false
  readonly #output: OutputRun
  readonly #rules: WaitingLineRules

  constructor(app: App, output: OutputRun, rules: WaitingLineRules) {
    super(app)
    this.#output = output
    this.#rules = rules
  }

  /** The picker has scanned the line to which the goods are booked. */
  get isProved(): boolean {
    return Boolean(this.LocationID && this.LocationSymbol) && this.#output.outputLocation === this.LocationSymbol.trim()
  }

  /** From the answer that brought the output. */
  suggest(line: SuggestedLine | undefined): void {
    this.LocationID = line?.LocationID ?? 0
    this.LocationSymbol = line?.LocationSymbol ?? ''
    this.GateSymbol = line?.GateSymbol ?? ''
    this.IsOpeningStore = line?.IsOpeningStore ?? false
    this.ListLocationSymbol = line?.ListLocationSymbol ?? []
    this.ListSuggestMultiFloor = (this.#rules.takesFloors && line?.ListSuggestMultiFloor) || []
  }

  /** The goods may go to any of these. */
  get suggested(): SuggestedLine['ListSuggestMultiFloor'] {
    const { LocationID, LocationSymbol, GateSymbol, ListSuggestMultiFloor: floors } = this
    return floors.length > 0 ? floors : [{ LocationID, LocationSymbol, GateSymbol }]
  }

  /** After a scan of the suggested line. */
  CheckLine(): void {
    const scanned = this.suggested.find((line) => line.LocationSymbol.trim() === this.#output.outputLocation.trim())
    if (scanned) {
      this.LocationID = scanned.LocationID
      this.LocationSymbol = scanned.LocationSymbol
      this.GateSymbol = scanned.GateSymbol
      return
    }
    this.#output.outputLocation = ''
    const symbols = this.suggested.map(({ LocationSymbol }) => LocationSymbol).join(' hoặc ')
    this.app.alert('Quét line chờ không đúng. Vui lòng quét lại line chờ ' + symbols)
  }

  /** After a scan of a line that the picker has chosen. */
  async InsertLine(): Promise<void> {
    const symbol = this.#output.outputLocation
    if (!symbol) return this.app.alert('Vui lòng quét vị trí.')
    if (!(await this.app.confirm(`Bạn muốn đưa các kiện hàng vô line chờ ${symbol}?`))) return
    const id = await this.#register(symbol)
    if (id) Object.assign(this, { LocationID: id, LocationSymbol: symbol })
    else if (id === null) this.#output.outputLocation = ''
  }

  /** Takes the order off its line. True when the picker has no line any more, and is to scan a sub line or to start anew. */
  async changeTo(line: 'sub' | 'main'): Promise<boolean> {
    if (this.LocationID > 0) {
      const request = this.app.use(PickingProductFactory).UpdateVoucherConcernLine({
        strVoucherConcern: this.#rules.job.codes[0]!.trim(),
        ToLocationID: this.LocationID,
        strLocationSymbol: this.LocationSymbol,
        strUsername: this.app.root.UserName,
      })
      if (!(await consentOf(this.app, request, 'Đang đổi line chờ…'))) return false
    }
    Object.assign(this, { IsActiceScanSubLine: line === 'sub', LocationID: 0, LocationSymbol: '' })
    this.#output.outputLocation = ''
    return true
  }

  /** What a voucher's request says of the way of its lines to this line. */
  moveOf(lines: OutputLine[]) {
    const { job, helpers } = this.#rules
    return {
      // The last first.
      lstPackageDetail: this.#output.lstPackageDetail.filter(isPackageOf(lines)).reverse(),
      FromLocationID: job.OutputLocationID,
      ToLocationID: this.LocationID,
      SupportUser: helpers.strUserSupListID,
    }
  }

  /** The line's id once the server knows that the first order stands there. Null: it can't. Undefined: no answer. */
  async #register(strLocationSymbol: string): Promise<number | null | undefined> {
    const found = await findLocation(this.app, strLocationSymbol, this.#rules.lookup)
    if (!found) return found
    const zone = this.IsActiceScanSubLine ? zones.sub : zones.opening
    if (found.ZoneType !== zone.type) return this.#refuse(zone.refusal)
    const request = this.app.use(PickingProductFactory).LineInsert({
      strStoreIDs: getWorkStore(this.app)!,
      strVoucherConcern: this.#rules.job.codes[0]!,
      strLocationSymbol,
      strUsername: this.app.root.UserName,
    })
    const reply = await answerOf(this.app, request, 'Đang ghi nhận line chờ…', this.#rules.unregistered)
    if (reply?.IsError) return this.#refuse(failureText(reply))
    return reply && (reply.LocationID ?? null)
  }

  #refuse(text: string): null {
    this.app.alert(text)
    return null
  }
}
