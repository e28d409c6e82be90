import type { App } from './App'

/** Speaks Vietnamese. */
export class zorviSpeak {
  constructor(readonly app: App) {}

  /** Resolves when the text has been spoken to its end. A new text replaces one that is still being spoken. */
  async speak(message: string): Promise<'OK'> {
    await this.app.device.speech.speak({ text: message, locale: 'vi-VN', rate: 1 })
    return 'OK'
  }

  /** Falls silent. Does not wait for the phone to do so. */
  async stop(): Promise<'Ok'> {
    this.app.device.speech.stop().catch(console.warn)
    return 'Ok'
  }
}
