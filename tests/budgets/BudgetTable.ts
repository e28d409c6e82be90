/** What was measured, each figure beside the one that it is held against. */
export class BudgetTable {
  readonly misses: string[] = []
  readonly #rows = [['what', 'measured', 'against', 'ratio', 'limit', '']]

  add(what: string, measured: number, against: number, limit: number, unit: 'ms' | '' = 'ms'): void {
    const ratio = measured / against
    const holds = ratio <= limit
    if (!holds) this.misses.push(what)
    const figure = (value: number) => (unit ? `${value.toFixed(1)} ${unit}` : String(value))
    this.#rows.push([
      what,
      figure(measured),
      figure(against),
      ratio.toFixed(2),
      String(limit),
      holds ? 'holds' : 'MISSED',
    ])
  }

  toString(): string {
    const width = (column: number) => Math.max(...this.#rows.map((row) => row[column]!.length))
    const cell = (text: string, column: number) => (column ? text.padStart(width(column)) : text.padEnd(width(column)))
    return this.#rows.map((row) => row.map(cell).join('  ')).join('\n')
  }
}
