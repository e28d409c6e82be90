/** True when two rows agree in these members, whatever blanks they end in, and whether they came as number or text. */
export function isSame<Row>(one: Row, other: Row, members: readonly (keyof Row)[]): boolean {
  const text = (value: unknown) => String(value ?? '').trim()
  return members.every((member) => text(one[member]) === text(other[member]))
}
