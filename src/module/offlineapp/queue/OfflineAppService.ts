import type { App } from '@/app/App'
import type { Row } from '@/device/database/database'
import { tellsOfClosedFiles } from '@/device/database/storageFailures'
import { insertInto } from '../database/insertInto'
import type {
  BatchStatement,
  LocalDatabase,
  SQLiteExecuteFailure,
  SQLiteSelectFailure,
  StatementGroup,
} from '../database/LocalDatabase'
import { SQLiteHelperService } from '../database/SQLiteHelperService'
import type { PulledRow, SentMessage } from '../OfflineBusinessApi'
import { queueRows, type MessagePush, type MessagePushDetail, type WorkMessage } from './queuedMessage'

/** A queued message with its header and details, as `queueRows` makes them. */
export interface QueuedMessage {
  messagepush: MessagePush
  listmessagepushdetail: MessagePushDetail[]
}

/** A message as it is read for sending. */
export interface StoredMessage {
  master: MessagePush
  details: MessagePushDetail[]
}

/** One detail of a message that waits, with the columns of the message's header beside its own. */
export type PendingRow = MessagePushDetail &
  Omit<MessagePush, 'EXEC_DATE' | 'CREATEDATE'> & { EXEC_DATE: string; CREATEDATE: string }

/** The same of a message that the server goes on refusing. `isRecent` 0: it must not be sent any more. */
export type RefusedRow = PendingRow & { isRecent: 0 | 1 }

const headerColumns = [
  'ID',
  'ACTION',
  'MODULE',
  'EXEC_COUNT',
  'EXEC_BY',
  'EXEC_DATE',
  'CREATEBY',
  'CREATEDATE',
  'MODIFYBY',
  'MODIFYDATE',
  'STATUS',
  'MESSAGE',
] as const
const detailColumns = [
  'ID',
  'TRANID',
  'ACTION',
  'STORENAME',
  'PARAM',
  'PARAM_OUT',
  'EXEC_TYPE',
  'ORDERINDEX',
  'MESSAGE',
  'EXEC_MESSAGE',
  'EXCEPTION_MESSAGE',
  'ADDITIONALPARAM',
] as const

const insertHeader = insertInto('OFFLINE_SYNC_MESSAGEPUSH', headerColumns)
const insertDetail = insertInto('OFFLINE_SYNC_MESSAGEPUSHDETAIL', detailColumns)

/** Of a message that the server refused again and again: the goods that it books may have been picked or counted since. */
const isRecent = "datetime(m.CREATEDATE) >= datetime('now', '-2 days')"

/**
 * Messages that wait to be sent. One that the server refused three times rests first; after ten refusals, or two days,
 * it isn't sent by itself any more. `CREATEDATE` runs seven hours ahead of the clock that it is compared with.
 */
const pending = `(m.EXEC_COUNT < 3 OR (m.EXEC_COUNT < 10 AND ${isRecent} AND datetime(m.CREATEDATE) <= datetime('now', '-5 minutes')))`

/** Every detail of every message that waits. */
const pendingDetails = `FROM OFFLINE_SYNC_MESSAGEPUSH m JOIN OFFLINE_SYNC_MESSAGEPUSHDETAIL d ON d.TRANID = m.ID WHERE ${pending}`

const hasDetails = 'm.ID IN (SELECT TRANID FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL)'

/** Gives a row when the last change handled is this one. */
const standsAt = 'SELECT 1 WHERE (SELECT LASTPUBLISHERDETAILID FROM OFFLINE_SYSTEMDATA LIMIT 1) IS ?'

/** Version of the device's data, pull position and message queue: the only reader and writer of their tables. */
export class OfflineAppService {
  readonly #app: App
  readonly #sql: LocalDatabase

  constructor(app: App) {
    this.#app = app
    this.#sql = app.use(SQLiteHelperService).warehouse
  }

  /** Queues one business action for the server. Rejects when nothing was stored: "Dữ liệu không hợp lệ." or { message }. */
  PushMessage(message: WorkMessage['message'], messagedetail: WorkMessage['messagedetail']): Promise<void> {
    return this.PushMessageMulti([{ message, messagedetail }])
  }

