import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { reopenWhen } from '@/app/reopenWhen'
import { Screen } from '@/app/Screen'
import { day, isToday } from '@/lib/dates'
import { isSame } from '@/lib/isSame'
import { mayLeavePhotos } from '@/services/phone/mayLeavePhotos'
import { failed, type Failed } from '@/services/servers/failed'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { PublicAddress } from './PublicAddress'
import { ReviewSheet } from './ReviewSheet'
import { StoreReviewService, type StoreReviewStore } from './StoreReviewService'

/** Finds the store in which the user stands, asks whether it may be reviewed today, and files the review. */
export class StoreReviewController extends Screen {
  /** One for a store manager, several for an area manager. */
  stores: StoreReviewStore[] = []
  /** One that is chosen later is neither located nor checked. */
  store: StoreReviewStore | null = null
  sheet = new ReviewSheet(this.app)
  showLoading = true
  /** The user may still file a review today. */
  userIsValid = true
  /** The device is in no store that the user may review. */
  userError = false
  /** It is not known which store that is, or whether the user may review it. */
  hasFailed = false
  /** The last review has reached the server. */
  isSaved = false
  readonly #service = this.app.use(StoreReviewService)
  readonly #username = this.root.user?.username
  readonly #saving = new SingleWrite(this.app)
  #ip = ''
  /** The store of the last check. */
  #checked: StoreReviewStore | null = null
  #positionId = 0

  constructor(app: PageApp) {
    super(app)
    // Whether the user may file a review was asked for that day.
    const openedOn = new Date()
    reopenWhen(app, () => !isToday(openedOn) && !this.#areUnsaved && app.working.count === 0)
    void this.open()
  }

  get disabledSelectStore(): boolean {
    return this.stores.length < 2
  }

  async save(): Promise<void> {
    const { store, sheet } = this
    if (!store || !sheet.isComplete) return
    const send = () =>
      this.#service.AddStoreReview4C({
        intStoreId: store.StoreID,
        intTotalPoint: sheet.totalScore,
        strIp: this.#ip,
        intPositionID: this.#positionId,
        strUserLogin: this.#username,
        objStoreReviewData: sheet.reviewText,
      })
    const question = sheet.unmarked
      ? `Còn ${sheet.unmarked} tiêu chí chưa chấm, sẽ tính là "Không đạt". Bạn vẫn muốn lưu?`
      : undefined
    // Of a store that was only chosen, the right may have been used up before.
    const isChecked = this.#checked !== null && isSame(store, this.#checked, ['StoreID'])
    this.isSaved = await this.#saving.submit({
      question,
      send,
      cover: 'Đang lưu…',
      done: [1, '1'],
      failure: 'Lưu không thành công',
      // The right to it is given by the day.
      once: `review of store ${store.StoreID} by ${this.#username} on ${day(new Date())}`,
      isDone: isChecked ? () => this.#isUsedUp(store) : undefined,
    })
    if (!this.isSaved) return
    this.sheet = new ReviewSheet(this.app)
    await (isChecked ? this.#loadSheet() : this.#begin(store))
  }

  mayLeave(): Promise<boolean> {
    const photos = { areSaving: this.#saving.isRunning, areUnsaved: this.#areUnsaved }
    return mayLeavePhotos(this.app, photos, 'Bài chấm điểm')
  }

  /** Marks or photos that can still be saved. */
  get #areUnsaved(): boolean {
    const isBegun = this.sheet.Criterias.some(({ isPass, ImageName }) => isPass !== undefined || ImageName)
    return this.userIsValid && isBegun
  }

  /** Also once more after it failed. */
  async open(): Promise<void> {
    this.showLoading = true
    this.hasFailed = false
    const store = await this.#locate()
    if (store && store !== failed) return this.#begin(store)
    this.hasFailed = store === failed
    this.showLoading = false
  }

  /** The store to begin with; null when there is none. */
  async #locate(): Promise<StoreReviewStore | null | Failed> {
    const strIP = await this.app.use(PublicAddress).find()
    if (!strIP) {
      this.app.alert('error')
      this.userError = true
      return null
    }
    this.#ip = strIP
    const stores = await this.#service.getStoreOfUser({ strUserName: this.#username })
    if (stores === failed) return failed
    this.stores = stores
    if (stores.length === 0) return null
    const own = stores.length === 1 ? stores[0]! : null
    this.store = own

    const found = await this.#service.getStoreByIP({ strIP })
    if (found === failed) return failed
    const [here] = found
    this.userError = !here || (own !== null && own.StoreName !== here.STORENAME)
    if (!here || this.userError) return null
    this.store = own ?? { StoreID: here.StoreID, StoreName: here.STORENAME }
    return this.store
  }

  async #begin(store: StoreReviewStore): Promise<void> {
    this.hasFailed = !(await this.#check(store))
    if (!this.hasFailed) await this.#loadSheet()
  }

  async #loadSheet(): Promise<void> {
    if (this.userIsValid) await this.sheet.load()
  }

  /** The day's review has reached the server. */
  async #isUsedUp(store: StoreReviewStore): Promise<boolean | undefined> {
    if (await this.#check(store)) return !this.userIsValid
    this.app.alert(networkText)
  }

  /** Asks whether the user may file a review now. False when that isn't known. */
  async #check(store: StoreReviewStore): Promise<boolean> {
    const strStoreId = store.StoreID
    this.showLoading = true
    const strUserLogin = this.#username
    const found = strUserLogin ? await this.#service.checkUserIsValid({ strStoreId, strUserLogin }) : []
    this.showLoading = false
    if (found === failed) return false
    this.#checked = store
    const [status] = found
    this.userIsValid = String(status?.IsAllow).toLowerCase() === 'true'
    this.#positionId = parseInt(String(status?.PositionId))
    return true
  }
}
