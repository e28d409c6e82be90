import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { PickStop } from '../../shared/run/stops'
import { InnitArrTextVoice } from '../../shared/voice/InnitArrTextVoice'
import { VoicePrompter } from '../../shared/voice/VoicePrompter'
import { fromShelf } from '../walk/orderedUnits'

/** Says each stop whole, shelf and product, in one of two voices that is drawn for the visit. */
export class LightVoice extends Part {
  readonly #prompter: VoicePrompter
  readonly #awaited: () => PickStop | null
  /** Whatever is said or hushed later takes the word from a notice that is still being spoken. */
  #turn = 0

  /** `awaited`: the stop whose product has to be scanned, if any. */
  constructor(app: App, awaited: () => PickStop | null) {
    super(app)
    const manner = { voice: Math.random() < 0.5 ? 'Vietnamese Female' : 'Vietnamese Male', volume: 10 }
    this.#awaited = awaited
    this.#prompter = new VoicePrompter(app, InnitArrTextVoice(), {
      isWaiting: () => awaited() !== null,
      prompts: { ...manner, rate: 1.1 },
      once: { ...manner, rate: 1.3 },
      withoutRecogniser: true,
    })
  }

  /** Again and again, until the product is scanned. */
  speakPrompt(): void {
    const stop = this.#awaited()
    this.#turn++
    if (stop) this.#prompter.prompt(fromShelf(stop), 'both')
  }

  /** Once; then the prompt again, if there is one. */
  async notice(text: string): Promise<void> {
    this.silence()
    const turn = this.#turn
    await this.#prompter.sayOnce(text)
    if (turn === this.#turn) this.speakPrompt()
  }

  silence(): void {
    this.#turn++
    this.#prompter.silence()
  }
}
