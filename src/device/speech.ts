export interface SpokenText {
  text: string
  /** Language and country: "vi-VN". */
  locale: string
  /** 1 is the voice's own pace. */
  rate: number
}

/** The phone's voice. */
export interface Speech {
  /**
   * Resolves when the text has been spoken to its end. A new text replaces the one that is being spoken, whose
   * promise then rejects, as it does when the phone has no voice.
   */
  speak(text: SpokenText): Promise<void>
  stop(): Promise<void>
}
