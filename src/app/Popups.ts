import { ReactiveState } from './ReactiveState'

/** What `app` and `services` open, which may import no dialog, and what belongs to the start page. */
export type Popup =
  | 'sidebarLeft'
  | 'sidebarRight'
  | 'networkoffline'
  | 'loadingBar'
  | 'modalInitDB'
  | 'databaseTaken'
  | 'phoneIsFull'
  | 'modaloverlayupgrap'

/** What of the start page is open, by name. A dialog is asked or shown through `app.questions`. */
export class Popups extends ReactiveState {
  readonly open = new Set<Popup>()

  turnOn(name: Popup): void {
    this.open.add(name)
  }

  turnOff(name: Popup): void {
    this.open.delete(name)
  }

  isOn(name: Popup): boolean {
    return this.open.has(name)
  }
}
