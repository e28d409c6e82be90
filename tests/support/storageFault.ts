/** What a write is told when a test lets it fail. */
export const diskFull = 'database or disk is full'

/** A write that queues work for the server, of the warehouse or of a delivery. */
export const queuesWork = /INTO OFFLINE_SYNC_MESSAGEPUSH|UPDATE LSM_DELIVERY_JSON/i
