import { asRefusal, wifiFailure } from '@/app/failures'
import { readList, withLists } from '@/services/servers/listIn'
import { operation, type LogisticApiResponse } from '@/services/servers/logisticsApi'
import type { UpToDate } from '../../UpToDate'
import type { OutputLine, PackageDetail } from '../records'
import { long, tryAgain, type ByUser, type ForOrders, type InStores } from './fields'

/** What can't leave. Servers needn't say more of it. */
export type WarningLine = Partial<OutputLine> &
  Pick<OutputLine, 'DevisionCode' | 'ProductName' | 'RequestQuantity' | 'Quantity' | 'OutputedQuantity'>

/** What can leave the distribution centre. */
export interface OutputReply extends LogisticApiResponse {
  /** The server still has work of the user to execute. */
  NONEXEC?: boolean
  ListOutputProduct?: OutputLine[]
  /** Shown as warnings; never sent back. */
  ListWarning?: WarningLine[]
}

/** A place where goods wait for the truck. */
export interface WaitingLine {
  LocationID: number
  LocationSymbol: string
  /** Its gate. */
  GateSymbol: string
}

export interface SuggestedLine extends WaitingLine {
  /** The goods are for a store that opens: the worker scans a line instead. */
  IsOpeningStore: boolean
  /** Codes of the lines where the order already has goods. */
  ListLocationSymbol: string[]
  /** The worker has to choose one of these areas first. */
  IsChoseParentLocation: boolean
  ListParentLocation: { LocationID: number; LocationSymbol: string }[]
  /** Lines on other floors. */
  ListSuggestMultiFloor: WaitingLine[]
}

/** The output of a store with waiting lines. */
export interface LineOutputReply extends OutputReply {
  ListPackage?: PackageDetail[]
  SuggestLine?: SuggestedLine
  traceid?: string
  /** 15: goods that change their store. */
  OrderTypeID?: number
}

/** A location that the server knows. `ZoneType` 8: a second waiting line, 10: the line of a store that opens. */
export interface FoundLocation {
  IsError: boolean
  Message?: string
  LocationID?: number
  ZoneType?: number
}

/** Goods of an ICT order that change their store. */
export interface Transfer {
  /** As the worker knows it. */
  StoreChangeOrderID: string
  StoreChangeID: string
}

interface IctReply {
  isError: boolean
  message?: string
  data?: { lstVoucherConcern: Transfer[]; lstStoreChangeID: string[] } | null
}

/** From picked goods to an output voucher, by way of the waiting lines. */
export const outputOperations = {
  /** Output lines of orders that travel in green boxes. */
  GetAllocatedProductToChangeToStandbyLocation: operation<ForOrders & InStores & ByUser, OutputReply, UpToDate>({
    reply: 'text',
    lists: ['ListOutputProduct', 'ListWarning'],
  }),
  /** Output lines with their packages and a waiting line; `traceid` goes back with the voucher. */
  GetOutputProducts2: operation<
    ForOrders &
      InStores &
      ByUser & {
        /** Area to bring the goods to; 0 when none was chosen. */
        intParentLocationID: number
        /** First area picked in. */
        intPickingParentLocationID: number
      },
    LineOutputReply,
    UpToDate
  >({
    reply: 'text',
    lists: ['ListOutputProduct', 'ListWarning', 'ListPackage'],
    take: ({ SuggestLine, ...reply }: LineOutputReply) => ({
      ...reply,
      SuggestLine:
        SuggestLine && withLists(SuggestLine, 'ListLocationSymbol', 'ListParentLocation', 'ListSuggestMultiFloor'),
    }),
  }),
  GetLocationBySymbol: operation<InStores & { strLocationSymbol: string }, FoundLocation>({
    path: '/api/Appoffline/GetLocationBySymbolAppOffline',
    reply: 'text',
    take: firstLocation,
  }),
  /** Says at which waiting line an order stands; `LocationID` is that line's. */
  LineInsert: operation<
    InStores & ForOrders & ByUser & { strLocationSymbol: string },
    LogisticApiResponse & { LocationID?: number }
  >({ reply: 'text' }),
  /**
   * `DevisionCode` is the new voucher. A refusal with "[EXISTED]" in its text: the lines had been output already. Only
   * the first three fields are needed when the goods don't go to a waiting line.
   */
  CreateOutputVoucher: operation<
    ByUser & {
      /** Where the goods wait for the truck. */
      strLocationSymbol: string
      listOutputProduct: OutputLine[]
      lstPackageDetail?: PackageDetail[]
      /** Output location and waiting line. */
      FromLocationID?: number
      ToLocationID?: number
      /** User names of those who helped, framed by commas. */
      SupportUser?: string
      /** Framed by commas. */
      strStoreIDs?: string
      traceid?: string
    },
    LogisticApiResponse & { DevisionCode?: string }
  >({
    reply: 'text',
    defaults: { lstPackageDetail: [], FromLocationID: 0, ToLocationID: 0, SupportUser: '', strStoreIDs: ',0,' },
  }),
  /** May the goods of these orders change their store? The order codes stand in `strStoreIDs`. */
  GetInfoStoreChangeOrderDetail: operation<{ strStoreIDs: string }, LogisticApiResponse>({
    reply: 'text',
    failure: wifiFailure,
  }),
  /** Takes an order off the waiting line that was suggested for it. */
  UpdateVoucherConcernLine: operation<
    ForOrders & ByUser & { ToLocationID: number; strLocationSymbol: string },
    LogisticApiResponse
  >({
    reply: 'text',
    failure: (_, { strVoucherConcern }) =>
      asRefusal(
        `Lỗi gỡ lệnh chia [${strVoucherConcern}] ra khỏi gợi ý line chờ. Vui lòng liên hệ IT kiểm tra, xin cảm ơn!${tryAgain}`,
      ),
    ...long,
  }),
  /** Outputs for an ICT store. Without `data` the server is still at work: ask again. */
  OutProductICT: operation<ByUser & { strRequestPickupID: string }, IctReply>({
    reply: 'text',
    take: ({ data, ...reply }: IctReply) => ({
      ...reply,
      data: data && withLists(data, 'lstVoucherConcern', 'lstStoreChangeID'),
    }),
    failure: () => asRefusal('Lỗi xuất hàng cho kho ICT' + tryAgain),
    ...long,
  }),
}

function firstLocation(
  answer: LogisticApiResponse & { Data?: unknown },
  { strLocationSymbol }: { strLocationSymbol: string },
): FoundLocation {
  if (answer.IsError) return answer
  const [found] = readList<{ LOCATIONID: number; ZONETYPE: number }>(answer.Data)
  return found
    ? { IsError: false, LocationID: found.LOCATIONID, ZoneType: found.ZONETYPE }
    : asRefusal(`Không tìm thấy vị trí [${strLocationSymbol}] trong hệ thống. Vui lòng kiểm tra lại, xin cảm ơn!`)
}
