import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { Part } from '@/app/Part'
import { Turns } from '@/lib/Turns'
import { failed, type Failed } from '@/services/servers/failed'
import { OldProductService } from '../shared/OldProductService'
import { scratchStates, type OldProductRecord } from '../shared/records'
import { photoSlots, type PhotoSlot } from './photoSlots'

export interface OldProductInfo extends OldProductRecord {
  /** The scratch state in words, and its code: a text once the user has picked it. */
  STATUS?: string
  STATEID?: number | string | null
  ACCESSORYLIST?: string | null
}

/** One device as the server last reported it. */
export class ShownDevice extends Part {
  oldProductInfo: OldProductInfo | null = null
  oldProductImages: PhotoSlot[] = []
  readonly #reads = new Turns()

  constructor(
    app: App,
    readonly oldid: string,
    readonly siteid: string,
  ) {
    super(app)
  }

  /**
   * What is shown stays until all has come, so that the page doesn't jump to its top after every photo. False when it
   * couldn't be had.
   */
  loadInfo(): Promise<boolean> {
    return this.#reads.take(async () => {
      const device = await this.app.busy(this.#read(), 'Đang tải thông tin máy…')
      if (device === failed) {
        this.app.alert(networkText)
        return false
      }
      const faulty = this.oldProductImages.filter(({ ISIMAGEERROR }) => ISIMAGEERROR).map(({ IMAGEID }) => IMAGEID)
      this.oldProductInfo = device.info
      this.oldProductImages = device.slots.map((slot) => ({ ...slot, ISIMAGEERROR: faulty.includes(slot.IMAGEID) }))
      return true
    })
  }

  async #read(): Promise<{ info: OldProductInfo | null; slots: PhotoSlot[] } | Failed> {
    const service = this.app.use(OldProductService)
    const found = await service.getOldProductInfo({ intOldID: this.oldid })
    if (found === failed) return failed
    const info: OldProductInfo | undefined = found[0]
    if (!info) return { info: null, slots: [] }
    const identity = { strProductCode: info.PRODUCTCODE.trim(), strIMEI: info.IMEI.trim() }
    const onWeb = await service.getWebOldProductInfo(identity)
    if (onWeb === failed) return failed
    const [web] = onWeb
    if (!web) return { info, slots: [] }
    info.STATUS = scratchStates[String(web.IMEISTATUSID)] ?? info.STATUS
    info.STATEID = web.IMEISTATUSID
    info.ACCESSORYLIST = web.ACCESSORIESINCLUDES

    const strUserLogin = this.app.root.user?.username
    const photos = await service.GetOldProductsImage({ intOldID: this.oldid, strUserLogin })
    return photos === failed ? failed : { info, slots: photoSlots(photos) }
  }
}
