/**
 * ready comes once, at start; a handler registered later runs at once. resume: the app is in front again.
 * online and offline: a network has come or gone.
 */
export type DeviceEvent = 'ready' | 'pause' | 'resume' | 'online' | 'offline' | 'backbutton' | 'menubutton'

export interface DeviceEvents {
  /** Gives a function that takes the handler back. */
  on(event: DeviceEvent, handler: () => void): () => void
}
