import type { App } from '@/app/App'
import type { Settings } from '@/app/settings'
import { bareShelf, shelfPart } from '@/lib/locationCode'
import type { SuggestionRow } from '@/module/whs/data/replenishment/records'
import { wrongShelf } from '../proof/shelfScans'
import type { Take } from '../take/takes'

// In some areas several pick shelves are served through one buffer shelf, whose name is their alias. The area of the
// current row, `head`, decides the rule; the alias is that of `base`, the first row taken on the trip or else the head.

export type BufferAreas = Settings['bufferAreas']

function ruleOf({ PARENTLOCATIONID }: SuggestionRow, areas: BufferAreas): keyof BufferAreas | undefined {
  return (['bySymbol', 'byName'] as const).find((rule) => areas[rule].includes(Number(PARENTLOCATIONID)))
}

/** "A01-02" for the pick shelf "A01-02-03", or the pick shelf's name. Undefined where there is no buffer shelf. */
export function bufferAlias(areas: BufferAreas, head: SuggestionRow, base = head): string | undefined {
  const rule = ruleOf(head, areas)
  if (rule === 'bySymbol') return base.TOLOCATIONSYMBOL.split('-').slice(0, -1).join('-')
  return rule && base.TOLOCATIONNAME
}

/** The first of `rows` that may be taken on the same trip. Without buffer shelves any may. */
export function sameBuffer<Row extends SuggestionRow>(
  rows: Row[],
  areas: BufferAreas,
  head: Row,
  base = head,
): Row | undefined {
  const rule = ruleOf(head, areas)
  if (!rule) return rows[0]
  const alias = bufferAlias(areas, head, base)
  if (alias === '') return undefined
  return rows.find((row) =>
    rule === 'bySymbol' ? row.TOLOCATIONSYMBOL.includes(alias + '-') : row.TOLOCATIONNAME === alias,
  )
}

/** Why a scan doesn't prove the pick shelf, its buffer shelf or a slot of that; undefined when it does. */
export function putScanRefusal(
  code: string,
  symbol: string,
  alias: string | undefined,
  storeId: number,
): string | undefined {
  const scanned = shelfPart(code)
  const holds = (whole: string, part: string) => `-${whole}-`.includes(`-${part}-`)
  if ([shelfPart(symbol), bareShelf(symbol, storeId)].includes(scanned)) return undefined
  if (alias && (holds(alias, scanned) || holds(scanned, alias))) return undefined
  return `${wrongShelf(alias ? `kệ đệm ${alias} hoặc kệ đèn ${symbol}` : symbol)} (Vị trí vừa quét ${scanned})`
}

/** False, and that text for the worker, unless the scan proves where a take goes. */
export function provesPutShelf(app: App, code: string, { total, alias }: Take): boolean {
  const refusal = putScanRefusal(code, total.TOLOCATIONSYMBOL, alias, app.root.globals!.STOREINFO!.storeIDField)
  if (refusal) app.alert(refusal)
  return !refusal
}
