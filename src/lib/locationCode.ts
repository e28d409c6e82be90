/**
 * What the code of a shelf says about its place: "AB12-03-4" is row AB 12, tier 3, slot 4. Lines are walked in the
 * order of these keys. A number is absent when its part of the code begins with no digit.
 */
export interface LocationKeys {
  CharSymbol?: string
  NumberSymbol?: number
  MidSymbol?: number
  LastNumberSymbol?: number
}

/**
 * Keys of a code, which may carry the store's id before ("4014-") or after it ("/4014"); null for a text without "-".
 * Parts between the row and the tier don't count; of two parts, the first is the tier as well.
 */
export function parse(code: string | null | undefined, storeId: string | number): LocationKeys | null {
  const parts = (code ?? '').replace(`${storeId}-`, '').replace(`/${storeId}`, '').split('-')
  if (parts.length < 2) return null
  const row = parts[0]!
  return {
    CharSymbol: row.replace(/\d/g, ''),
    NumberSymbol: leadingNumber(row.replace(/\D/g, '')),
    MidSymbol: leadingNumber(parts.at(-2)!),
    LastNumberSymbol: leadingNumber(parts.at(-1)!),
  }
}

function leadingNumber(text: string): number | undefined {
  const number = Number.parseInt(text, 10)
  return Number.isNaN(number) ? undefined : number
}

/** Walking order, for `sort`. Upper and lower case are the same; what lacks a key comes after what has it. */
export function compare(one: LocationKeys, other: LocationKeys): number {
  return (
    compareKey(one.CharSymbol?.toLowerCase(), other.CharSymbol?.toLowerCase()) ||
    compareKey(one.NumberSymbol, other.NumberSymbol) ||
    compareKey(one.MidSymbol, other.MidSymbol) ||
    compareKey(one.LastNumberSymbol, other.LastNumberSymbol)
  )
}

function compareKey<Key extends string | number>(one: Key | undefined, other: Key | undefined): number {
  if (one === other) return 0
  if (one === undefined) return 1
  return other === undefined || one < other ? -1 : 1
}

/**
 * The letter, A to Z, that hangs at the shelf and proves that the worker stands there; null when a key is missing.
 * Here upper and lower case differ.
 */
export function checkLetter({ CharSymbol, NumberSymbol, MidSymbol, LastNumberSymbol }: LocationKeys): string | null {
  if (!CharSymbol || NumberSymbol === undefined || MidSymbol === undefined || LastNumberSymbol === undefined)
    return null
  const sum = NumberSymbol * 100 + CharSymbol.charCodeAt(0) + LastNumberSymbol + (MidSymbol - 1) * 10
  return String.fromCharCode((sum % 26) + 65)
}

/** The same from the shelf's code. */
export function letterOf(code: string | null, storeId: string | number): string | null {
  return checkLetter(parse(code, storeId) ?? {})
}

export function hasCheckLetter(code: string | null, storeId: string | number): boolean {
  return letterOf(code, storeId) !== null
}

/** The code without the store that stands after "/", as shelf labels are compared. */
export function shelfPart(code: string): string {
  return code.split('/', 1)[0]!
}

/** The same without the store that may stand before it. */
export function bareShelf(code: string, storeId: string | number): string {
  return shelfPart(code.replace(`${storeId}-`, ''))
}
