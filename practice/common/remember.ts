/**
 * Notes what the roots hold, however deep, and gives the function that puts it all back. Every object keeps its
 * identity, so whoever holds a row still holds the live one. It doesn't look into the `borders`.
 */
export function remember(roots: object[], borders: object[]): () => void {
  const seen = new Set<unknown>(borders)
  const restores: (() => void)[] = []
  const open: unknown[] = [...roots]
  for (const value of open) {
    if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value) || seen.has(value)) continue
    seen.add(value)
    const { members, restore } = copyOf(value)
    restores.push(restore)
    for (const member of members) open.push(member)
  }
  return () => restores.forEach((restore) => restore())
}

function copyOf(value: object): { members: unknown[]; restore: () => void } {
  if (Array.isArray(value)) {
    const members = [...value]
    return { members, restore: () => void value.splice(0, Infinity, ...members) }
  }
  if (value instanceof Map || value instanceof Set) {
    const entries = [...value.entries()]
    const restore = () => {
      value.clear()
      for (const [key, member] of entries) {
        if (value instanceof Map) value.set(key, member)
        else value.add(member)
      }
    }
    return { members: entries.flat(), restore }
  }
  const fields = { ...value }
  const restore = () => {
    for (const name of Object.keys(value)) if (!(name in fields)) Reflect.deleteProperty(value, name)
    for (const [name, field] of Object.entries(fields)) Reflect.set(value, name, field)
  }
  return { members: Object.values(fields), restore }
}
