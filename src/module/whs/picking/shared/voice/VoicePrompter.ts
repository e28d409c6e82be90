import type { App } from '@/app/App'
import { shelfPart } from '@/lib/locationCode'
import { zorviSpeak } from '@/services/phone/speech/zorviSpeak'
import { zorviSpeechRecognition } from '@/services/phone/speech/zorviSpeechRecognition'
import type { PickStop } from '../run/PickRun'

/** How a part of the catalogue's names is spoken. */
export interface Alias {
  /** A regular expression, in any letter case. */
  Text: string
  TextVoice: string
}

/** A prompt comes again so long after its end. */
const pause = 4_000

/** Tells the picker where to go and what to take there, and says it again for as long as the screen waits for it. */
export class VoicePrompter {
  /** What is said again. */
  textVoice = ''
  readonly #app: App
  readonly #aliases: SpokenForm[]
  readonly #isWaiting: () => boolean
  /** Prompts so far: only the end of the last one counts. */
  #prompts = 0
  #cancelRepeat = () => {}

  /** `isWaiting`: for a shelf or a product. */
  constructor(app: App, aliases: Alias[], isWaiting: () => boolean) {
    this.#app = app
    this.#aliases = spokenForms(aliases)
    this.#isWaiting = isWaiting
    void this.#askPermission()
    app.life.atEnd(() => this.silence())
  }

  /** What a stop asks for next: `new PickRun(app, { prompt: prompter.prompt, … })`. */
  readonly prompt = (stop: Pick<PickStop, 'LocationSymbol'> & Taken, next: 'shelf' | 'product'): void => {
    this.answered()
    this.say(
      next === 'shelf'
        ? 'Đến kệ ' + speakable(shelfPart(stop.LocationSymbol ?? ''), this.#aliases)
        : productText(stop, this.#aliases),
    )
  }

  /** Takes the place of the prompt before. */
  say(text: string): void {
    this.textVoice = text
    const number = ++this.#prompts
    this.#speak(text).then(
      () => number === this.#prompts && this.#ended(),
      () => {},
    )
  }

  /** Beside the prompt, which stays the one that is said again. Resolves at the end of the text, whether it was heard or not. */
  async sayOnce(text: string): Promise<void> {
    await this.#speak(text).catch(() => {})
  }

  /** The picker has done something: the prompt doesn't come again, unless it is being spoken at this moment. */
  answered(): void {
    this.#cancelRepeat()
  }

  /** The sound that answers a tap on the prompt. */
  async acknowledge(): Promise<void> {
    try {
      await this.#recognition.stopSpeechRecognition()
      await this.#recognition.makeSound()
    } catch (reason) {
      logged(reason)
    }
  }

  silence(): void {
    this.#cancelRepeat()
    this.#app.use(zorviSpeak).stop().catch(logged)
    this.#recognition.stopSpeechRecognition().catch(logged)
  }

  #ended(): void {
    this.silence()
    if (this.#isWaiting()) this.#cancelRepeat = this.#app.life.after(pause, () => this.say(this.textVoice))
  }

  /** The recogniser is only ever told to stop; the phone wants it allowed all the same. */
  async #askPermission(): Promise<void> {
    const isGranted = await this.#recognition.checkPermission().catch(() => false)
    if (!isGranted) await this.#recognition.requestPermission().catch(logged)
  }

  #speak(text: string): Promise<unknown> {
    return this.#app.use(zorviSpeak).speak(text)
  }

  get #recognition(): zorviSpeechRecognition {
    return this.#app.use(zorviSpeechRecognition)
  }
}

function logged(reason: unknown): void {
  console.warn('Lỗi: ', reason)
}

type SpokenForm = [found: RegExp, spoken: string]

export function spokenForms(aliases: Alias[]): SpokenForm[] {
  return aliases.map(({ Text, TextVoice }) => [new RegExp(Text.toLowerCase(), 'g'), TextVoice.toLowerCase()])
}

/** A shelf's code or a product's name as the voice reads it well. Of a long code the store in front is left out. */
export function speakable(text: string, aliases: SpokenForm[]): string {
  const parts = text.split('-')
  const words = parts.length > 3 ? parts.slice(1).join(' ') + ' ' : parts.join(' ')
  const spelled = words
    .toLowerCase()
    .replace(/[_*]/g, ' ')
    .replace(/gr/g, ' gram')
    .replace(/(\d)g/g, '$1 gram')
    .replace(/(\d)l/g, '$1 lít')
  // Through a function, since "$" is a letter like any other here.
  return aliases.reduce((spoken, [found, form]) => spoken.replace(found, () => form), spelled)
}

type Taken = Pick<PickStop, 'ProductName' | 'QuantityUnit' | 'Quantity' | 'ConvertQuantityUnit'>

/** What to take, and how much of it: in packs where there are any. */
export function productText(
  { ProductName, QuantityUnit, Quantity, ConvertQuantityUnit }: Taken,
  aliases: SpokenForm[],
): string {
  const { ExchangeQuantity, ExchangeQuantityUnitName, TotalBasicQuantity } = ConvertQuantityUnit
  const packs =
    `${ExchangeQuantity} ${ExchangeQuantityUnitName}` +
    (TotalBasicQuantity > 0 ? ` ${TotalBasicQuantity} ${QuantityUnit}` : '')
  return speakable(ProductName, aliases) + '. Lấy' + (ExchangeQuantity > 0 ? packs : `${Quantity} ${QuantityUnit}`)
}
