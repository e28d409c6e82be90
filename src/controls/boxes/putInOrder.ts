/**
 * Writes the number in a box as `order` has it while it is typed, and gives that text. The caret stays behind the digit
 * that was typed. With the first digit deleted, the zeros after it stay too: another one is on its way.
 */
export function putInOrder(box: HTMLInputElement, order: (text: string) => string): string {
  const caret = box.selectionStart!
  const isFirstMissing = caret === 0 && /^,?0/.test(box.value)
  const text = isFirstMissing ? order('1' + box.value).replace(/^1,?/, '') : order(box.value)
  if (text === box.value) return text
  const before = box.value.slice(0, caret).replace(/[^\d.-]/g, '').length
  const place = new RegExp(`^(,?[^,]){0,${before}}`).exec(text)![0].length
  box.value = text
  box.setSelectionRange(place, place)
  return text
}
