/** What a screen hands in for one business action. `whs/data/pushMessages` builds it. */
export interface WorkMessage {
  message: WorkMessageHeader
  /** The server procedures of the action, in the order in which they run. */
  messagedetail: WorkMessageDetail[]
}

export interface WorkMessageHeader {
  /** The server executes each ID once, however often it arrives. */
  ID: string
  /** The action in words, for the people who read the queue. */
  ACTION: string
  MODULE: 'WHS'
}

export interface WorkMessageDetail {
  ID: string
  ACTION: string
  /** Server procedure to run. */
  STORENAME: string
  /** JSON list of { name, value, notes }. */
  PARAM: string
  /** Name of the procedure's output parameter, or "". */
  PARAM_OUT: string
  EXEC_TYPE: number
  EXEC_MESSAGE: string
  /** Data for the server beside the procedure, in the form of `PARAM`. */
  ADDITIONALPARAM?: string | null
}

/** A row of `OFFLINE_SYNC_MESSAGEPUSH`. The two dates are stored and sent as ISO text. */
export interface MessagePush extends WorkMessageHeader {
  /** How often the server refused it. */
  EXEC_COUNT: number
  EXEC_BY: string
  EXEC_DATE: Date
  CREATEBY: string
  /** Wall-clock time in Vietnam, marked as UTC. */
  CREATEDATE: Date
  MODIFYBY: string | null
  MODIFYDATE: string | null
  STATUS: string
  MESSAGE: string | null
}

/** A row of `OFFLINE_SYNC_MESSAGEPUSHDETAIL`. */
export interface MessagePushDetail extends WorkMessageDetail {
  /** `ID` of its message. */
  TRANID: string
  /** Place in the message, from 1. */
  ORDERINDEX: number
  MESSAGE: string | null
  EXCEPTION_MESSAGE: string | null
}

export const vietnamOffset = 7 * 3_600_000

/** The rows under which a message waits in the queue. */
export function queueRows(
  { message, messagedetail }: WorkMessage,
  userName: string,
): { messagepush: MessagePush; listmessagepushdetail: MessagePushDetail[] } {
  const time = new Date(Date.now() + vietnamOffset)
  return {
    messagepush: {
      ID: message.ID,
      ACTION: message.ACTION,
      MODULE: message.MODULE,
      EXEC_COUNT: 0,
      EXEC_BY: userName,
      EXEC_DATE: time,
      CREATEBY: userName,
      CREATEDATE: time,
      MODIFYBY: null,
      MODIFYDATE: null,
      STATUS: 'NONE',
      MESSAGE: null,
    },
    listmessagepushdetail: messagedetail.map((detail, index) => ({
      ...detail,
      ADDITIONALPARAM: detail.ADDITIONALPARAM ?? null,
      TRANID: message.ID,
      ORDERINDEX: index + 1,
      MESSAGE: null,
      EXCEPTION_MESSAGE: null,
    })),
  }
}