  /** Queues several actions in this order, all of them or none. `stored` follows also when the page is left meanwhile. */
  async PushMessageMulti(listmessagepush: WorkMessage[], stored?: () => void): Promise<void> {
    const complete =
      listmessagepush?.length && listmessagepush.every(({ message, messagedetail }) => message && messagedetail?.length)
    if (!complete) throw 'Dữ liệu không hợp lệ.'
    const user = this.#app.root.UserName
    await this.InsertMessagePushMulti(listmessagepush.map((work) => queueRows(work, user)))
    stored?.()
  }

  /** Version of the device's data; -1 when there is none. */
  async GetClientVersion(): Promise<number> {
    const [row] = await this.#read<{ VERSIONNUMBER: number }>('SELECT VERSIONNUMBER FROM OFFLINE_SYSTEMDATA LIMIT 1')
    return row ? row.VERSIONNUMBER : -1
  }

  /** Number of the last published change that was handled here. */
  async GetClientLastPublisherDetailId(): Promise<number> {
    const [row] = await this.#read<{ LASTPUBLISHERDETAILID: number }>(
      'SELECT LASTPUBLISHERDETAILID FROM OFFLINE_SYSTEMDATA LIMIT 1',
    )
    if (!row) throw 'LastPublisherDetailId không có'
    return row.LASTPUBLISHERDETAILID
  }

  /** How many messages wait. */
  async CheckPushData(): Promise<number> {
    const [row] = await this.#read<{ RowCount: number }>(
      `SELECT COUNT(*) AS RowCount FROM OFFLINE_SYNC_MESSAGEPUSH m WHERE ${pending}`,
    )
    return row!.RowCount
  }

  /**
   * Applies published changes one after another. A change that fails is logged and passed over; one under which the phone
   * has closed the files is tried once more first. `after` is the number of the change that they follow: nothing is applied
   * to data that stands elsewhere, as its file was exchanged meanwhile.
   */
  async ExcPullData(rows: readonly PulledRow[], after: number): Promise<void> {
    for (const row of rows) if (await this.ExcPullDataEachRow(row, after)) after = row.PULLDETAILID
  }

  /** False when the change left no trace. */
  async ExcPullDataEachRow(
    { PULLDETAILID, PULLID, CREATEDDATE, SQLSTATEMENT }: PulledRow,
    after: number,
  ): Promise<boolean> {
    const moveOn: BatchStatement = ['UPDATE OFFLINE_SYSTEMDATA SET LASTPUBLISHERDETAILID = ?', [PULLDETAILID]]
    const log: BatchStatement = [
      insertInto('SYNC_PUBLISHERDETAIL', [
        'PUBLISHERDETAILID',
        'PUBLISHERID',
        'MESSAGEID',
        'INITTIME',
        'SQL',
        'ISQUEUE',
        'STOREID',
      ]),
      [PULLDETAILID, PULLID, 0, CREATEDDATE, SQLSTATEMENT, 0, 0],
    ]
    const handle = (what: BatchStatement) => this.#sql.sqlBatchIf([standsAt, [after]], [what, moveOn])
    return handle(SQLSTATEMENT)
      .catch(async (failure: SQLiteExecuteFailure) => {
        if (!tellsOfClosedFiles(failure.message)) throw failure
        // They are opened again once every call under way has failed too.
        await this.#app.life.wait(100)
        return handle(SQLSTATEMENT)
      })
      .catch(() => handle(log))
      .catch(() => false)
  }

  /** The oldest waiting message that has details, or the one with this ID; null when there is none. */
  async GetPushData(id: string | null = null): Promise<StoredMessage | null> {
    const headers = await this.#headers(id, hasDetails, 1)
    const [message] = await this.#withDetails(headers)
    return message ? { master: message.messagePush, details: message.messagePushDetails } : null
  }

  /** The ten oldest waiting messages, those without details left out; null when none waits or their details can't be read. */
  async GetListPushData(id: string | null = null): Promise<{ ListPushDataModel: SentMessage[] } | null> {
    const headers = await this.#headers(id, 'TRUE', 10)
    const messages = headers.length > 0 ? await this.#withDetails(headers).catch(() => null) : null
    return messages && { ListPushDataModel: messages }
  }

  async DeletePushData(id: string): Promise<void> {
    await this.#sql.sqlBatch([
      ['DELETE FROM OFFLINE_SYNC_MESSAGEPUSH WHERE ID = ?', [id]],
      ['DELETE FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL WHERE TRANID = ?', [id]],
    ])
  }

  /** Stores one message whole, or nothing. */
  InsertMessagePush(messagepush: MessagePush, listmessagepushdetail: MessagePushDetail[]): Promise<void> {
    return this.InsertMessagePushMulti([{ messagepush, listmessagepushdetail }])
  }

  /** Stores all of the messages, or none. */
  async InsertMessagePushMulti(listmessagepush: QueuedMessage[]): Promise<void> {
    await this.#sql.executeSqlMultiRow(messageInserts(listmessagepush))
  }

  /** Every detail of every waiting message; empty when nothing waits. */
  CheckExistMessagePush(): Promise<PendingRow[]> {
    return this.#read<PendingRow>(`SELECT m.*, d.* ${pendingDetails}`)
  }

  /** How many those are. */
  async countDetails(): Promise<number> {
    const [row] = await this.#read<{ RowCount: number }>(`SELECT COUNT(*) AS RowCount ${pendingDetails}`)
    return row!.RowCount
  }

  /**
   * Rejects as a read of a spoilt file does when any page of the queue's tables or indexes is spoilt. A read passes most
   * of them by, all the more when nothing waits, and yet no message can be stored.
   */
  async checkQueue(): Promise<void> {
    await this.#sql.check(['OFFLINE_SYNC_MESSAGEPUSH', 'OFFLINE_SYNC_MESSAGEPUSHDETAIL']).catch(throwText)
  }

  /** Every detail of the messages that the server refused three times or more, the oldest message first. */
  refusedWork(): Promise<RefusedRow[]> {
    return this.#read<RefusedRow>(
      `SELECT m.*, d.*, ${isRecent} IS TRUE AS isRecent FROM OFFLINE_SYNC_MESSAGEPUSH m JOIN OFFLINE_SYNC_MESSAGEPUSHDETAIL d ON d.TRANID = m.ID WHERE m.EXEC_COUNT >= 3 ORDER BY m.rowid, d.ORDERINDEX`,
    )
  }

  /** Counts one refusal. */
  async UpdatePushData(id: string): Promise<void> {
    await this.#sql.executeSql('UPDATE OFFLINE_SYNC_MESSAGEPUSH SET EXEC_COUNT = EXEC_COUNT + 1 WHERE ID = ?', [id])
  }

  /** As they were queued, whatever the phone's clock said then. An ID names its message whatever its state. */
  async #headers(id: string | null, condition: string, limit: number): Promise<MessagePush[]> {
    const rows = await this.#read<MessagePush>(
      `SELECT m.* FROM OFFLINE_SYNC_MESSAGEPUSH m WHERE ${id === null ? pending : 'm.ID = ?'} AND ${condition} ORDER BY m.rowid LIMIT ${limit}`,
      id === null ? [] : [id],
    )
    return rows.map((row) => ({ ...row, EXEC_DATE: new Date(row.EXEC_DATE), CREATEDATE: new Date(row.CREATEDATE) }))
  }

  /** The messages whole; those without details are left out. */
  async #withDetails(headers: MessagePush[]): Promise<SentMessage[]> {
    if (headers.length === 0) return []
    const details = await this.#read<MessagePushDetail>(
      `SELECT * FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL WHERE TRANID IN (${headers.map(() => '?').join(', ')}) ORDER BY ORDERINDEX`,
      headers.map(({ ID }) => ID),
    )
    return headers
      .map((messagePush) => ({
        messagePush,
        messagePushDetails: details.filter(({ TRANID }) => TRANID === messagePush.ID),
      }))
      .filter(({ messagePushDetails }) => messagePushDetails.length > 0)
  }

  async #read<Found = Row>(query: string, values: unknown[] = []): Promise<Found[]> {
    return (await this.#sql.select<Found>(query, values).catch(throwText)).data
  }
}

function throwText({ message }: SQLiteSelectFailure): never {
  throw message
}

/** What puts messages into the queue, for a transaction that does more than that. */
export function messageInserts(messages: QueuedMessage[]): StatementGroup[] {
  return messages.flatMap(({ messagepush, listmessagepushdetail }): StatementGroup[] => [
    {
      query: insertHeader,
      listparams: [
        headerColumns.map((column) =>
          column === 'EXEC_DATE' || column === 'CREATEDATE' ? messagepush[column].toISOString() : messagepush[column],
        ),
      ],
    },
    {
      query: insertDetail,
      listparams: listmessagepushdetail.map((detail) => detailColumns.map((column) => detail[column])),
    },
  ])
}
