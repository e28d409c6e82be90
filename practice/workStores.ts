/*
 * Answers the request for store settings with those of the world and its warehouses; the list
 * comes after the spread, so it replaces a field of that name.
 */
import type { Hono } from 'hono'
import type { StoreSettingsReply } from '@/services/servers/WHSService'
import { logistics } from './operations'
import type { World } from './World'

/** The distribution centres, and what is switched on where. */
export function workStores(routes: Hono, world: World): void {
  logistics(routes, 'WHSStoreGROVIGet', 'text', (): StoreSettingsReply => ({
    IsError: false,
    ...world.storeSettings,
    lstGROVIOfflineStoreBO: [...world.stores]
      .filter(([, store]) => store.isWarehouse)
      .map(([STOREID, { name }]) => ({ STOREID, STORENAME: name })),
  }))
}
