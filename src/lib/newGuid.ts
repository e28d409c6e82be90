/** A new random identifier: 32 lower-case hexadecimal digits, grouped 8-4-4-4-12. The server knows each piece of work by one. */
export function newGuid(): string {
  const digits = [...crypto.getRandomValues(new Uint16Array(8))]
    .map((run) => run.toString(16).padStart(4, '0'))
    .join('')
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
