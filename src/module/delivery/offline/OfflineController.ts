import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { base64Of } from '@/lib/base64'
import { takeStorePhoto } from '@/services/phone/takeStorePhoto'
import { OnlineApp } from '@/services/session/OnlineApp'
import { EvidenceStore, notWrittenText } from '../shared/evidence/EvidenceStore'
import { newRecord, newShot, type ImageBO, type Stage, type StatusBO } from '../shared/evidence/records'
import { isSameOrder } from '../shared/portal/rows'
import { locatingText, PositionLine } from './PositionLine'
import { cameraFailure, type Profile } from './profiles'

/** The latitude and longitude of a photo for which no position was found. */
const noPosition = -2

/** Photos with a position, taken where the network is weak or missing. Nothing is sent from here. */
export class OfflineController extends Screen {
  readonly position = new PositionLine(this.app)
  /** The records of the folder that hold a photo or a serial number. */
  records: (StatusBO & { ImageBO: ImageBO })[] = []
  /** The folder has been read. */
  isshow = false
  /** Resolves then. */
  readonly loaded: Promise<void>

  constructor(
    app: PageApp,
    readonly profile: Profile,
  ) {
    super(app)
    void this.position.getLocationFunc()
    this.loaded = this.#LoadDeliveryImageOffline()
  }

  /** Photos and serial numbers, of one order or of all. */
  imagesOf(code?: string): ImageBO[] {
    return this.records
      .filter(({ SaleOrderID }) => !code || isSameOrder(code, SaleOrderID))
      .map(({ ImageBO }) => ImageBO)
  }

  /** `code`: the order; a warranty visit has none. */
  async TakePhotoOffline(stage: Stage, code?: string): Promise<void> {
    const { app, root, profile } = this
    if (profile.needsNewPosition) Object.assign(root.myLatLng, { lat: noPosition, lng: noPosition })
    if (!(await app.busy(this.position.getLocationFunc(), locatingText))) return
    const picture = await takeStorePhoto(app, cameraFailure)
    if (!picture) return
    try {
      const isKept = picture.size > 0 && (await app.busy(this.#keepPhoto(picture, stage, code), 'Đang lưu hình…'))
      if (!isKept) app.alert(notWrittenText)
    } catch (error) {
      app.errorLog.AddErrorLocal(profile.failure.caption, String(error), '')
      app.alert(profile.failure.text)
    }
  }

  async DeleteDeliveryImageOffline(Filename: string): Promise<void> {
    try {
      if (!(await this.#evidence.removePhoto(this.profile.kind, Filename))) return this.app.alert('Có lỗi khi xóa!')
      this.records = this.records.filter(({ ImageBO }) => ImageBO.Filename !== Filename)
    } catch (error) {
      this.#unreadable(error)
    }
  }

  RetunToWebApp(): void {
    this.app.use(OnlineApp).openWhenOnline()
  }

  /** Writes a record and shows it; false when it could not be written. */
  protected async keep(StatusID: number, code: string | undefined, ImageBO: ImageBO): Promise<boolean> {
    const record = newRecord({ StatusID, SaleOrderID: code?.toUpperCase() ?? 0, DeliveryID: 0, ImageBO })
    const isWritten = await this.#evidence.CreateFile(record, this.profile.kind)
    if (isWritten) this.records.push({ ...record, ImageBO })
    return isWritten
  }

  get #evidence() {
    return this.app.use(EvidenceStore)
  }

  async #keepPhoto(picture: Blob, { StatusID, TypeID }: Stage, code?: string): Promise<boolean> {
    const { lat, lng } = this.root.myLatLng
    return this.keep(StatusID, code, { ImageData: await base64Of(picture), lat, lng, ...newShot(0, TypeID) })
  }

  /** A folder that can't be read doesn't keep the worker from taking new photos. */
  async #LoadDeliveryImageOffline(): Promise<void> {
    try {
      await this.#evidence.sweep(this.profile.kind)
      const records = await this.#evidence.readAll(this.profile.kind)
      this.records = records.flatMap(({ ImageBO, ...record }) => (ImageBO ? [{ ...record, ImageBO }] : []))
    } catch (error) {
      this.#unreadable(error)
    }
    this.isshow = true
  }

  #unreadable(error: unknown): void {
    this.app.errorLog.AddErrorLocal('fail error', String(error), '')
    this.app.alert('Có lỗi trong qua trình đọc file!')
  }
}
