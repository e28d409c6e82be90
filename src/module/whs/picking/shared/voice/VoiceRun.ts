import { markRaw } from 'vue'
import type { App } from '@/app/App'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { PickRun, type PickRunRules } from '../run/PickRun'
import { stopKey, type PickStop } from '../run/stops'
import { InnitArrTextVoice } from './InnitArrTextVoice'
import { VoicePrompter } from './VoicePrompter'

export interface VoiceRunRules<Line = RequestProduct, Stop = PickStop> extends Pick<
  PickRunRules<Line, Stop>,
  'stop' | 'isDuplicate' | 'sameShelfCover'
> {
  /** Absent: `stopKey`. */
  key?: PickRunRules<Line, Stop>['key']
  /** How often the end of the walk, and whatever else closes a piece of work, is said. */
  closing: 'repeated' | 'once' | 'never'
}

const finished = 'Đã hoàn tất lấy hàng trong khu vừa chọn'

/** A walk that is led by voice, on which a tap proves the shelf. Shown by `VoiceStop.vue`. */
export class VoiceRun<Line extends RequestProduct = RequestProduct, Stop extends PickStop = PickStop> extends PickRun<
  Line,
  Stop
> {
  readonly prompter: VoicePrompter
  readonly #closing: VoiceRunRules['closing']

  constructor(app: App, { closing, ...rules }: VoiceRunRules<Line, Stop>) {
    const prompter = new VoicePrompter(app, InnitArrTextVoice())
    super(app, {
      key: stopKey,
      sameShelfCover: 2_000,
      ...rules,
      prompt: prompter.prompt,
      silence: () => prompter.silence(),
    })
    this.prompter = markRaw(prompter)
    this.#closing = closing
  }

  /** The picker has typed a number below what is asked for: so much is in the trolley, whatever becomes of the rest. */
  get isTakenInPart(): boolean {
    const { TotalQuantity, Quantity } = this.infoProduct!
    return TotalQuantity > 0 && TotalQuantity < Quantity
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
    this.hasSkipped = true
    this.next()
    if (!this.infoProduct && this.#closing !== 'never') void this.prompter.sayOnce(finished)
    return !this.infoProduct
  }

  /** Leaves a stop whose pick is recorded; its `rest` comes next. True when it was the last. */
  confirmed(rest: Line[] = []): boolean {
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
