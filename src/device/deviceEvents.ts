import { leaveDialog } from './dialogs/openDialog'
import { isInShell } from './nativeShell'

/**
 * ready comes once, at start; a handler registered later runs at once. resume: the app is in front again.
 * online and offline: a network has come or gone. backbutton: pressed while no dialog was open to be closed by it.
 */
export type DeviceEvent = 'ready' | 'pause' | 'resume' | 'online' | 'offline' | 'backbutton' | 'menubutton'

export interface DeviceEvents {
  /** Gives a function that takes the handler back. */
  on(event: DeviceEvent, handler: () => void): () => void
}

/**
 * The shell fires all but the first on the document. In a plain browser they are made from the browser's own, except the
 * two buttons: a page can't hold back two presses of the browser's back button in a row, so that one stays as it is.
 */
export function browserEvents(): DeviceEvents {
  const ready = window.nativeShell?.ready ?? Promise.resolve()
  if (!isInShell()) {
    const fire = (event: DeviceEvent) => document.dispatchEvent(new Event(event))
    document.addEventListener('visibilitychange', () => fire(document.hidden ? 'pause' : 'resume'))
    window.addEventListener('online', () => fire('online'))
    window.addEventListener('offline', () => fire('offline'))
  }
  return {
    on(event, handler) {
      if (event === 'ready') {
        let wanted = true
        void ready.then(() => wanted && handler())
        return () => void (wanted = false)
      }
      const heard = event === 'backbutton' ? () => leaveDialog() || handler() : handler
      document.addEventListener(event, heard)
      return () => document.removeEventListener(event, heard)
    },
  }
}
