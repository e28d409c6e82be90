import { packageType } from '@/module/whs/data/picking/records'
import type { AreaNamedBy } from './job/lineRules'
import type { SuggestionRules } from './job/Suggestions'

/** How a tool takes its orders from the list to the chosen areas. */
export interface JobProfile {
  suggestions: SuggestionRules
  /** Beside the picker's own ticks: the box "TẤT CẢ", or the zones of the orders' barcodes, which tick themselves. */
  ticks: 'all' | 'zones' | 'none'
  areaNamedBy: AreaNamedBy
  /** Where the goods are brought: to the output location of the orders, or to the deployment's own. */
  target: 'order' | 'fixed'
}

/** The same for a tool that walks by scans. */
export interface WalkProfile extends JobProfile {
  /** First word of the scan boxes. */
  scanWord: 'Scan' | 'Quét'
  /** The picker may confirm less than the stop asks for. */
  typedQuantity: boolean
  /** Further lines of the order at the stop are booked with 0; either way they wait for the next walk. */
  booksFurtherLines: boolean
  /** Of the package that a pick goes into: the order itself, or a green bin. Absent: none is booked. */
  packageType?: number
}

export const plain: WalkProfile = {
  suggestions: { operation: 'SuggestedLocation', withFinished: true, shortStock: 'server', withoutShelves: 'goes on' },
  ticks: 'all',
  areaNamedBy: 'LocationSymbol',
  target: 'order',
  scanWord: 'Scan',
  typedQuantity: true,
  booksFurtherLines: true,
}

export const packaged: WalkProfile = {
  ...plain,
  suggestions: {
    ...plain.suggestions,
    operation: 'SuggestedLocationByLight',
    withoutShelves: { text: 'Không có danh sách lấy hàng khu B. Vui lòng kiểm tra lại lịch sử lấy hàng!' },
  },
  ticks: 'none',
  areaNamedBy: 'LstLocationSymbol',
  typedQuantity: false,
  booksFurtherLines: false,
  packageType: packageType.unboxed,
}

export const inBins: WalkProfile = {
  ...packaged,
  suggestions: { ...packaged.suggestions, operation: 'SuggestedLocationByLightNew' },
  ticks: 'zones',
  scanWord: 'Quét',
  packageType: packageType.greenBox,
}

export const byLight: JobProfile = {
  suggestions: { operation: 'SuggestedLocation', withFinished: false, shortStock: 'device', withoutShelves: {} },
  ticks: 'all',
  areaNamedBy: 'LocationSymbol',
  target: 'fixed',
}
