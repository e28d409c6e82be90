/** What was measured, each figure beside the one that it is held against and the limit that follows from that. */
export class BudgetTable {
  readonly misses: string[] = []
  readonly #rows = [['what', 'measured', 'against', 'limit', '']]

  add(what: string, measured: number, against: number, limit: number, unit: 'ms' | '' = 'ms'): void {
    const holds = measured <= limit
    if (!holds) this.misses.push(what)
    const figures = [measured, against, limit].map((value) => `${Math.round(value)} ${unit}`)
    this.#rows.push([what, ...figures, holds ? 'holds' : 'MISSED'])
  }

  toString(): string {
    const width = (column: number) => Math.max(...this.#rows.map((row) => row[column]!.length))
    const cell = (text: string, column: number) => (column ? text.padStart(width(column)) : text.padEnd(width(column)))
    return this.#rows.map((row) => row.map(cell).join('  ')).join('\n')
  }
}
