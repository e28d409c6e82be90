declare global {
  /** Hands a spoken text to the road. */
  var recordSpoken: (text: string) => Promise<void>
}

/** Runs in the page, before the app: a voice that has spoken each text as soon as the road has it. */
export function installPageVoice(): void {
  speechSynthesis.speak = (utterance) =>
    void recordSpoken(utterance.text).then(() =>
      utterance.dispatchEvent(new SpeechSynthesisEvent('end', { utterance })),
    )
}
