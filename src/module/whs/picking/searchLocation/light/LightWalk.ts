import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { joined } from '@/lib/joined'
import { Turns } from '@/lib/Turns'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { ProductProof } from '@/module/whs/shared/productProof/ProductProof'
import { orderOf, orderTerms } from '../../shared/run/pickDetails'
import { PickRecorder } from '../../shared/run/PickRecorder'
import { PickRun } from '../../shared/run/PickRun'
import { stopKey, stopOf, type PickStop } from '../../shared/run/stops'
import type { SaleOrderJob } from '../job/SaleOrderJob'
import { saleOrderPick } from '../walk/saleOrderPick'
import type { LightLink } from './LightLink'
import { lightsOf, offText, quantityText, readFrame, restText, slotsIn, type Answer, type Light } from './lightTexts'
import type { LightVoice } from './LightVoice'
import type { SlotTable } from './SlotTable'

interface LightParts {
  job: SaleOrderJob
  link: LightLink
  slots: SlotTable
  voice: LightVoice
}

const answerAgain = ' Xác nhận lại việc lấy hàng từ đèn.'

/** A walk for all orders at once: the product's scan lights the slots that need it, and each is answered by itself. */
export class LightWalk extends Part {
  readonly run: PickRun<RequestProduct, PickStop>
  /** The quantities that are still to be put in at this stop. */
  #MessagebluetoothSO = ''
  /** The last stop whose lights were sent, by the run's count. */
  #litStop = 0
  readonly #parts: LightParts
  readonly #proof: ProductProof
  readonly #recorder = new PickRecorder(this.app)
  /** Two hands answer faster than a pick is stored. */
  readonly #turns = new Turns()

  constructor(app: App, parts: LightParts) {
    super(app)
    this.#parts = parts
    this.#proof = new ProductProof(app, (text) => void parts.voice.notice(text))
    this.run = new PickRun<RequestProduct, PickStop>(app, { key: stopKey, stop: stopOf })
    // Left on, they would ask for these goods at whatever stop the picker comes back to.
    app.life.atEnd(() => {
      if (this.run.awaited === 'quantity' && this.#MessagebluetoothSO) this.#putOut()
    })
  }

  /** Of the stop, as far as they aren't answered. */
  get lights(): Light[] {
    return lightsOf(this.run.infoProduct?.lines ?? [], this.#parts.slots.lstbluetoothSO)
  }

  /** "CHỌN": the stops come in the server's order. */
  readonly PickingProduct = joined(async () => {
    // No page ends when the picker leaves for the online half: the lights of that stop are still on.
    this.#parts.slots.putOutAll()
    this.#parts.voice.silence()
    const lines = await this.#parts.job.chosenLines()
    if (!lines) return
    this.run.start(lines)
    this.#parts.job.step = 3
    this.#GetLocationNext()
  })

  async scanProduct(code: string): Promise<void> {
    const { stopsMade, infoProduct } = this.run
    const expected = infoProduct!.ExchangeProductID
    const refusal = 'Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm ' + expected
    this.#parts.voice.silence()
    const proved = await this.#proof.scanAnyOf(code, [expected], refusal)
    if (proved.length === 0 || this.run.stopsMade !== stopsMade) return
    this.run.proceed('quantity')
    await this.sendLights()
  }

  /** Also for a controller that was plugged in again. A stop stays dark until its product is scanned. */
  async sendLights(): Promise<void> {
    const { stopsMade, awaited } = this.run
    if (awaited !== 'quantity') return
    if (this.#MessagebluetoothSO && (await this.#parts.link.TransferData(this.#MessagebluetoothSO)))
      this.#litStop = stopsMade
  }

  /** A slot's goods are put in: the controller has `heard` so, or "Xác nhận" says it of the order that stands first. */
  ConfirmPickProduct(heard?: Answer): Promise<void> {
    const answer = heard ?? readFrame(quantityText(this.lights))
    const isLit = this.#litStop === this.run.stopsMade && this.run.infoProduct !== null
    return this.#atThisStop(async () => {
      const light = isLit && answer.kind === 'picked' && this.lights.find(({ slot }) => slot === answer.slot)
      if (light && (await this.#book(light))) {
        // The controller puts out what was answered there. Left on, a light would ask for the next stop's goods.
        if (!heard) void this.#parts.link.TransferData(offText([light.slot]))
        return this.#goOnWithout(light)
      }
      if (answer.kind === 'broken') this.app.alert('Đèn LED trả dữ liệu về bị thiếu!' + answerAgain)
      else if (!light) this.app.alert('Không tìm thấy liên kết giữa đèn và sản phẩm đang lấy!' + answerAgain)
      // Never those of a stop that is still dark: a further press would book goods that nobody has seen. And only after
      // the answers that have come: the controller has put out their lights.
      if (isLit) void this.#atThisStop(() => this.sendLights())
    })
  }

  /** "Bỏ qua": the stop is left out for all of its orders. */
  skip(): Promise<void> {
    return this.#atThisStop(() => {
      if (this.#MessagebluetoothSO) this.#putOut()
      else
        this.app.alert(
          'Tắt đèn trong chức năng bỏ qua của app thất bại do không tìm thấy dữ liệu đã gửi! Vui lòng tắt app và lấy hàng lại.',
        )
      return this.#next()
    })
  }

  #putOut(): void {
    void this.#parts.link.TransferData(offText(slotsIn(this.#MessagebluetoothSO)))
  }

  /** After what came before it, and not at all when the stop that it was meant for is over by then. */
  #atThisStop(step: () => Promise<void>): Promise<void> {
    const { stopsMade } = this.run
    return this.#turns.take(async () => {
      if (this.run.stopsMade === stopsMade) await step()
    })
  }

  async #book({ lines }: Light): Promise<boolean> {
    const terms = orderTerms(this.app, this.#parts.job.helpers)
    this.#parts.voice.silence()
    const shares = await this.#recorder.confirm(stopOf(lines), 'zero', (parts) =>
      parts.map((part) => saleOrderPick(part, terms)),
    )
    return Boolean(shares)
  }

  async #goOnWithout({ lines }: Light): Promise<void> {
    if (this.run.infoProduct!.lines.length === lines.length) return this.#next()
    this.run.drop(lines)
    this.#MessagebluetoothSO = restText(this.lights)
  }

  async #next(): Promise<void> {
    this.#parts.voice.silence()
    this.run.next()
    this.#GetLocationNext()
    if (!this.run.infoProduct) await this.#parts.job.complete()
  }

  #GetLocationNext(): void {
    const { lights } = this
    const stop = this.run.infoProduct
    this.#MessagebluetoothSO = quantityText(lights)
    const dark = stop?.lines.find((line) => !lights.some(({ lines }) => lines.includes(line)))
    if (dark) this.app.alert('Không tìm thấy kết nối của đèn led với đơn hàng ' + orderOf(dark))
    this.#parts.voice.speakPrompt()
  }
}
