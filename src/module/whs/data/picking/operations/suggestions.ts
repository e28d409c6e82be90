import { asRefusal, wifiFailure } from '@/app/failures'
import { withLists } from '@/services/servers/listIn'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { UpToDate } from '../../UpToDate'
import type { AreaRow, RequestProduct, ShortProduct, SuggestedProduct } from '../records'
import { long, type ByUser, type ForOrders, type InAreas, type InStores } from './fields'

/** `objLocation` is empty when nothing can be had. Suggestions for lines of this device carry their `AllocatedProductID`. */
export interface SuggestionReply extends LogisticApiResponse {
  objLocation?: SuggestedProduct[]
  /** Lines that the stock doesn't cover. */
  lstNotEnough?: ShortProduct[]
}

/** How each operation with such an answer is read: some lines come without packing units. */
export const suggested = {
  reply: 'text',
  lists: ['objLocation', 'lstNotEnough'],
  take: <Reply extends { objLocation?: SuggestedProduct[] }>(reply: Reply): Reply => ({
    ...reply,
    objLocation: reply.objLocation!.map((line) => withLists(line, 'listExchangeQuantityUnit')),
  }),
} as const

/** For lines that this device holds. An area may stand in the list several times. */
type ForLines = InAreas & InStores & { lstRequestLocationProduct: RequestProduct[] }

/** A line of an online grocery order. */
export interface GroceryLine extends SuggestedProduct {
  /** Its expiry for the picker to read, as markup. */
  ExpiryDate?: string | null
  /** Its last part is the aisle. */
  RowLocationSymbol?: string | null
  /** `Quantity` in base units. */
  ExchangedQuantity: number
  /** It is sold by weight, and has been weighed. */
  requestWeighing?: boolean
  isReScale?: boolean
  /** Nominal weight of one unit, in kilograms. */
  ProductWeight: number
}

/** A line of a request to prepare goods, at one shelf. */
export interface PreparationLine extends SuggestedProduct {
  /** Product that it is counted under; may be empty, then it is its own. */
  MainProductID: string
  /** `Quantity` in base units. */
  ExchangedQuantity?: number
  LotID?: string | null
  /** It is meant to stand beside a line of the same delivery. */
  IsClone?: boolean
}

/** A product to prepare, as `SuggestLocationPreparation` lists it. */
export interface PreparationProduct {
  PickingID: number
  MainProductID?: string
  ProductID: string
  ProductName: string
  ImageUrl: string | null
  RequestQuantity: number
  PickedQuantity: number
  QuantityUnit: string
}

/** Which shelves the server would take pick lines from. */
export const suggestionOperations = {
  SuggestedLocation: operation<ForLines, SuggestionReply, UpToDate>({
    ...suggested,
    defaults: { strZoneType: '1,2,5' },
    ...long,
  }),
  /** With lights at the shelves. */
  SuggestedLocationByLight: operation<ForLines, SuggestionReply, UpToDate>({
    ...suggested,
    defaults: { strZoneType: '1,2,5' },
    ...long,
  }),
  SuggestedLocationByLightNew: operation<ForLines, SuggestionReply, UpToDate>({
    ...suggested,
    defaults: { strZoneType: '3,4,5' },
    ...long,
  }),
  /** For an online grocery order. */
  SuggestLocationGROVIOnLine: operation<
    ForOrders & InStores & ByUser & { strRequestPickupID: string },
    LogisticApiResponse & {
      objLocation?: GroceryLine[]
      lstNotEnough?: GroceryLine[]
      /** Beside a refusal: another request should be asked for. */
      IsRetry?: boolean
      isSOReduceQuantity?: boolean
      intOutputLocationID?: number
      strdeliveryTypeName?: string
      strDeliveryTime?: string
      objOutputStore?: { STOREID: number; STORENAME: string }
      /** JSON texts. */
      dtSO?: string
      ConfigPercentScale?: string
      isPackageNow?: boolean
    },
    UpToDate
  >({ ...suggested, failure: wifiFailure }),
  /** Areas of a picking code. `IsOdd`: 1 single items, else full cartons. */
  SuggestParentLocationForPickup: operation<
    ForOrders & InStores & { IsOdd: number },
    LogisticApiResponse & { lstParentLocation?: AreaRow[]; lstVoucher?: string; intOutputLocationID?: number },
    UpToDate
  >({ reply: 'text', lists: ['lstParentLocation'], failure: wifiFailure }),
  /** Keeps the areas for the user until they are given back. `strPickingSO` is the picking code. */
  SuggestLocationForPickup: operation<
    ForOrders & InStores & ByUser & InAreas & { strPickingSO: string; IsOdd: number; intPickingType: number },
    SuggestionReply & { /** Framed by commas. */ strDivisionProductQuantityAppStoreIDs?: string },
    UpToDate
  >({ ...suggested, failure: wifiFailure }),
  SuggestLocationPreparation: operation<
    InStores & ByUser & { strPickingID: string | number },
    LogisticApiResponse & {
      Result?: PreparationProduct[]
      objLocation?: PreparationLine[]
      lstNotEnough?: (ShortProduct & { MainProductID: string; ExchangeProductID: string })[]
      intOutputLocationID?: number
    },
    UpToDate
  >({
    ...suggested,
    lists: [...suggested.lists, 'Result'],
    empty: 'failed',
    failure: (failed) =>
      failed ? wifiFailure() : asRefusal('Không lấy được dữ liệu sản phẩm cần châm. Vui lòng tắt app thử lại'),
    ...long,
  }),
}
