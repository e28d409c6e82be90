/** The address as seen from the page at `base`; undefined when it is none. */
export function readUrl(address: string, base: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}
