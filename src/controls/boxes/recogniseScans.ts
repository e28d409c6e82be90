/** A code that has begun may stall for so many milliseconds, as over Bluetooth. */
const longestStall = 700
/** In a number box, what has begun is a code only after some keys: the first may be a number that was typed before it. */
const longestHesitation = 250
/** Milliseconds from key to key, on average. No thumb is so quick over four keys and Enter, and no scanner slower. */
const scannerPace = 150
const shortestCode = 4

const quantityBox = 'input:is([role=spinbutton], [type=number])'
const numberBox = `${quantityBox}, input:is([inputmode=decimal], [inputmode=numeric], [data-number], [type=date])`
const typingBox = 'textarea, input:not([type=checkbox], [type=radio], [type=button], [type=submit], [type=range])'
/** Nobody has ten million of anything, and no letters of it. */
const noQuantity = /^-?\d{8}|[a-z]/i

/** Characters that follow one another: a code as it comes, or what someone types. */
interface Typing {
  text: string
  /** Takes it: a box as it comes, anything else when it is complete. Undefined when it goes nowhere. */
  taker: HTMLElement | undefined
  /** What the box held before. */
  before: string
  /** It comes key by key, else as one text. */
  isKeyed: boolean
  startedAt: number
  lastAt: number
}

/**
 * A scanner types a code and Enter into whatever has the focus. It goes to that box if it takes text, else to what
 * waits for a scan, else nowhere. So no code becomes a number, and the Enter behind it presses no button. What waits and
 * is no box gets a `scan` event.
 */
export function recogniseScans(awaiting: () => HTMLElement | undefined): void {
  let typing: Typing | undefined
  /** What the box with the focus held when it got it, or when its number was last confirmed by Enter. */
  let former = ''

  function pressed(event: KeyboardEvent) {
    const { key, timeStamp, ctrlKey, metaKey } = event
    if (typing && timeStamp - typing.lastAt > longestStall) typing = undefined
    if (key === 'Enter') entered(event)
    else if (key.length === 1 && !ctrlKey && !metaKey) character(event)
    // An on-screen keyboard doesn't name its keys.
    else if (!['Shift', 'CapsLock', 'Unidentified'].includes(key)) typing = undefined
  }

  function character({ key, timeStamp }: KeyboardEvent) {
    const focused = document.activeElement as HTMLElement
    // Someone presses a button.
    if (key === ' ' && !isBox(focused) && !typing) return
    const taker = isBox(focused) ? focused : awaiting()
    // The page has gone on amid a code.
    if (typing?.isKeyed && typing.taker !== taker && !typing.taker?.isConnected) move(typing, taker)
    add(key, taker, timeStamp, true)
    // A space would press the button that has it.
    if (!isBox(taker)) return focused.blur()
    if (taker === document.activeElement) return
    taker.focus()
    // The code replaces what the box still holds.
    taker.select()
  }

  /**
   * Some handhelds put a whole code in as one text. A keyboard on the screen gives single characters, all at once on a
   * phone that was busy; or it composes, and gives the whole text again with every key.
   */
  function inserting({ target, data, isComposing, timeStamp }: InputEvent) {
    if (data && data.length >= shortestCode && !isComposing) add(data, target as HTMLElement, timeStamp, false)
  }

  function add(text: string, taker: HTMLElement | undefined, at: number, isKeyed: boolean) {
    if (typing?.taker !== taker || typing?.isKeyed !== isKeyed || at - typing.lastAt > pauseIn(typing))
      typing = { text: '', taker, before: textIn(taker), isKeyed, startedAt: at, lastAt: at }
    typing.text += text
    typing.lastAt = at
  }

  function inserted(event: Event) {
    const box = event.target as HTMLInputElement
    if (!box.matches(quantityBox) || !noQuantity.test(box.value) || box.value === former) return
    event.stopImmediatePropagation()
    const isWhole = typing?.taker === box && (isCode(typing) || noQuantity.test(typing.text))
    // Typed by hand, with pauses, a code is all that the box holds.
    if (!isWhole) {
      const at = event.timeStamp
      typing = { text: box.value, taker: box, before: former, isKeyed: false, startedAt: at, lastAt: at }
    }
    move(typing!, awaiting())
  }

  function entered(event: KeyboardEvent) {
    if (!typing) return
    const code = typing
    typing = undefined
    const isStray = isCode(code, event.timeStamp) && code.taker?.matches(numberBox)
    if (document.activeElement === code.taker && !isStray) return
    event.preventDefault()
    event.stopImmediatePropagation()
    if (isStray) move(code, awaiting())
    if (!isBox(code.taker)) code.taker?.dispatchEvent(new CustomEvent('scan', { detail: code.text }))
    else if (isStray) code.taker.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  }

  for (const type of ['focusin', 'change'])
    window.addEventListener(type, ({ target }) => (former = textIn(target as HTMLElement)), true)
  window.addEventListener('keydown', pressed, true)
  window.addEventListener('beforeinput', inserting, true)
  window.addEventListener('input', inserted, true)
}

/** As fast and as long as from a scanner. */
function isCode({ text, startedAt, lastAt }: Typing, endedAt = lastAt): boolean {
  return text.length >= shortestCode && endedAt - startedAt <= scannerPace * text.length
}

/** After which the next key begins something new. */
function pauseIn(typing: Typing): number {
  return isCode(typing) || !typing.taker?.matches(numberBox) ? longestStall : longestHesitation
}

/** All of the code that has come so far, to where the rest will go. */
function move(code: Typing, taker: HTMLElement | undefined): void {
  const { taker: left, before } = code
  code.taker = taker
  code.before = textIn(taker)
  if (isBox(left) && left.isConnected) write(left, before)
  if (!isBox(taker)) return left?.blur()
  taker.focus()
  write(taker, code.text)
}

function write(box: HTMLInputElement, text: string): void {
  box.value = text
  box.dispatchEvent(new Event('input', { bubbles: true }))
}

const isBox = (element?: HTMLElement): element is HTMLInputElement => Boolean(element?.matches(typingBox))

const textIn = (element?: HTMLElement) => (isBox(element) ? element.value : '')
