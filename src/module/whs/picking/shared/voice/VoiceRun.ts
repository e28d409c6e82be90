import { markRaw } from 'vue'
import type { App } from '@/app/App'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { PickRun, type PickRunRules } from '../run/PickRun'
import { stopKey, type PickStop } from '../run/stops'
import { InnitArrTextVoice } from './InnitArrTextVoice'
import { VoicePrompter } from './VoicePrompter'

export interface VoiceRunRules extends Pick<PickRunRules<RequestProduct, PickStop>, 'stop' | 'isDuplicate'> {
  /** How often the end of the walk, and whatever else closes a piece of work, is said. */
  closing: 'repeated' | 'once' | 'never'
}

const finished = 'Đã hoàn tất lấy hàng trong khu vừa chọn'

/** A walk that is led by voice, on which a tap proves the shelf. Shown by `VoiceStop.vue`. */
export class VoiceRun extends PickRun<RequestProduct, PickStop> {
  readonly prompter: VoicePrompter
  readonly #closing: VoiceRunRules['closing']

  constructor(app: App, { closing, ...rules }: VoiceRunRules) {
    const prompter = new VoicePrompter(app, InnitArrTextVoice(), () => this.IsScanLocation || this.IsScanProduct)
    super(app, {
      ...rules,
      key: stopKey,
      prompt: prompter.prompt,
      silence: () => prompter.silence(),
      sameShelfCover: 2_000,
    })
    this.prompter = markRaw(prompter)
    this.#closing = closing
  }

  /** A tap on the shelf's code. */
  SpeechRecognitionLocation(): void {
    this.atShelf()
    this.SpeechRecognitionProduct()
  }

  /** A tap on the product confirms nothing. */
  SpeechRecognitionProduct(): void {
    void this.prompter.acknowledge()
  }

  /** Leaves the stop with nothing booked. True when it was the last. */
  skip(): boolean {
    this.prompter.silence()
    this.next()
    if (!this.infoProduct && this.#closing !== 'never') void this.prompter.sayOnce(finished)
    return !this.infoProduct
  }

  /** Leaves a stop whose pick is recorded; its `rest` comes next. True when it was the last. */
  confirmed(rest: RequestProduct[] = []): boolean {
    this.next({ rest })
    if (!this.infoProduct) this.announce(finished + '.')
    return !this.infoProduct
  }

  /** Says that a piece of work is done. */
  announce(text: string): void {
    this.prompter.silence()
    if (this.#closing === 'repeated') this.prompter.say(text)
    if (this.#closing === 'once') void this.prompter.sayOnce(text)
  }
}
