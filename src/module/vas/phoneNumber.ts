/** A number that begins with 09 has ten digits, every other eleven. */
export function lengthOfNumber(text: string): number {
  return /^09\d*$/.test(text) ? 10 : 11
}

/** Backspace, Tab, left, right and Delete. */
const editingKeys = [8, 9, 37, 39, 46]
const composingKey = 229

/** The digits of the main keyboard, and what edits them. An on-screen keyboard doesn't tell its keys, so all pass. */
export function isNumberKey({ keyCode, code, ctrlKey }: Pick<KeyboardEvent, 'keyCode' | 'code' | 'ctrlKey'>): boolean {
  const isOnScreen = keyCode === composingKey || code === ''
  return isOnScreen || ctrlKey || (keyCode >= 48 && keyCode <= 57) || editingKeys.includes(keyCode)
}
