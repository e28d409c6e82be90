/*
 * Loads two lists for the store chosen on the device and moves a job from the waiting one to the
 * employee's own. The constructor starts the first load; `RefreshSO` repeats it, and
 * `LoadMoreSOByUser` extends only the own list. Taking a job goes through one `SingleWrite`, whose
 * check for success reloads both lists and looks for the job among the employee's rows. Totals
 * come from the loaded rows, not from a separate request.
 */
import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { PagedList } from '@/controls/lists/PagedList'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { SellingStore } from '@/services/session/SellingStore'
import { PhoneStickerService, type StickerSOInfo } from '../shared/PhoneStickerService'

/**
 * Serves both as the page size that is asked for and as the divisor in `ishowmore`; the two must
 * stay equal.
 */
const intRecNum = 10

/** The store's devices that wait for their sticker, and those that the employee has taken today. */
export class PhoneStickerController extends Screen {
  /** The store chosen on this device, not the session's. */
  readonly storeId = this.app.use(SellingStore).chosen?.storeIDField.toString()
  /** Comes as one page. */
  readonly waiting = new PagedList<StickerSOInfo>(1)
  readonly own = new PagedList<StickerSOInfo>(1)
  readonly #service = this.app.use(PhoneStickerService)
  readonly #receipt = new SingleWrite(this.app)

  constructor(app: PageApp) {
    super(app)
    void this.RefreshSO()
  }

  get TotalAllSo(): number {
    return totalOf(this.waiting.rows)
  }

  get TotalSo(): number {
    return totalOf(this.own.rows)
  }

  /**
   * With 20 records and two pages, 20 / 10 = 2 is not above 2, so nothing more is offered.
   */
  get ishowmore(): boolean {
    return this.TotalSo / intRecNum > this.own.pages
  }

  async RefreshSO(): Promise<void> {
    const intStoreID = this.storeId
    if (!intStoreID) return
    await Promise.all([
      this.waiting.load(() => this.#service.SearchSOInputIMEI({ intStoreID })),
      this.own.load((page) => this.#GetSOByUser(intStoreID, page)),
    ])
  }

  async LoadMoreSOByUser(): Promise<void> {
    await this.own.more()
  }

  /** The employee takes the device for sticking. */
  async UpdateReceiveInfo(row: StickerSOInfo): Promise<void> {
    await this.#receipt.submit({
      question: `Bạn có chắc nhận dán ${row.APPLYPRODUCTNAME ?? row.IMEI}?`,
      cover: 'Đang nhận dán…',
      send: () =>
        this.#service.UpdateReceiveInfo({
          strSaleOrderID: row.SALEORDERID,
          intInputIMEIID: row.INPUTIMEIID,
          strUserName: this.#account,
          intSaleOrderTypeID: row.SALEORDERTYPEID,
        }),
      once: `sticker job ${row.INPUTIMEIID} of ${this.#account}`,
      // The reloaded list decides whether the job was taken, so a lost answer needn't be taken for
      // a failed write.
      isDone: () => this.#isOwn(row),
    })
  }

  async #isOwn({ INPUTIMEIID }: StickerSOInfo): Promise<boolean | undefined> {
    await this.RefreshSO()
    // Undefined, unlike false, means that the list couldn't tell.
    if (this.own.hasFailed) return void this.app.alert(networkText)
    return this.own.rows.some((row) => row.INPUTIMEIID === INPUTIMEIID)
  }

  get #account(): string | undefined {
    return this.root.user?.data?.UserName
  }

  #GetSOByUser(intStoreID: string, intPageNum: number) {
    const page = { intStoreID, strUserName: this.#account, intRecNum, intPageNum }
    return this.#service.SearchSOInputIMEIByUserName(page)
  }
}

/** As the latest page tells it. */
function totalOf(rows: StickerSOInfo[]): number {
  // Searched from the end because rows of a later page carry the newer total; without such a row
  // it is 0.
  return Number(rows.findLast(({ TOTALRECORD }) => TOTALRECORD)?.TOTALRECORD ?? 0)
}
