import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { jpegSource } from '@/lib/base64'
import { takeBase64Photo } from '@/services/phone/takeStorePhoto'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { POSMService, type PosmCampaign, type PosmItem, type PosmReportEntry } from '../shared/POSMService'

export interface Material extends PosmItem {
  /** Taken on this visit, as Base64. */
  photo?: string
}

/** The photo report of one campaign. */
export class POSMDetailController extends Screen {
  /** `ready` from the first answer on. `failed`: the pictures' address is not known, and nothing else is asked. */
  state: 'loading' | 'ready' | 'failed' = 'loading'
  PosmObj: PosmCampaign | undefined = undefined
  /** The materials in the store, and those outside. */
  PosmStore: Material[] = []
  PosmtExCommunication: Material[] = []
  private Uri = ''
  readonly #service = this.app.use(POSMService)
  readonly #strUserLogin = this.root.user?.username
  readonly #loaded: Promise<void>
  readonly #saving = new SingleWrite(this.app)

  constructor(
    app: App,
    readonly CampaignId: string,
  ) {
    super(app)
    this.#loaded = this.#load()
  }

  picture({ photo, Image, DefaultImage }: Material): string {
    if (photo) return jpegSource(photo)
    const file = Image || DefaultImage
    return file ? `${this.Uri}POSM/${this.CampaignId}/${file}` : 'images/photography.png'
  }

  async takePhoto(material: Material): Promise<void> {
    const kind = this.PosmStore.includes(material) ? '' : ' updatePosmtExCommunicationImage'
    const captions = { camera: 'Lỗi khi chụp hình POSM' + kind, reading: 'Lỗi khi xử lý lưu hình POSM' }
    material.photo = (await takeBase64Photo(this.app, captions)) ?? material.photo
  }

  async save(): Promise<void> {
    const send = async () => {
      // A report names every material, also those that are still on their way.
      await this.#loaded
      return this.#service.updateCampaignReport({
        intCampaignId: this.CampaignId,
        strPosmEx: reportText(this.PosmtExCommunication),
        strPosmAtStore: reportText(this.PosmStore),
        strUserLogin: this.#strUserLogin,
      })
    }
    const report = { send, cover: 'Đang lưu hình…', done: [1, '1'], failure: 'Cập nhật thất bại.' }
    if (await this.#saving.submit(report)) this.app.alert('Lưu thành công.', 'success')
  }

  async #load(): Promise<void> {
    const base = await this.#service.getImageUri({})
    if (!base) {
      this.state = 'failed'
      return
    }
    this.Uri = base + '/'
    const campaign = { intCampaignId: this.CampaignId, strUserLogin: this.#strUserLogin }
    const reads = [
      this.#service.getPosmDetail(campaign).then((rows) => (this.PosmObj = rows?.[0])),
      this.#service.getPosmtExCommunication(campaign).then((rows) => (this.PosmtExCommunication = rows ?? [])),
      this.#service.getPosmStore(campaign).then((rows) => (this.PosmStore = rows ?? [])),
    ]
    await Promise.race(reads)
    this.state = 'ready'
    await Promise.all(reads)
  }
}

function reportText(materials: Material[]): string {
  return JSON.stringify(
    materials.map(({ PosmId, photo = '' }): PosmReportEntry => ({ PosmID: PosmId, ImageName: photo })),
  )
}
