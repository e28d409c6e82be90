/** By database, the select that gives a row for each message or order with something left to send. */
export const unsentWork = {
  'OfflineApp.db': 'SELECT 1 FROM OFFLINE_SYNC_MESSAGEPUSH',
  'DeliveryApp.db': `SELECT 1 FROM LSM_DELIVERY_JSON WHERE json_array_length(JSON, '$.actions') > 0`,
}
