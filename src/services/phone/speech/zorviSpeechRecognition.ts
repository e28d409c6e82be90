import type { App } from '@/app/App'

/** A phrase that contains one of them confirms; "ok" alone makes "book" a confirmation too. */
const confirmationWords = ['okay', 'ok', 'oke', 'oki', 'okie']

/** Listens for a spoken confirmation. Every operation rejects on a phone without a recogniser. */
export class zorviSpeechRecognition {
  constructor(readonly app: App) {}

  isAvailable(): Promise<boolean> {
    return this.#recognition.isAvailable()
  }

  checkPermission(): Promise<boolean> {
    return this.#recognition.hasPermission()
  }

  requestPermission(): Promise<unknown> {
    return this.#recognition.requestPermission()
  }

  /**
   * Hands `type` back for each list of heard phrases that holds a confirmation. The lists of one utterance grow while
   * it is spoken, so it may confirm several times. Resolves when listening has ended.
   */
  startSpeechRecognition<Type>(type: Type, confirmed: (type: Type) => void): Promise<void> {
    const options = { language: 'en-US', matches: 1, prompt: 'Nói gì đó đi', showPopup: false, showPartial: true }
    return this.#recognition.startListening(options, (phrases) => {
      if (phrases.some(isConfirmation)) confirmed(type)
    })
  }

  stopSpeechRecognition(): Promise<unknown> {
    return this.#recognition.stopListening()
  }

  makeSound(): Promise<unknown> {
    return this.#recognition.makeSound()
  }

  makeSoundNotification(): Promise<unknown> {
    return this.#recognition.makeSoundNotification()
  }

  get #recognition() {
    return this.app.device.recognition
  }
}

function isConfirmation(phrase: string): boolean {
  return confirmationWords.some((word) => phrase.toLowerCase().includes(word))
}
