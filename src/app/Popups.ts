import { ReactiveState } from './ReactiveState'

/** The dialogs that are open, by name. */
export class Popups extends ReactiveState {
  readonly open = new Set<string>()

  turnOn(name: string): void {
    this.open.add(name)
  }

  turnOff(name: string): void {
    this.open.delete(name)
  }

  isOn(name: string): boolean {
    return this.open.has(name)
  }
}
