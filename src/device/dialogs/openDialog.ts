/**
 * Opens a dialog above the page. A hardware scanner types and presses Enter, so the dialog itself has the focus, not
 * its first button.
 */
export function openDialog(dialog: HTMLDialogElement): void {
  dialog.tabIndex = -1
  dialog.showModal()
  dialog.focus()
  // A message that is still being read stays above what opens after it.
  const message = openMessage()
  if (!message || message === dialog) return
  message.close()
  openDialog(message)
}

/** As Esc does: closes the uppermost dialog, unless that one waits for its answer. False when none is open. */
export function leaveDialog(): boolean {
  const top = topDialog()
  if (top?.dispatchEvent(new Event('cancel', { cancelable: true }))) top.close()
  return top !== undefined
}

/** The one that the worker can use. */
export function topDialog(): HTMLDialogElement | undefined {
  return openMessage() ?? [...document.querySelectorAll<HTMLDialogElement>('dialog[open]')].at(-1)
}

/** The message or question that the worker is reading. */
export function openMessage(): HTMLDialogElement | null {
  return document.querySelector('dialog[role=alertdialog][open]')
}
