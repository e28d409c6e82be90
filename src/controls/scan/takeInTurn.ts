import { watch, type ShallowRef } from 'vue'
import type { App } from '@/app/App'
import { topDialog } from '@/device/dialogs/openDialog'
import { AwaitedBox } from '../boxes/AwaitedBox'

/** How often a code looks whether the dialog over its box is gone, in milliseconds. */
const lookEvery = 100

/**
 * Gives codes, without blanks around them, to `take` one after another. What is scanned while other work covers the page
 * waits for its end, and for that of a dialog over `box`. When the box goes first, the worker reads what to scan again: the
 * next box may be for something else.
 *
 * A repeat counts like any code, unless a dialog has opened since or the box goes. Then the scanner has only read the last
 * code twice: it neither opens its dialog again nor is named.
 */
export function takeInTurn(
  app: App,
  box: Readonly<ShallowRef<HTMLElement | null>>,
  take: (code: string) => void,
): (text: string) => void {
  const { working, life } = app
  const awaitedBox = app.use(AwaitedBox)
  let early: string[] = []
  let stopLooking = () => {}

  function takeNow(code: string) {
    if (code) awaitedBox.lastTaken = { code, inDialog: isInDialog() }
    take(code)
  }

  function takeEarly() {
    if (working.count > 0 || early.length === 0) return
    const dialog = topDialog()
    const isCovered = dialog && !dialog.contains(box.value)
    // What a dialog took last isn't for the page below it.
    const followsDialog = awaitedBox.lastTaken.inDialog && !isInDialog()
    if (isCovered || followsDialog) early = notTaken()
    if (isCovered) lookAgain(lookEvery)
    else if (early.length > 0) {
      takeNow(early.shift()!)
      lookAgain()
    }
  }

  function lookAgain(ms = 0) {
    stopLooking()
    stopLooking = life.after(ms, takeEarly)
  }

  const isInDialog = () => Boolean(box.value?.closest('dialog'))
  const notTaken = () => early.filter((code) => code !== awaitedBox.lastTaken.code)

  watch(
    () => working.count === 0,
    (idle) => idle && lookAgain(),
  )
  life.atEnd(() => {
    const codes = new Set(notTaken().filter(Boolean))
    if (codes.size > 0) app.alert(`Chưa nhận mã ${[...codes].join(', ')}. Vui lòng quét lại.`)
  })

  return (text) => {
    const code = text.trim()
    if (working.count > 0 || early.length > 0) early.push(code)
    else takeNow(code)
  }
}
