const marks = /[\u0300-\u036f]/g

/** Lower case, without Vietnamese accents: "Đỗ Thị" gives "do thi". */
export function foldVietnamese(text: string): string {
  return text.toLowerCase().normalize('NFD').replace(marks, '').replaceAll('đ', 'd')
}

/** Folded text with one "-" for each run of blanks and signs; full stops stay: "Báo cáo 5.xlsx" gives "bao-cao-5.xlsx". */
export function dashedWords(text: string): string {
  return foldVietnamese(text)
    .replace(/[!@%^*()+=<>?/,:;'"&#[\]~_\s-]+/g, '-')
    .replace(/^-|-$/g, '')
}

/** The text as it has to stand in HTML to be shown letter for letter. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
}

/** For comparing names typed in any way: only a to z, 0 to 9, "." and "_" stay. */
export function NormaliseString(value: unknown): string {
  return foldVietnamese(String(value ?? '')).replace(/[^a-z0-9._]/g, '')
}

/** Each word with a capital first letter, single blanks between them. */
export function UpperFirstText(text: string): string {
  return text
    .split(/\s+/)
    .filter(Boolean)
    .map(([first = '', ...rest]) => first.toUpperCase() + rest.join('').toLowerCase())
    .join(' ')
}

/**
 * A phone number in its one form: "+84 901.234.567" gives "0901234567". A name or a code, so any text with a letter, stays,
 * and so does a number of another country, or a "+" whose country is still being typed.
 */
export function barePhoneNumber(text: string): string {
  return /\p{L}|\+(?!84)/u.test(text) ? text : text.replace(/^\D*\+84\D*0?/, '0').replace(/\D/g, '')
}

export function CheckStringNullOrEmpty(input: unknown): boolean {
  return !input || String(input).trim() === ''
}

/** A personal name with initials, "P.V.An"; a leading "12345 - " and words in parentheses keep their place. */
export function shortenedName(name: string | null | undefined): string {
  return (name ?? '')
    .split('(')
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => (part.includes(')') ? `(${shortenPart(part.slice(0, -1))})` : shortenPart(part)))
    .join(' ')
}

function shortenPart(part: string): string {
  const prefix = /^[^-]+- ?/.exec(part)?.[0] ?? ''
  const words = part.slice(prefix.length).split(' ')
  const last = words.pop()
  return prefix + words.map((word) => (Number.isNaN(Number(word)) ? word[0] + '.' : word + ' ')).join('') + last
}

/** What stands before, at and after the first place that holds `typed`, whatever its case and accents. */
export function splitAtMatch(text: string, typed: string): [string, string, string] {
  // Composed, each letter keeps its place when it is folded.
  const whole = text.normalize('NFC')
  const search = foldVietnamese(typed.trim())
  const start = search ? foldVietnamese(whole).indexOf(search) : -1
  if (start < 0) return [whole, '', '']
  const end = start + search.length
  return [whole.slice(0, start), whole.slice(start, end), whole.slice(end)]
}
