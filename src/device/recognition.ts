import { browserPush } from './push'

export interface ListeningOptions {
  /** "en-US". */
  language: string
  /** How many readings of one utterance are wanted. */
  matches: number
  /** Also report what was heard while the worker still speaks. */
  showPartial: boolean
  /** Caption of the recogniser's own window, for phones that have one. */
  prompt: string
  showPopup: boolean
}

/** Understands spoken words. Every operation rejects when the phone can't do it. */
export interface Recognition {
  isAvailable(): Promise<boolean>
  /** The app may use the microphone. */
  hasPermission(): Promise<boolean>
  /** Asks the worker for the microphone; rejects when refused. */
  requestPermission(): Promise<unknown>
  /** Hands every list of phrases to `heard` and resolves when listening has ended. */
  startListening(options: ListeningOptions, heard: (phrases: string[]) => void): Promise<void>
  stopListening(): Promise<unknown>
  /** Short sound that something was confirmed. */
  makeSound(): Promise<unknown>
  makeSoundNotification(): Promise<unknown>
}

/** As far as the app uses it; the language's own types don't know it yet. */
interface Recogniser {
  lang: string
  maxAlternatives: number
  interimResults: boolean
  onresult: (event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void
  onerror: (event: { error: string }) => void
  onend: () => void
  start(): void
  stop(): void
}

declare global {
  interface Window {
    webkitSpeechRecognition?: new () => Recogniser
  }
}

export class BrowserRecognition implements Recognition {
  #listening: Recogniser | null = null

  async isAvailable(): Promise<boolean> {
    return window.webkitSpeechRecognition !== undefined
  }

  async hasPermission(): Promise<boolean> {
    this.#recogniser()
    return (await navigator.permissions.query({ name: 'microphone' })).state === 'granted'
  }

  async requestPermission(): Promise<string> {
    this.#recogniser()
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    stream.getTracks().forEach((track) => track.stop())
    return 'OK'
  }

  async startListening(
    { language, matches, showPartial }: ListeningOptions,
    heard: (phrases: string[]) => void,
  ): Promise<void> {
    const recogniser = new (this.#recogniser())()
    Object.assign(recogniser, { lang: language, maxAlternatives: matches, interimResults: showPartial })
    this.#listening = recogniser
    return new Promise((resolve, reject) => {
      recogniser.onresult = ({ results }) => heard(Array.from(results, (readings) => readings[0]!.transcript))
      recogniser.onerror = ({ error }) => reject(error)
      recogniser.onend = () => resolve()
      recogniser.start()
    })
  }

  async stopListening(): Promise<string> {
    this.#recogniser()
    this.#listening?.stop()
    this.#listening = null
    return 'OK'
  }

  async makeSound(): Promise<void> {
    browserPush.beep(1)
  }

  async makeSoundNotification(): Promise<void> {
    browserPush.beep(2)
  }

  #recogniser() {
    if (!window.webkitSpeechRecognition) throw 'Thiết bị không hỗ trợ nhận dạng giọng nói'
    return window.webkitSpeechRecognition
  }
}
