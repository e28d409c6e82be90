import { shallowReactive, type AllowedComponentProps, type Component, type VNodeProps } from 'vue'
import { Life } from './Life'

type PropsOf<Dialog> = Dialog extends new (...given: never) => { $props: infer Props } ? Props : never

/** What a dialog answers: the value of its event `answer`. */
export type Answer<Dialog> =
  Required<PropsOf<Dialog>> extends { onAnswer: (answer: infer Value) => unknown } ? Value : never

/** What it has to be given: its props. */
type Given<Dialog> = Omit<PropsOf<Dialog>, 'onAnswer' | keyof VNodeProps | keyof AllowedComponentProps>
type GivenTo<Dialog> = object extends Given<Dialog> ? [given?: Given<Dialog>] : [given: Given<Dialog>]

export interface OpenDialog {
  readonly key: symbol
  readonly dialog: Component
  given: object | undefined
  /** With its answer; without one the worker has closed it. */
  readonly close: (answer?: unknown) => void
}

/**
 * The dialogs that are open. A part asks or shows its dialog itself, and the start page draws it, so no page has to know
 * of it. Whatever a page has opened closes with the page.
 */
export class Questions {
  /** The latest last. */
  readonly open: OpenDialog[]
  readonly #life: Life

  constructor(life: Life, open: OpenDialog[] = shallowReactive([])) {
    this.#life = life
    this.open = open
  }

  /**
   * For a step that goes on with the answer. Undefined: the worker has closed the dialog, or it is asked anew. Never
   * settles once the page is left.
   */
  ask<Dialog extends Component>(dialog: Dialog, ...[given]: GivenTo<Dialog>): Promise<Answer<Dialog> | undefined> {
    this.#find(dialog)?.close()
    return this.#life.hold(
      new Promise((answered) => this.#add(dialog, given, (answer) => answered(answer as Answer<Dialog> | undefined))),
    )
  }

  /** For a dialog in which work goes on, or for which nobody waits. Shown again while it is open, it stays. Closes it. */
  show<Dialog extends Component>(dialog: Dialog, ...[given]: GivenTo<Dialog>): () => void {
    const shown = this.#find(dialog)
    if (shown) shown.given = given
    return (shown ?? this.#add(dialog, given)).close as () => void
  }

  #find(dialog: Component): OpenDialog | undefined {
    return this.open.find((other) => other.dialog === dialog)
  }

  #add(dialog: Component, given: object | undefined, answered?: (answer: unknown) => void): OpenDialog {
    const added = shallowReactive({ key: Symbol(), dialog, given, close })
    this.open.push(added)
    const takeBack = this.#life.atEnd(close)
    const { open } = this
    function close(answer?: unknown) {
      const at = open.indexOf(added)
      if (at < 0) return
      open.splice(at, 1)
      takeBack()
      answered?.(answer)
    }
    return added
  }
}
