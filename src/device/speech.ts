export interface SpokenText {
  text: string
  /** Language and country: "vi-VN". */
  locale: string
  /** 1 is the voice's own pace. */
  rate: number
  /** Name of a voice; the phone's own speaks where it has none of that name. */
  voice?: string
  /** From 1 on, as loud as the phone can. */
  volume?: number
}

/** The phone's voice. */
export interface Speech {
  /**
   * Resolves when the text has been spoken to its end. A new text replaces the one that is being spoken, whose
   * promise then rejects, as it does when the phone has no voice.
   */
  speak(text: SpokenText): Promise<void>
  /** Resolves as soon as the phone was told to fall silent. */
  stop(): Promise<void>
}

/** A browser without voices says nothing, not even that it has none: a text may take this long, and this per character. */
const patience = 8_000
const patiencePerCharacter = 200

export const browserSpeech: Speech = {
  speak: ({ text, locale, rate, voice, volume = 1 }) =>
    new Promise((resolve, reject) => {
      const spoken = Object.assign(new SpeechSynthesisUtterance(text), {
        lang: locale,
        rate,
        volume: Math.min(1, volume),
        voice: speechSynthesis.getVoices().find(({ name }) => name === voice) ?? null,
      })
      const givenUp = setTimeout(
        () => {
          // Naming the utterance here also keeps it: a browser forgets to report the end of one that nobody holds.
          reject('no voice spoke ' + spoken.text)
          speechSynthesis.cancel()
        },
        patience + patiencePerCharacter * text.length,
      )
      spoken.onend = () => {
        clearTimeout(givenUp)
        resolve()
      }
      spoken.onerror = ({ error }) => {
        clearTimeout(givenUp)
        reject(error)
      }
      if (speechSynthesis.speaking || speechSynthesis.pending) speechSynthesis.cancel()
      speechSynthesis.speak(spoken)
    }),

  stop: async () => speechSynthesis.cancel(),
}
