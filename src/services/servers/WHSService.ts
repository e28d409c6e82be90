/*
 * Declares three logistics operations by request and reply type, from which `logisticsService`
 * builds the class that callers use. All three take their reply as text, and they share one
 * caption prefix and one failure answer.
 */
import { asRefusal, wifiText } from '@/app/failures'
import type { MenuItem, MenuProject } from '@/app/RootState'
import { logisticsService, operation } from './logisticsApi'

interface MenuReply {
  IsError: boolean
  MessageDetail?: string
}

export interface StoreSettingsReply {
  IsError: boolean
  Message?: string
  /** JSON text of { WEIGHT, VOLUME }. */
  objPropertiesPackage?: string
  /** JSON text of [{ LSTSTOREID }]. */
  lstStorePackageDelivery?: string
  lstStorePackageTool?: string
  lstStoreTestLine?: string
  strStoreTestSeal?: string
  isOffOldTool?: unknown
  strActiveSealPackageStore?: string
  lstUserPushMessageByList?: string
  lstStorePushMessageByList?: string
  lstStoreNewTool?: string
  lstStoreNewToolAddProduct?: string
  /**
   * The one list here that is typed as an array and not as text; it is also the one named in
   * `lists` below.
   */
  lstGROVIOfflineStoreBO: { STOREID: number; STORENAME: string }[]
}

/** Warehouse menus, work stores and their settings. */
export const WHSService = logisticsService(
  {
    LoadMenuWHS: operation<{ strUserName: string }, MenuReply & { lstMenuModel?: MenuItem[] | MenuProject[] }>({
      reply: 'text',
    }),
    WHSStoreGROVIGet: operation<{ strStoreIDs: string }, StoreSettingsReply>({
      reply: 'text',
      lists: ['lstGROVIOfflineStoreBO'],
      caption: 'GetGROVIStores',
    }),
    LoadMenuMobileApp: operation<
      { strUsername: string; strStoreIDs: number },
      MenuReply & { lstMenuModel?: MenuProject[] }
    >({ reply: 'text' }),
  },
  {
    captionPrefix: 'Error: UrlLogisticAPIFunction.',
    // Being a function, it builds the refusal when called, not while the module loads.
    failure: () => asRefusal(wifiText),
  },
)
/**
 * The constant above is a class value only; this type of the same name lets it annotate instances.
 */
export type WHSService = InstanceType<typeof WHSService>
