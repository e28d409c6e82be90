import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { inFramedList, inFramedListOrAll } from '@/lib/framedList'
import type { LockedAreasReply } from '@/module/whs/data/picking/operations/orders'
import type { ScreenSettings } from './ScreenSettings'

/** Kinds of pickup requests. */
export const pickupTypes = { ordinary: 0, express: 300, affiliate: 301 }

/** How the order on the screen is picked, as the answer with its areas says. */
export class OrderSettings extends Part {
  /** The last answer, for what is read as it came. */
  reply: Omit<LockedAreasReply, 'IsError'> = {}
  requestPickupType = pickupTypes.ordinary
  /** An online order, also an affiliate's. */
  isOnline = false
  /** Its box goes on to packing in place of an output. */
  isPutPackageAndQCTool = false
  /** The store's brand picks named batches. */
  isBatchNoBrand = false
  /** Green boxes are sealed. */
  IsActiveSealPackage = false
  readonly #screen: ScreenSettings

  constructor(app: App, screen: ScreenSettings) {
    super(app)
    this.#screen = screen
  }

  /** Devices are picked one serial number at a time, with a hardware scanner. */
  get IsICTStoreID(): boolean {
    return inFramedList(this.reply.strICTStoreID, this.#store.storeIDField)
  }

  /** No check letters are asked for, and no serial number for a line that names none. */
  get IsListBranchStoreID(): boolean {
    return inFramedList(this.reply.strListBranchStoreID, this.#store.storeIDField)
  }

  /** Every unit goes into a green box, also whole packs. */
  get isTransitment(): boolean {
    return this.isPutPackageAndQCTool || Boolean(this.reply.isTransitment)
  }

  /** All goods of the store pass a quality check. */
  get checksQuality(): boolean {
    return this.#store.CompanyID === 1 || this.isBatchNoBrand
  }

  /** The goods go to packing on a pallet, without a voucher. */
  get isPackingRoute(): boolean {
    return this.checksQuality || this.isOnline
  }

  /** The picker isn't asked: every pallet goes to QC. */
  get IsQCPalletUser(): boolean {
    return this.#isAmongCheckers(this.reply.strQCPalletUsers)
  }

  /** The picker may choose to go without QC, but has to show that the pallet has passed all the same. */
  get IsQCPalletConfirmUser(): boolean {
    return this.#isAmongCheckers(this.reply.strQCPalleConfirmtUsers)
  }

  /** The goods leave on a pallet with a code. */
  get isPrintPalletCode(): boolean {
    return (Boolean(this.reply.isPrintPalletCode) || this.checksQuality) && !this.isPutPackageAndQCTool
  }

  /** Brand 8 outputs each green box as soon as it is full, and shows when goods expire. */
  get outputsEachBox(): boolean {
    return this.#store.BrandID === 8
  }

  get isExpress(): boolean {
    return this.reply.requestRouteType === 'FROMORDERSUPERSPEED'
  }

  /** An order that goes on to packing can neither leave nor end before all of it is picked. */
  get isUnfinishedForPacking(): boolean {
    return this.isPutPackageAndQCTool && !this.reply.isDonePickAll
  }

  /** What the picker is asked after the last stop. */
  get finishQuestion(): string {
    if (this.isUnfinishedForPacking) return 'Chưa lấy hết sản phẩm trong đơn?'
    const step = this.isPutPackageAndQCTool ? 'chuyển đóng gói' : this.checksQuality ? 'QC sản phẩm' : 'XUẤT HÀNG'
    return `Đã hoàn tất lấy hàng! Bạn có muốn tiến hành ${step}?`
  }

  apply(reply: LockedAreasReply): void {
    const { root } = this.app
    const { storeIDField, BrandID } = this.#store
    const screen = this.#screen
    const [order] = reply.objStoreCageBO ?? []
    if (order?.VoucherConcern !== this.reply.objStoreCageBO?.[0]?.VoucherConcern) this.forgetOrder()
    this.reply = reply
    if (reply.isStoreEcommerce) screen.isStoreEcommerce = true
    if (reply.isStoreAffiliate && inFramedListOrAll(reply.strUserAffiliateButton, root.UserName))
      screen.isStoreAffiliate = true
    this.isBatchNoBrand ||=
      inFramedList(reply.lstBatchNoBrandIDs, BrandID) && inFramedListOrAll(reply.lstBatchNoStoreIDs, storeIDField)
    this.IsActiveSealPackage ||= inFramedListOrAll(root.strActiveSealPackageStore, storeIDField)
    if (!order) return
    this.requestPickupType = order.requestpickuptype
    this.isOnline ||= this.#goesToPacking
    this.isPutPackageAndQCTool ||= this.#goesToPacking
  }

  /** The next order must not be taken for one of the same kind. */
  forgetOrder(): void {
    this.requestPickupType = pickupTypes.ordinary
    this.isOnline = this.isPutPackageAndQCTool = false
  }

  #isAmongCheckers(users: string | undefined): boolean {
    const isInStore = inFramedListOrAll(this.reply.strQCPalletStoreIDs, this.#store.storeIDField)
    return isInStore && inFramedListOrAll(users, this.app.root.UserName)
  }

  get #goesToPacking(): boolean {
    const { isStoreEcommerce, isStoreAffiliate } = this.#screen
    return isStoreEcommerce || (isStoreAffiliate && this.requestPickupType === pickupTypes.affiliate)
  }

  get #store() {
    return this.app.root.globals!.STOREINFO!
  }
}
