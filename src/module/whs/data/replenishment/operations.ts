import { asRefusal, wifiFailure, wifiText } from '@/app/failures'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { ByUser, InStores } from '../picking/operations/fields'
import type { UpToDate } from '../UpToDate'
import type { ShelfRow, StoreUnit } from './countRecords'
import type { Id, StockRow, SuggestionRow, TaskStatus } from './records'

// A member typed `string` that stands for rows is their JSON text: `listOrNone` reads it.

type Reply<Members = object> = LogisticApiResponse & Partial<Members>
/** The rows themselves, unless the server refuses. */
type Suggestions = SuggestionRow[] | LogisticApiResponse
type InArea = { listParentLocationID: Id }
type OnShelf = { StoreID: number; FromLocationID: number }

const at = (name: string) => ({ path: '/api/Appoffline/' + name })
/** Operations for which an empty answer is none. */
const checked = { empty: 'failed', captionPrefix: 'Error: WHSController.' } as const
/** Spelled as the callers of these operations read it. */
const inMesage = () => asRefusal(wifiText, 'Mesage')

/** What is to be moved. */
export const suggestionOperations = {
  CheckMinStockByShelf: operation<InStores, Reply<{ ListObj: string }>, UpToDate>({
    ...at('CheckMinStock'),
    reply: 'text',
    caption: 'CheckMinStock',
  }),
  CheckMinStockByTopProduct: operation<InStores, Reply<{ ListObj: string }>, UpToDate>({
    reply: 'text',
    caption: 'CheckMinStock',
  }),
  SuggestAddProduct: operation<InStores, Suggestions, UpToDate>(at('SuggestAddProductAppoffline')),
  SuggestAddProductByProperty: operation<InStores & { intTypeID: number }, Suggestions, UpToDate>(
    at('SuggestAddProductByPropertyAppoffline'),
  ),
  /** For light shelves, with their floors. */
  SuggestAddProductExtendLocation: operation<InStores, Suggestions, UpToDate>(
    at('SuggestAddProductExtendLocationAppoffline'),
  ),
  /** What else is to be taken from a reserve shelf. */
  SuggestAddProductRemain: operation<
    { intStoreID: number; intFromLocationID: number; strProductIDExcept: string },
    Suggestions,
    UpToDate
  >({
    postQuery: ({ intStoreID, intFromLocationID, strProductIDExcept }) => ({
      intStoreID,
      intFromLocationID,
      strProductIDExcept: strProductIDExcept.trim(),
    }),
    bearerAlways: true,
    failure: wifiFailure,
    ...checked,
  }),
  /** `t`: the user's `ProcessRow`s of an area. `isOnline`: they are confirmed at once, not through the queue. */
  GetRequestStockProcessForUser: operation<
    ByUser & InStores & { listParentLocationID: Id | null; strZoneType?: string },
    Reply<{ isOnline: boolean; t: string }>,
    UpToDate
  >({ reply: 'text' }),
  /** Keeps up to so many `TaskRow`s for the user. Area -1 gives an overview of all. */
  GetAddProductByUser: operation<InStores & ByUser & InArea & { intTakeNumber: number }, Reply<{ ListObj: string }>>(),
  UpdateAddProduct: operation<{ lstWHS_AddProductBO: TaskStatus[] }, Reply>(),
}

/** Areas, helpers and switches. */
export const setupOperations = {
  /** `Data`: [{ PARENTLOCATIONID, PARENTLOCATIONSYMBOL, TOTALPRODUCT }]. */
  WHSRequestStockGetByStore: operation<InStores & { strZoneType?: string }, Reply<{ Data: string }>, UpToDate>({
    reply: 'text',
  }),
  /** Has the server work out suggestions for the shelves that come first. */
  SuggestPriorityLocation: operation<InStores & ByUser, Reply, UpToDate>({ reply: 'text' }),
  /** `Data`: the JSON text of { IsMergeAddProductAlphabelt, IsHardPalletCode }. */
  GetConfigForAddProductAlphabelt: operation<
    ByUser & { intStoreID: number; intBrandID?: number; intCompanyID?: number },
    Reply<{ Data: string }>
  >({ reply: 'text', ...checked }),
  /** `ListUser`: [{ USERNAME }], who may help with products of this sub-group. */
  GetUserSuppor: operation<{ strSubGroupID?: Id }, Reply<{ ListUser: string }>>({ reply: 'text' }),
}

type OfDelivery = { strProductID: string; strBatchno?: string | null }
type Process = { RequestStockProcessID: Id; ConfirmQuantity: number }

/** What lies on a shelf, and counts of it that are recorded at once. */
export const stockOperations = {
  GetPutAwatyProductOfLocationVer2: operation<
    { strlocationsymbol: string } & InStores & OfDelivery,
    Reply<{ ListPutAwayProductDetailBO: ShelfRow[]; listExchangeUnitByStore: StoreUnit[] }>,
    UpToDate
  >({ reply: 'text' }),
  /** `listPutAwayProductBO` is the JSON text of the count rows. */
  BeforeStartStockCount: operation<
    { listPutAwayProductBO: string } & ByUser & InStores & { ListRequestStockProcessBO: Process[] | Process | null },
    Reply
  >({ reply: 'text' }),
  /** Sets the product's stock on the shelf to 0. */
  ClearLocaitonStockInfoQuantity: operation<{ strLocationSymbol: string } & ByUser & InStores & OfDelivery, Reply>({
    reply: 'text',
  }),
  WHSPutawayProductSearch: operation<OnShelf & { ListProduct: [] }, Reply<{ dtReturn: StockRow[] }>, UpToDate>(checked),
  /** The same with the code of each row's pallet. */
  WHSPutAwayProductByLocationID: operation<OnShelf & { ListProduct: [] }, Reply<{ dtReturn: StockRow[] }>, UpToDate>({
    failure: inMesage,
    ...checked,
  }),
}

/** Where the rest of a pallet goes, and moves that are booked at once. */
export const palletOperations = {
  /** Shelves whose pallet the one product that is left can join. */
  SuggestToLocationReturn: operation<
    OnShelf & { SearchProductBO: StockRow },
    Reply<{ ToLocationInfo: { TOLOCATIONID: number; TOLOCATIONSYMBOL: string }[] }>
  >({ failure: wifiFailure, ...checked }),
  /** `Data`: [{ SUGGESTLOCATIONID, SUGGESTLOCATIONSYMBOL, PRIORITIZE }]. */
  SuggestReturnLocationAgain: operation<
    {
      STOREID: number
      APPNAME: 'Châm Hàng'
      listInputPalletBO: StockRow[]
      intType: 2
      userName: string
      intFromLocationID: number
    },
    Reply<{ Data: string }>
  >({ ...at('SuggestLocationForPallet'), reply: 'text', ...checked }),
  ConfirmReturnLocation: operation<{ lstPutawayProductDetail: object[]; putawayUser: string }, Reply>({
    reply: 'text',
    failure: inMesage,
    ...checked,
  }),
  ConfirmAddProduct: operation<
    {
      lstPutawayProductDetail: object[]
      inputquantity: number
      putawayUser: string
      /** Framed by commas. */
      strUserSupListID: string
      listDetailFeedBack: object[]
    },
    Reply
  >({ reply: 'text', ...checked }),
}
