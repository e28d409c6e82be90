import { dashedWords } from './text'

/** Marks each row of a sorted list with `<member>_CHANGED`: true where a new group begins. */
export function groupBy<Row extends object>(list: Row[] | null | undefined, member: keyof Row & string): Row[] {
  return (list ?? []).map((row, index, rows) =>
    Object.assign(row, { [`${member}_CHANGED`]: index === 0 || rows[index - 1]![member] !== row[member] }),
  )
}

/** Rows with the same key together, in the order in which the keys first appear. */
export function bundles<Row>(rows: Row[], keyOf: (row: Row) => unknown): Row[][] {
  return [...bundlesByKey(rows, keyOf).values()]
}

/** The same, by their key. */
export function bundlesByKey<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    if (groups.has(key)) groups.get(key)!.push(row)
    else groups.set(key, [row])
  }
  return groups
}

/** Rows in which a member named in `props` holds the words searched for, whatever their accents and signs. */
export function propsFilter<Row extends object>(items: Row[], props: { [Member in keyof Row]?: string }): Row[] {
  if (!Array.isArray(items)) return items
  const searches = (Object.keys(props) as (keyof Row)[]).map((member) => [member, words(props[member] ?? '')] as const)
  return items.filter((row) =>
    searches.some(([member, search]) => row[member] && words(String(row[member])).includes(search)),
  )
}

/** In a search a full stop is a sign like any other. */
function words(text: string): string {
  return dashedWords(text.replaceAll('.', ' '))
}
