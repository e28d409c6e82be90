/** What arrays have had since Chromium 110. A web view that is older gets it from here, before any other code runs. */
export const newerArrays = {
  toSorted(this: unknown[], compare?: (one: unknown, other: unknown) => number) {
    return [...this].sort(compare)
  },
  toReversed(this: unknown[]) {
    return [...this].reverse()
  },
  toSpliced(this: unknown[], ...change: [start: number, count: number, ...added: unknown[]]) {
    const changed = [...this]
    changed.splice(...change)
    return changed
  },
  with(this: unknown[], index: number, value: unknown) {
    const changed = [...this]
    const place = index < 0 ? index + changed.length : index
    if (!(place in changed)) throw new RangeError('Invalid index : ' + index)
    changed[place] = value
    return changed
  },
}

for (const [name, value] of Object.entries(newerArrays))
  if (!(name in Array.prototype))
    Object.defineProperty(Array.prototype, name, { value, writable: true, configurable: true })
