import { readNumber } from '@/lib/readJson'
import { logisticsService, operation } from '@/services/servers/logisticsApi'
import type { MessagePush, MessagePushDetail } from './queue/queuedMessage'

/** What the server answers about the device's database and queue. */
export interface OfflineBusinessResponse<Payload> {
  /** 0: done. 2, to a pushed message: refused. Anything else is a failure on the server's side. */
  result: number
  t: Payload
  /** Why it failed. */
  messageError?: string | null
}

/** A whole new database file waits at `downloadLink`. */
export interface VersionAnswer {
  isUpdateVersion: boolean
  downloadLink: string
}

/** One published change of the warehouse data. */
export interface PulledRow {
  /** Number in the published series. */
  PULLDETAILID: number
  PULLID: number
  SQLSTATEMENT: string
  CREATEDDATE: string
}

export interface PullAnswer extends VersionAnswer {
  isSync?: boolean
  /** In the order in which they are to be applied. */
  syncData?: PulledRow[]
}

/** One message with its steps, as it travels. */
export interface SentMessage {
  messagePush: MessagePush
  messagePushDetails: MessagePushDetail[]
}

/** What became of one message of a list. */
export interface ListedAnswer {
  messagePush: { ID: string }
  /** Not empty: the server has stored the message. */
  strData?: string | null
  /** The server refused it. */
  IsError?: boolean
}

/** Without a number the server has failed. */
const numbered = {
  take: <Payload>(answer: OfflineBusinessResponse<Payload>) => ({
    ...answer,
    result: readNumber(answer.result) ?? NaN,
  }),
}

/**
 * The server side of the local database. A pushed message rejects with null only when the server has answered with
 * nothing; else nobody knows whether it arrived.
 */
export const OfflineBusinessApi = logisticsService(
  {
    /** Client version -1 asks for a whole new database. */
    CheckVersionAPI: operation<
      { clientVersion: number; clientPassword: string },
      OfflineBusinessResponse<VersionAnswer>
    >({
      path: '/api/OfflineBusiness/CheckVersion',
      ...numbered,
    }),
    GetPullDataAPI: operation<
      { lastPublisherDetailId: number; clientPassword: string },
      OfflineBusinessResponse<PullAnswer>
    >({
      path: '/api/OfflineBusiness/GetPullData',
      ...numbered,
    }),
    PushDataAPI: operation<SentMessage, OfflineBusinessResponse<unknown>>({
      path: '/api/OfflineBusiness/PushData',
      ...numbered,
      timeout: 5_000,
      failure: (failed) => (failed ? 'ajax error' : null),
    }),
    PushDataByListMessage: operation<{ ListPushDataModel: SentMessage[] }, { ListPushDataModel?: ListedAnswer[] }>({
      path: '/api/OfflineBusiness/PushDataByListMessage',
      reply: 'text',
      timeout: 50_000,
    }),
    /** Lets the server delete the temporary file behind a download link. Nobody needs the answer, but the start waits for it. */
    RemoveSqliteTemporaryAPI: operation<{ filePath: string }, OfflineBusinessResponse<boolean>>({
      path: '/api/OfflineBusiness/RemoveSqliteTemporary',
      timeout: 10_000,
    }),
  },
  { captionPrefix: 'Error: ', failure: () => null, empty: 'failed' },
)
export type OfflineBusinessApi = InstanceType<typeof OfflineBusinessApi>
