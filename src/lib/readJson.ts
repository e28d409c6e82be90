/** How much there is of something, and what it is like. */
const measures =
  'quantity|price|amount|money|total|totalproduct|weight|size|volume|sku|percent\\w*|type|gender|level|priority|prioritize'
/** What has a number as its id. */
const numbered =
  'type|status|store|site|location|group|unit|brand|company|project|menu|promotion|program|image|province|district|ward'

/**
 * Members that are numbers, in every spelling of the servers. Codes of goods, orders and people are texts, as are lists of
 * ids. The last two are those of mails.
 */
const numeric = new RegExp(`^(?!li?st|str)\\w*(${measures}|(${numbered})id(field)?)$|^(int)?is|^(index|idreport)$`, 'i')

/** The JSON of a server. What is a number by its name is one, also where the server wrote it as text. */
export function readJson(text: string): unknown {
  const value: unknown = JSON.parse(text)
  if (isRecord(value)) readNumbers(value)
  return value
}

/** A number, or one that a server wrote as text. Undefined for all else: what is missing or empty isn't 0. */
export function readNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return value
  return typeof value === 'string' && /^\s*-?(0|[1-9]\d*)(\.\d+)?\s*$/.test(value) ? Number(value) : undefined
}

function readNumbers(record: Record<string, unknown>): void {
  for (const name in record) {
    const member = record[name]
    if (isRecord(member)) readNumbers(member)
    else if (typeof member === 'string' && numeric.test(name)) record[name] = readNumber(member) ?? member
  }
}

/** Also a list, whose names are the places in it. */
function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null
}
