/** The most digits: ten for a number that begins with 09. */
export function lengthOfNumber(text: string): number {
  return /^09\d*$/.test(text) ? 10 : 11
}

/** Those that begin with 03, 05, 07 and 08 have ten digits since 2018. */
export function isWholeNumber(text: string): boolean {
  return text.length === lengthOfNumber(text) || /^0[3578]\d{8}$/.test(text)
}

/** Backspace, Tab, left, right and Delete. */
const editingKeys = [8, 9, 37, 39, 46]
const composingKey = 229

/** The digits of the main keyboard, and what edits them. An on-screen keyboard doesn't tell its keys, so all pass. */
export function isNumberKey({ keyCode, code, ctrlKey }: Pick<KeyboardEvent, 'keyCode' | 'code' | 'ctrlKey'>): boolean {
  const isOnScreen = keyCode === composingKey || code === ''
  return isOnScreen || ctrlKey || (keyCode >= 48 && keyCode <= 57) || editingKeys.includes(keyCode)
}
