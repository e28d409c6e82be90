import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { Latest } from '@/lib/Latest'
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
  readonly #latest = new Latest()

  constructor(
    app: App,
    readonly oldid: string,
    readonly siteid: string,
  ) {
    super(app)
  }

  /** What is shown stays until all has come, so that the page doesn't jump to its top after every photo. */
  async load(): Promise<void> {
    const { info, slots } = await this.#latest.take(this.app.busy(this.#read(), 'Đang tải thông tin máy…'))
    this.oldProductInfo = info ?? null
    this.oldProductImages = slots ?? []
  }

  async #read(): Promise<{ info?: OldProductInfo; slots?: PhotoSlot[] }> {
    const service = this.app.use(OldProductService)
    const info: OldProductInfo | undefined = (await service.getOldProductInfo({ intOldID: this.oldid }))?.[0]
    if (!info) return {}
    const identity = { strProductCode: info.PRODUCTCODE.trim(), strIMEI: info.IMEI.trim() }
    const web = (await service.getWebOldProductInfo(identity))?.[0]
    if (!web) return { info }
    info.STATUS = scratchStates[String(web.IMEISTATUSID)] ?? info.STATUS
    info.STATEID = web.IMEISTATUSID
    info.ACCESSORYLIST = web.ACCESSORIESINCLUDES

    const strUserLogin = this.app.root.user?.username
    const photos = strUserLogin && (await service.GetOldProductsImage({ intOldID: this.oldid, strUserLogin }))
    return { info, slots: photos ? photoSlots(photos) : [] }
  }
}
