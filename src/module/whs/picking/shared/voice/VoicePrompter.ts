import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { shelfPart } from '@/lib/locationCode'
import { zorviSpeak, type Manner } from '@/services/phone/speech/zorviSpeak'
import { zorviSpeechRecognition } from '@/services/phone/speech/zorviSpeechRecognition'
import type { PickStop } from '../run/stops'
import { askedAtFirst, productText, speakable, spokenForms, type Alias, type SpokenForm, type Taken } from './speakable'

/** A prompt comes again so long after its end. */
const pause = 4_000

export interface Speaking {
  /** How prompts are spoken, and how what is said once. */
  prompts?: Manner
  once?: Manner
  /** The screen never listens, so the phone isn't asked for its microphone. */
  withoutRecogniser?: boolean
  /** Whether a prompt still comes again; absent: until something else is said, or it is answered. */
  isWaiting?: () => boolean
}

/** Tells the picker where to go and what to take there, and says it again for as long as the screen waits for it. */
export class VoicePrompter extends Part {
  /** What is said again. */
  textVoice = ''
  readonly #aliases: SpokenForm[]
  readonly #speaking: Speaking
  /** Prompts so far: only the end of the last one counts. */
  #prompts = 0
  #cancelRepeat = () => {}
  /** Of the last prompt. */
  #stop: unknown

  constructor(app: App, aliases: Alias[], speaking: Speaking = {}) {
    super(app)
    this.#aliases = spokenForms(aliases)
    this.#speaking = speaking
    if (!speaking.withoutRecogniser) void this.#askPermission()
    app.life.atEnd(() => this.silence())
  }

  /** What a stop asks for next: `new PickRun(app, { prompt: prompter.prompt, … })`. */
  readonly prompt = (stop: Pick<PickStop, 'LocationSymbol'> & Taken, next: 'shelf' | 'product' | 'both'): void => {
    this.answered()
    const shelf = () => 'Đến kệ ' + speakable(shelfPart(stop.LocationSymbol ?? ''), this.#aliases)
    const product = () => productText(stop, this.#aliases)
    const text = { shelf, product, both: () => `${shelf()}. ${product()}` }[next]()
    // Taken for a repeat, it would say that the press before it didn't count. A rest that was asked for as more sounds alike.
    const soundsRepeated = next === 'product' && stop !== this.#stop && text === askedAtFirst(this.textVoice)
    this.#stop = stop
    this.say(text, soundsRepeated ? 'Tiếp theo: ' + text : text)
  }

  /** Takes the place of the prompt before. `first` is said in place of `text` until the phone has spoken it once. */
  say(text: string, first = text): void {
    this.textVoice = text
    const number = ++this.#prompts
    const ended = (again: string) => () => number === this.#prompts && this.#ended(again)
    // A phone with a dark screen may stay silent now, and speak later.
    this.#speak(first, this.#speaking.prompts).then(ended(text), ended(first))
  }

  /** Beside the prompt, which stays the one that is said again. Resolves at the end of the text, whether it was heard or not. */
  async sayOnce(text: string): Promise<void> {
    await this.#speak(text, this.#speaking.once).catch(() => {})
  }

  /** The picker has done something: the prompt doesn't come again, unless it is being spoken at this moment. */
  answered(): void {
    this.#cancelRepeat()
  }

  /** The sound that answers a tap on the prompt. */
  async acknowledge(): Promise<void> {
    await this.#stopListening()
    await this.#recognition.makeSound().catch(logged)
  }

  /** Ends the prompt for good, also one that is being spoken. */
  silence(): void {
    this.#prompts++
    this.#cancelRepeat()
    this.app.use(zorviSpeak).stop().catch(logged)
    if (!this.#speaking.withoutRecogniser) void this.#stopListening()
  }

  #ended(again: string): void {
    this.silence()
    if (this.#speaking.isWaiting?.() ?? true)
      this.#cancelRepeat = this.app.life.after(pause, () => this.say(this.textVoice, again))
  }

  /** An iPhone isn't asked: it may never answer. */
  async #stopListening(): Promise<void> {
    if (!this.app.root.IsIOS) await this.#recognition.stopSpeechRecognition().catch(logged)
  }

  /** The recogniser is only ever told to stop; the phone wants it allowed all the same. */
  async #askPermission(): Promise<void> {
    const isGranted = await this.#recognition.checkPermission().catch(() => false)
    if (!isGranted) await this.#recognition.requestPermission().catch(logged)
  }

  #speak(text: string, manner?: Manner): Promise<unknown> {
    return this.app.use(zorviSpeak).speak(text, manner)
  }

  get #recognition(): zorviSpeechRecognition {
    return this.app.use(zorviSpeechRecognition)
  }
}

function logged(reason: unknown): void {
  console.warn('Lỗi: ', reason)
}
