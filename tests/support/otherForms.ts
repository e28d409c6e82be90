/**
 * An answer as another server may write it: numbers as texts, "null" for a member that is an empty list, and times without
 * their seconds.
 */
export async function inOtherForms(answer: Response): Promise<Response> {
  const { status, headers } = answer
  const text = await answer.text()
  return new Response(/^["[{]/.test(text) ? rewritten(text) : text, { status, headers })
}

function rewritten(json: string): string {
  return JSON.stringify(otherwise(JSON.parse(json)))
}

function otherwise(value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'string')
    return /^["[{]/.test(value) ? rewritten(value) : value.replace(/^([\d-]{10}[T ]\d\d:\d\d):\d\d$/, '$1')
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return value.map(otherwise)
  const isNone = (member: unknown) => Array.isArray(member) && member.length === 0
  return Object.fromEntries(
    Object.entries(value).map(([name, member]) => [name, isNone(member) ? 'null' : otherwise(member)]),
  )
}
