/** The warehouse keeps no status, so goods in damaged packs are a batch of their own. */
export const damagedBatch = 'MOP'

export function statusOf(batch: string | null | undefined) {
  return batch === damagedBatch
    ? { INVENTORYSTATUSID: 2, INVENTORYSTATUSNAME: 'Móp vỏ' }
    : { INVENTORYSTATUSID: 1, INVENTORYSTATUSNAME: 'Mới' }
}
