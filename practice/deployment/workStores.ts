/*
 * Builds the reply from the world on each call: its store settings are spread in, and the stores
 * marked as warehouses become the list, their keys serving as STOREID.
 */
import type { StoreSettingsReply } from '@/services/servers/WHSService'
import { logistics } from '../operations'
import type { PracticeArea } from '../PracticeArea'

/** The distribution centres, and what is switched on where. */
export const workStores: PracticeArea = {
  routes(routes, world) {
    logistics(routes, 'WHSStoreGROVIGet', 'text', (): StoreSettingsReply => ({
      IsError: false,
      ...world.storeSettings,
      lstGROVIOfflineStoreBO: [...world.stores]
        .filter(([, store]) => store.isWarehouse)
        .map(([STOREID, { name }]) => ({ STOREID, STORENAME: name })),
    }))
  },
}
