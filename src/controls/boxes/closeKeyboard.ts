/** The on-screen keyboard would hide what a search has found. */
export function closeKeyboard(): void {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
}
