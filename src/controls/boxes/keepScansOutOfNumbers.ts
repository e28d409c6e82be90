/** Milliseconds between two keys that no thumb is fast enough for, and no scanner too slow. */
const scannerPace = 60
/** Two fingers can land at once; so many keys in a row are a code. */
const shortestCode = 4
/** A code that has begun may stall for so long, as over Bluetooth. */
const stall = 400
/** No quantity that arrives in one piece is so long. */
const shortestWholeCode = 8

export const numberBox =
  'input:is([type=number], [type=tel], [inputmode=decimal], [inputmode=numeric], [data-number]):not([data-for-scans])'

/**
 * A scanner types into whatever has the focus, so a product code would become the quantity. Here every number box of
 * the app is kept from that, and `scanned` gets the code instead.
 */
export function keepScansOutOfNumbers(scanned: (code: string) => void): void {
  holdKeysBack(scanned)
  takeWholeCodesBack(scanned)
}

/** A key waits a moment before it lands: only what follows it tells a worker from a scanner. */
function holdKeysBack(scanned: (code: string) => void): void {
  let held = ''
  let lastKeyAt = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  const pause = () => (held.length < shortestCode ? scannerPace : stall)

  function release() {
    const text = held
    held = ''
    clearTimeout(timer)
    if (text.length >= shortestCode) scanned(text)
    else for (const key of text) type(key)
  }

  function pressed(event: KeyboardEvent) {
    const { key, target, ctrlKey, metaKey, repeat, timeStamp } = event
    if (key === 'Shift' || key === 'CapsLock') return
    // On a page that was busy, keys arrive together that were pressed apart.
    if (timeStamp - lastKeyAt > pause()) release()
    lastKeyAt = timeStamp
    const isCharacter = key.length === 1 && !ctrlKey && !metaKey
    if (isCharacter && (held || (!repeat && isNumberBox(target)))) {
      swallow(event)
      held += key
      clearTimeout(timer)
      timer = setTimeout(release, pause())
    } else {
      // The key that ends a code must not confirm the number either.
      if (held.length >= shortestCode) swallow(event)
      release()
    }
  }

  window.addEventListener('keydown', pressed, true)
  window.addEventListener('pointerdown', release, true)
}

/** Some handhelds put a code in as one text, as a paste does. The Enter right behind it gives it away. */
function takeWholeCodesBack(scanned: (code: string) => void): void {
  let last: { box: HTMLInputElement; before: string; code: string; at: number } | undefined

  function inserting({ target: box, data, timeStamp }: InputEvent) {
    const isWhole = data && data.length >= shortestWholeCode && isNumberBox(box)
    last = isWhole ? { box, before: box.value, code: data, at: timeStamp } : undefined
  }

  function pressed(event: KeyboardEvent) {
    if (!last || event.key !== 'Enter' || event.timeStamp - last.at > scannerPace) return
    const { box, before, code } = last
    last = undefined
    swallow(event)
    box.value = before
    box.dispatchEvent(new Event('input', { bubbles: true }))
    scanned(code)
  }

  window.addEventListener('beforeinput', inserting, true)
  window.addEventListener('keydown', pressed, true)
}

/** As the key itself would have. Nothing but this command knows where the caret of a number input stands. */
function type(key: string): void {
  const box = document.activeElement
  const asked = new InputEvent('beforeinput', { inputType: 'insertText', data: key, bubbles: true, cancelable: true })
  if (isNumberBox(box) && box.dispatchEvent(asked)) document.execCommand('insertText', false, key)
}

function isNumberBox(target: EventTarget | null): target is HTMLInputElement {
  return target instanceof HTMLInputElement && target.matches(numberBox)
}

function swallow(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}
