import type { App } from '@/app/App'
import { Part } from '@/app/Part'

/** A dialog that shows one of several faces. */
export class DialogFaces<Face extends string> extends Part {
  face: Face | null = null

  constructor(
    app: App,
    readonly name: string,
  ) {
    super(app)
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
