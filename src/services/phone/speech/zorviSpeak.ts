import type { App } from '@/app/App'
import type { SpokenText } from '@/device/speech'

/** What is left out is as the phone has it. */
export type Manner = Partial<Pick<SpokenText, 'voice' | 'rate' | 'volume'>>

/** Speaks Vietnamese. */
export class zorviSpeak {
  constructor(readonly app: App) {}

  /** Resolves when the text has been spoken to its end. A new text replaces one that is still being spoken. */
  async speak(message: string, manner: Manner = {}): Promise<'OK'> {
    await this.app.device.speech.speak({ text: message, locale: 'vi-VN', rate: 1, ...manner })
    return 'OK'
  }

  async stop(): Promise<'Ok'> {
    await this.app.device.speech.stop()
    return 'Ok'
  }
}
