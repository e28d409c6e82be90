/** A code that has begun may stall for so many milliseconds, as over Bluetooth. */
const longestStall = 700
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
  /** Where it lands; undefined when it goes nowhere. */
  box: HTMLInputElement | undefined
  /** What the box held before. */
  before: string
  /** It comes key by key, as from a scanner; else as a text, as from an on-screen keyboard. */
  isKeyed: boolean
  startedAt: number
  lastAt: number
}

/**
 * A scanner types a code and Enter into whatever has the focus. It goes to that box if it takes text, else to the one
 * that waits for a scan, else nowhere. So no code becomes a number, and the Enter behind it presses no button.
 */
export function recogniseScans(awaitedBox: () => HTMLInputElement | undefined): void {
  let typing: Typing | undefined
  /** The last key, until its character has reached a box. */
  let underWay: string | undefined

  function pressed(event: KeyboardEvent) {
    const { key, timeStamp, ctrlKey, metaKey } = event
    if (typing && timeStamp - typing.lastAt > longestStall) typing = undefined
    if (key === 'Enter') entered(event)
    else if (key.length === 1 && !ctrlKey && !metaKey) character(event)
    // An on-screen keyboard doesn't name its keys.
    else if (!['Shift', 'CapsLock', 'Unidentified'].includes(key)) typing = undefined
  }

  function character(event: KeyboardEvent) {
    const focused = boxWithFocus()
    // Someone presses a button.
    if (event.key === ' ' && !focused && !typing) return
    const box = focused ?? awaitedBox()
    // The page has gone on meanwhile.
    if (typing && typing.box !== box && !typing.box?.isConnected) move(typing, box)
    add(event.key, box, event.timeStamp, true)
    underWay = event.key
    if (box) box.focus()
    // A space would press the button that has it.
    else (document.activeElement as HTMLElement).blur()
  }

  /** Some handhelds put a whole code in as one text. */
  function inserting({ target, data, timeStamp }: InputEvent) {
    if (data && data !== underWay && target instanceof HTMLInputElement) add(data, target, timeStamp, false)
    underWay = undefined
  }

  function add(text: string, box: HTMLInputElement | undefined, at: number, isKeyed: boolean) {
    if (typing?.box !== box || typing?.isKeyed !== isKeyed || at - typing.lastAt > longestStall)
      typing = { text: '', box, before: box?.value ?? '', isKeyed, startedAt: at, lastAt: at }
    typing.text += text
    typing.lastAt = at
  }

  function inserted(event: Event) {
    const box = event.target as HTMLInputElement
    if (typing?.box !== box || !box.matches(quantityBox) || !noQuantity.test(box.value)) return
    event.stopImmediatePropagation()
    move(typing, awaitedBox())
  }

  function entered(event: KeyboardEvent) {
    if (!typing) return
    const code = typing
    typing = undefined
    const { text, startedAt } = code
    const isScanned = text.length >= shortestCode && event.timeStamp - startedAt <= scannerPace * text.length
    if (code.box?.matches(numberBox) && isScanned) {
      swallow(event)
      move(code, awaitedBox())
      code.box?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
    } else if (document.activeElement !== code.box) swallow(event)
  }

  window.addEventListener('keydown', pressed, true)
  window.addEventListener('beforeinput', inserting, true)
  window.addEventListener('input', inserted, true)
}

/** All of the code that has come so far, to where the rest will go. */
function move(code: Typing, box: HTMLInputElement | undefined): void {
  const { box: left, before } = code
  code.box = box
  code.before = box?.value ?? ''
  if (left) write(left, before)
  if (!box) return left?.blur()
  box.focus()
  write(box, code.text)
}

function write(box: HTMLInputElement, text: string): void {
  box.value = text
  box.dispatchEvent(new Event('input', { bubbles: true }))
}

function boxWithFocus(): HTMLInputElement | undefined {
  return document.activeElement?.matches(typingBox) ? (document.activeElement as HTMLInputElement) : undefined
}

function swallow(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}
