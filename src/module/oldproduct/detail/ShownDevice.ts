import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { Turns } from '@/lib/Turns'
import { failed, type Failed } from '@/services/servers/failed'
import { OldProductService } from '../shared/OldProductService'
import { scratchStates, Status, type OldProductRecord } from '../shared/records'
import { photoSlots, type PhotoSlot } from './photoSlots'

export interface OldProductInfo extends OldProductRecord {
  /** The scratch state in words, and its code: a text once the user has picked it. */
  STATUS?: string
  STATEID?: number | string | null
  ACCESSORYLIST?: string | null
}

interface Reading {
  info: OldProductInfo | null
  slots: PhotoSlot[]
  /** The facts of the web shop or the photos got no answer. */
  isPartial: boolean
}

/** One device as the server last reported it. */
export class ShownDevice extends Part {
  oldProductInfo: OldProductInfo | null = null
  oldProductImages: PhotoSlot[] = []
  /** All of it, or its state, accessories or photos are still missing: nobody changes or judges it without. */
  isPartial = false
  readonly #reads = new Turns()

  constructor(
    app: App,
    readonly oldid: string,
    readonly siteid: string,
  ) {
    super(app)
  }

  /** Nothing of it can be changed or deleted. Its photos can be marked as faulty, and an empty slot still takes one. */
  get isApproved(): boolean {
    return this.oldProductInfo?.STATUSID === Status.approved
  }

  /**
   * What is shown stays until all has come, so that the page doesn't jump to its top after every photo. Only where nothing
   * whole is shown a part will do. False when not all of it could be had.
   */
  loadInfo(): Promise<boolean> {
    return this.#reads.take(async () => {
      const device = await this.app.busy(this.#read(), 'Đang tải thông tin máy…')
      if (device === failed || (device.isPartial && this.oldProductInfo && !this.isPartial)) {
        if (this.oldProductInfo) this.app.alert(networkText)
        else this.isPartial = true
        return false
      }
      const faulty = this.oldProductImages.filter(({ ISIMAGEERROR }) => ISIMAGEERROR).map(({ IMAGEID }) => IMAGEID)
      this.isPartial = device.isPartial
      this.oldProductInfo = device.info
      // A colleague may have rejected it meanwhile: then no box shows the marks.
      const isFaulty = ({ IMAGEID }: PhotoSlot) => this.isApproved && faulty.includes(IMAGEID)
      this.oldProductImages = device.slots.map((slot) => ({ ...slot, ISIMAGEERROR: isFaulty(slot) }))
      return !device.isPartial
    })
  }

  async #read(): Promise<Reading | Failed> {
    const service = this.app.use(OldProductService)
    const found = await service.getOldProductInfo({ intOldID: this.oldid })
    if (found === failed) return failed
    const info: OldProductInfo | undefined = found[0]
    if (!info) return { info: null, slots: [], isPartial: false }
    // Televisions and others have none.
    info.IMEI ??= ''
    const identity = { strProductCode: info.PRODUCTCODE.trim(), strIMEI: info.IMEI.trim() }
    const onWeb = await service.getWebOldProductInfo(identity)
    if (onWeb !== failed) {
      const [web] = onWeb
      if (!web) return { info, slots: [], isPartial: false }
      info.STATUS = scratchStates[String(web.IMEISTATUSID)] ?? info.STATUS
      info.STATEID = web.IMEISTATUSID
      info.ACCESSORYLIST = web.ACCESSORIESINCLUDES
    }
    const strUserLogin = this.app.root.user?.username
    const photos = await service.GetOldProductsImage({ intOldID: this.oldid, strUserLogin })
    const slots = photos === failed ? [] : photoSlots(photos)
    return { info, slots, isPartial: onWeb === failed || photos === failed }
  }
}
