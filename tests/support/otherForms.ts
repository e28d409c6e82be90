/**
 * An answer as another server may write it: numbers as texts, its lists as their JSON text, "null" for one that is empty,
 * and times without their seconds.
 */
export async function inOtherForms(answer: Response): Promise<Response> {
  const { status, headers } = answer
  const text = await answer.text()
  return new Response(/^["[{]/.test(text) ? rewritten(text) : text, { status, headers })
}

function rewritten(json: string): string {
  const answer = otherwise(JSON.parse(json))
  // Lists within their rows stay lists.
  const isOwn = (holder: unknown, member: unknown) => holder === answer && Array.isArray(member)
  return JSON.stringify(answer, function (_, member) {
    return isOwn(this, member) ? JSON.stringify(member) : member
  })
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
