/** The statement that puts one row into `table`: a question mark for each of the columns. */
export function insertInto(table: string, columns: readonly string[]): string {
  const names = columns.map((column) => `"${column}"`)
  return `INSERT INTO ${table} (${names.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`
}
