import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'

/** A dialog that shows one of several faces. */
export class DialogFaces<Face extends string> extends ReactiveState {
  face: Face | null = null

  constructor(
    private readonly app: App,
    readonly name: string,
  ) {
    super()
  }

  open(face: Face): void {
    this.face = face
    this.app.popups.turnOn(this.name)
  }

  close(): void {
    this.app.popups.turnOff(this.name)
  }
}

/** The packages of an order, the refusal of a late one, the customer who wants a call first. */
export type MessageDialog = DialogFaces<'IsAddOrder' | 'IsMessageError' | 'CallNow'>

/** The guides to the house, the point to save. */
export type SearchHouseDialog = DialogFaces<'guides' | 'savePoint'>
