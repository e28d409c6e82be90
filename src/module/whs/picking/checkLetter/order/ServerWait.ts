import { Part } from '@/app/Part'

export const serverWaitDialog = 'modalServerWait'

/** A long work of the server, whose seconds `ServerWaitDialog.vue` counts. */
export class ServerWait extends Part {
  /** Stands before the seconds; empty while nothing is waited for. */
  text = ''
  seconds = 0
  #cancelTick = () => {}

  /** A wait that has begun goes on counting. */
  begin(text: string): void {
    if (!this.text) this.#count(0)
    this.text = text
    this.app.popups.turnOn(serverWaitDialog)
  }

  end(): void {
    this.text = ''
    this.#cancelTick()
    this.app.popups.turnOff(serverWaitDialog)
  }

  #count(seconds: number): void {
    this.seconds = seconds
    this.#cancelTick = this.app.life.after(1_000, () => this.#count(seconds + 1))
  }
}
