/** What an operation fails with when the device has no room for it. */
export const diskIsFull = 'Bộ nhớ của máy đã đầy. Vui lòng xóa bớt hình ảnh hoặc tệp trên máy rồi thử lại.'

/** The text of a failure says that the file is spoilt, so that no second try can help. */
export function tellsOfDamage(failure: string): boolean {
  return /SQLITE_CORRUPT|SQLITE_NOTADB/.test(failure)
}

/**
 * The text of a failure says that a file can't be used any more, as when the phone has closed it. The first write to a new
 * database then can't open its journal.
 */
export function tellsOfClosedFiles(failure = ''): boolean {
  return /SQLITE_IOERR|SQLITE_CANTOPEN|InvalidStateError/.test(failure)
}
