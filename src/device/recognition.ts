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
