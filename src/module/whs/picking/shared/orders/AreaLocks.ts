import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { AreaRow, ShortProduct } from '@/module/whs/data/picking/records'
import { consentOf } from '@/module/whs/shared/answerOf'
import { reportShortage } from '../reasons/skipReport'
import { idsOf, type AreaList } from './AreaList'

export const notUnlocked = 'Bị lỗi khi mở xóa khu vực lấy hàng'
const withReason = (failure: unknown) => notUnlocked + JSON.stringify(failure)

/** Gives back the areas that the server keeps for the picker. True: it has agreed, and they show as free. */
export class AreaLocks extends Part {
  readonly #areas: AreaList
  readonly #orders: () => string[]

  /** `orders`: codes of the orders that the areas are kept for. */
  constructor(app: App, areas: AreaList, orders: () => string[]) {
    super(app)
    this.#areas = areas
    this.#orders = orders
  }

  /** `failed` words a request that brought no answer. */
  async UnlockLocation(areas: AreaRow[], failed = withReason): Promise<boolean> {
    const request = this.#factory.UnlockLocation({ ...this.#ofPicker, listParentLocationID: idsOf(areas) })
    const areFree = await this.#agreed(request, failed)
    if (areFree) this.#areas.free(areas)
    return areFree
  }

  /** Nothing can be had in the ticked areas: the server gets them back and learns what is missing, whatever it answers. */
  async giveBackEmpty(missing: ShortProduct[], failed?: (failure: unknown) => string): Promise<void> {
    const ticked = this.#areas.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    const unlocked = this.UnlockLocation(ticked, failed)
    for (const goods of missing)
      reportShortage(this.app, { ...goods, ExpiredDate: null, VoucherConcern: this.#orders()[0]! })
    await unlocked
  }

  /** All that the picker holds. */
  async UnlockLocationByUsername(): Promise<boolean> {
    if (this.#orders().length === 0) {
      this.app.alert('Không lấy được thông tin lệnh chia. Vui lòng kiểm tra lại!')
      return false
    }
    const areFree = await this.#agreed(this.#factory.UnlockLocationByUser(this.#ofPicker))
    if (areFree) this.#areas.free(this.#areas.own)
    return areFree
  }

  async #agreed(request: Promise<{ IsError?: boolean }>, failed = withReason): Promise<boolean> {
    return (await consentOf(this.app, request, 'Đang trả khu vực…', failed)) !== undefined
  }

  get #ofPicker() {
    return { strUsername: this.app.root.UserName, strVoucherConcern: this.#orders().join(',') }
  }

  get #factory(): PickingProductFactory {
    return this.app.use(PickingProductFactory)
  }
}
