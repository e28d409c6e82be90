/** Commas before every three digits, counted from the right; a sign may stand in front. */
function groupThousands(whole: string): string {
  return whole.replace(/\B(?=(\d{3})+$)/g, ',')
}

/** 1234.5 as "1,234.5". */
export function grouped(value: number): string {
  const [whole, decimals] = String(value).split('.')
  return groupThousands(whole!) + (decimals ? '.' + decimals : '')
}

/** The text of a number box, put in order while it is typed. */
export function typedNumber(
  text: string,
  { decimals, allowNegative }: { decimals: number; allowNegative: boolean },
): string {
  const [start, end] = text.replace(allowNegative ? /[^\d.-]/g : /[^\d.]/g, '').split('.')
  const whole = /^-?\d*/.exec(start!)![0]
  // Zeros before a point may be on their way to 0.05.
  return end === undefined
    ? groupThousands(whole.replace(/^(-?)0+(?=\d)/, '$1'))
    : `${groupThousands(whole)}.${end.slice(0, decimals)}`
}

/** What the text of a number box amounts to: null for nothing, "-" while only the sign stands there. */
export function numberIn(text: string): number | '-' | null {
  if (text === '') return null
  const number = text.replaceAll(',', '').replace(/\.$/, '')
  return number === '-' ? '-' : Number(number)
}

/**
 * The number in a box for a quantity or a weight, where a comma is a decimal point whatever the phone's language; '' for
 * none yet, null when the text is no such number.
 */
export function quantityIn(text: string): number | '' | null {
  if (!/^-?\d*[.,]?\d*$/.test(text)) return null
  return /\d/.test(text) ? Number(text.replace(',', '.')) : ''
}

/** A number with grouped thousands and at most two decimals; empty when the text doesn't begin with a number. */
export function formatNumber(text: string): string {
  return /^\s*[+-]?(\d|\.\d)/.test(text) ? tidied(text) : ''
}

/** A whole number with grouped thousands; empty when the text holds anything else. */
export function formatInteger(text: string): string {
  return /^[\d,]*$/.test(text) ? tidied(text) : ''
}

function tidied(text: string): string {
  if (text.length < 2) return text
  const number = text.trim().replace(/^(0(?!\.))+/, '')
  const point = number.indexOf('.')
  const whole = point < 0 ? number : number.slice(0, point)
  return groupThousands(whole.replace(/\D/g, '')) + (point < 0 ? '' : number.slice(point, point + 3))
}
