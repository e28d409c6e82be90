import type { KeptTable, Row } from './database'
import type { OpenFile } from './OpenFile'

/** What an old file gives of one table. */
export interface KeptRows {
  table: string
  rows: Row[]
  /** Why these may not be all. */
  damage?: string
}

/** So many row numbers in a row that can't be read: the rest of the table is gone. */
const longestGap = 1_000

export function tableNames(tables: readonly KeptTable[]): string[] {
  return tables.flatMap(({ name, parts }) => (parts ? [name, parts.name] : [name]))
}

/** The file itself is at fault: a table is missing, pages are spoilt, or it is no database. Anything else may pass. */
export function isDamage(reason: unknown): reason is Error {
  return reason instanceof Error && 'resultCode' in reason && [1, 11, 26].includes(Number(reason.resultCode) & 0xff)
}

/** All that can be read of a table and its parts. A row comes with all its parts or not at all: half of it would be false. */
export function keptRows(file: OpenFile, { name, parts }: KeptTable): KeptRows[] {
  const owners = readable(file, name)
  if (!parts) return [owners]
  const pieces = readable(file, parts.name)
  if (!owners.damage && !pieces.damage) return [owners, pieces]

  const piecesOf = (id: unknown) => pieces.rows.filter((piece) => piece[parts.ownerColumn] === id)
  /** Where there is an index, it still knows how many there were. */
  const counted = (id: unknown) => {
    const sql = `SELECT COUNT(*) AS count FROM ${parts.name} WHERE ${parts.ownerColumn} = ?`
    const found = select(file, sql, [id])
    return found instanceof Error ? undefined : found[0]!.count
  }
  const whole = owners.rows.filter(({ ID }) => {
    const own = piecesOf(ID)
    return own.length > 0 && (!own.some((piece) => pieces.besideGap.has(piece)) || counted(ID) === own.length)
  })
  return [
    { ...owners, rows: whole },
    { ...pieces, rows: whole.flatMap(({ ID }) => piecesOf(ID)) },
  ]
}

/** A spoilt page ends a plain select, so such a table is read row by row, around it. */
function readable(file: OpenFile, table: string): KeptRows & { besideGap: Set<Row> } {
  const besideGap = new Set<Row>()
  const all = select(file, `SELECT * FROM ${table}`, [])
  if (!(all instanceof Error)) return { table, rows: all, besideGap }

  const rows: Row[] = []
  const sql = `SELECT rowid AS rowNumber, * FROM ${table} WHERE rowid >= ? ORDER BY rowid LIMIT 1`
  for (let from = 1, gap = 0; gap < longestGap; from++) {
    const found = select(file, sql, [from])
    if (found instanceof Error) {
      if (gap++ === 0 && rows.length > 0) besideGap.add(rows.at(-1)!)
      continue
    }
    if (!found[0]) break
    const { rowNumber, ...row } = found[0]
    rows.push(row)
    if (gap > 0) besideGap.add(row)
    gap = 0
    from = Math.max(from, Number(rowNumber))
  }
  return { table, rows, besideGap, damage: all.message }
}

/** The rows, or the damage that hides them. */
function select(file: OpenFile, sql: string, values: unknown[]): Row[] | Error {
  try {
    return file.run({ sql, values }).rows
  } catch (reason) {
    if (isDamage(reason)) return reason
    throw reason
  }
}
