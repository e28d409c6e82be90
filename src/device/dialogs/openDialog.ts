/**
 * Opens a dialog above the page. A hardware scanner types and presses Enter, so the dialog itself has the focus, not
 * its first button.
 */
export function openDialog(dialog: HTMLDialogElement): void {
  dialog.tabIndex = -1
  dialog.showModal()
  dialog.focus()
}
