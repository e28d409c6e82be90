/*
 * Loads a campaign with its two lists of materials, attaches new photos to them and sends all as
 * one report. The constructor starts `load`, and `state` turns ready only when each part has come.
 * Photos are kept on the material objects themselves, from which `save` builds its texts.
 * `hasUnsaved` and the running write together decide in `mayLeave` whether the page may close.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { jpegSource } from '@/lib/base64'
import { mayLeavePhotos } from '@/services/phone/mayLeavePhotos'
import { takeBase64Photo } from '@/services/phone/takeStorePhoto'
import { failed } from '@/services/servers/failed'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { POSMService, type PosmCampaign, type PosmItem, type PosmReportEntry } from '../shared/POSMService'

export interface Material extends PosmItem {
  /** Taken on this visit, as Base64. */
  photo?: string
}

/** The photo report of one campaign. */
export class POSMDetailController extends Screen {
  state: 'loading' | 'ready' | 'failed' = 'loading'
  PosmObj: PosmCampaign | undefined = undefined
  /** The materials in the store, and those outside. */
  PosmStore: Material[] = []
  PosmtExCommunication: Material[] = []
  /**
   * Ends with a slash once loaded; `picture` appends its path directly.
   */
  private Uri = ''
  /** Photos were taken that the server doesn't have. */
  private hasUnsaved = false
  readonly #service = this.app.use(POSMService)
  readonly #strUserLogin = this.root.user?.username
  readonly #saving = new SingleWrite(this.app)

  constructor(
    app: PageApp,
    readonly CampaignId: string,
  ) {
    super(app)
    void this.load()
  }

  /**
   * The new photo wins over the stored image, and that over the default. With a file `a.jpg` in
   * campaign 221 the path ends in `POSM/221/a.jpg`.
   */
  picture({ photo, Image, DefaultImage }: Material): string {
    if (photo) return jpegSource(photo)
    const file = Image || DefaultImage
    return file ? `${this.Uri}POSM/${this.CampaignId}/${file}` : 'images/photography.png'
  }

  async takePhoto(material: Material): Promise<void> {
    // Only the camera's caption tells the two lists apart, by whether the material is in the
    // store's list.
    const kind = this.PosmStore.includes(material) ? '' : ' updatePosmtExCommunicationImage'
    const captions = { camera: 'Lỗi khi chụp hình POSM' + kind, reading: 'Lỗi khi xử lý lưu hình POSM' }
    const photo = await takeBase64Photo(this.app, captions)
    // No picture, as after a closed camera, keeps an earlier photo and the unsaved mark as they
    // were.
    if (!photo) return
    material.photo = photo
    this.hasUnsaved = true
  }

  async save(): Promise<void> {
    const send = () =>
      this.#service.updateCampaignReport({
        intCampaignId: this.CampaignId,
        strPosmEx: reportText(this.PosmtExCommunication),
        strPosmAtStore: reportText(this.PosmStore),
        strUserLogin: this.#strUserLogin,
      })
    const report = { send, cover: 'Đang lưu hình…', done: [1, '1'], failure: 'Cập nhật thất bại.' }
    // After a failed save the photos still count as unsaved, so leaving asks first.
    if (!(await this.#saving.submit(report))) return
    this.hasUnsaved = false
    this.app.alert('Lưu thành công.', 'success')
  }

  mayLeave(): Promise<boolean> {
    return mayLeavePhotos(this.app, { areSaving: this.#saving.isRunning, areUnsaved: this.hasUnsaved })
  }

  /** Also once more after it failed. A report names every material, so nothing is shown before all have come. */
  async load(): Promise<void> {
    this.state = 'loading'
    this.state = (await this.#read()) ? 'ready' : 'failed'
  }

  async #read(): Promise<boolean> {
    const base = await this.#service.getImageUri({})
    // An empty address counts as a failure too, since no image path could be built from it.
    if (!base || base === failed) return false
    const campaign = { intCampaignId: this.CampaignId, strUserLogin: this.#strUserLogin }
    const [campaigns, outside, inStore] = await Promise.all([
      this.#service.getPosmDetail(campaign),
      this.#service.getPosmtExCommunication(campaign),
      this.#service.getPosmStore(campaign),
    ])
    // Checked before any field is set, so a failed reload doesn't leave a mixture of old and new
    // lists.
    if (campaigns === failed || outside === failed || inStore === failed) return false
    this.Uri = base + '/'
    // Undefined when the server answers with no rows; the page is ready nonetheless.
    this.PosmObj = campaigns[0]
    this.PosmtExCommunication = outside
    this.PosmStore = inStore
    return true
  }
}

/**
 * A material without a new photo is still listed, with an empty name:
 * `[{"PosmID":3,"ImageName":""}]`.
 */
function reportText(materials: Material[]): string {
  return JSON.stringify(
    materials.map(({ PosmId, photo = '' }): PosmReportEntry => ({ PosmID: PosmId, ImageName: photo })),
  )
}
