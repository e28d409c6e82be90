import type { Database as Connection, Sqlite3Static } from '@sqlite.org/sqlite-wasm'

/** Lets a connection take a text in "…" for one, as a phone's own SQLite does: the servers' changes and triggers may hold some. */
export function withQuotedTexts({ capi }: Pick<Sqlite3Static, 'capi'>, connection: Connection): Connection {
  capi.sqlite3_db_config(connection, capi.SQLITE_DBCONFIG_DQS_DML, 1)
  capi.sqlite3_db_config(connection, capi.SQLITE_DBCONFIG_DQS_DDL, 1)
  return connection
}
