import { packageType } from '@/module/whs/data/picking/records'
import type { JobKey } from '../shared/orders/OrderJob'
import type { StoreKind } from '../shared/output/OutputRun'
import type { StandbyTerms } from '../shared/output/standbyMessages'
import type { StandbyRules } from '../shared/output/StandbyMove'
import { expiresWith } from '../shared/run/stops'
import { stopWithPacks } from '../shared/run/stopWithPacks'
import type { TooLittle } from '../shared/units/quantityRefusal'
import type { VoiceRunRules } from '../shared/voice/VoiceRun'

/** In what the three green-box tools differ. */
export interface GreenBoxProfile {
  title: string
  jobKey: JobKey
  /** The order table names each order's shop. */
  showsShops: boolean
  /** Stores that don't pick into green boxes are sent to another tool. */
  needsGreenBoxStore: boolean
  /** What the server suggests in cartons is left to others. */
  leavesCartons: boolean
  walkingOrder: 'shelves' | 'server'
  run: VoiceRunRules
  tooLittle: TooLittle
  /** Loose goods go into a box that the picker scans. Else each pick of them is a package with a number of its own. */
  scansBoxes: boolean
  /** What stands under a packing unit of this `BOXTYPE`. */
  unitNotes: (boxType: number) => { stressed?: string; text: string }[]
  /** The button that skips a stop: before its shelf, if there is one, and at a product with or without loose goods. */
  skipTexts: { shelf?: string; boxed: string; unboxed: string }
  kinds: StoreKind[]
  /** The areas stay on the page beside an output list. */
  keepsAreas: boolean
  /** Absent: the usual one. */
  packagesTitle?: string
  standby: Pick<StandbyTerms, 'moves'> &
    Pick<StandbyRules, 'unknownCode'> & {
      /** What comes again when the server wasn't ready for the move. */
      repeats: 'list' | 'move'
    }
  movedText: string
}

const notIntoBox = { stressed: 'KHÔNG', text: 'bỏ vào thùng xanh' }

/** Division orders into scanned boxes; out to a standby location or on a voucher. */
export const boxedOrders: GreenBoxProfile = {
  title: 'Lấy hàng lệnh chia có thùng xanh',
  jobKey: 'listVourcherV2',
  showsShops: false,
  needsGreenBoxStore: true,
  leavesCartons: false,
  walkingOrder: 'shelves',
  run: { stop: stopWithPacks, isDuplicate: expiresWith, closing: 'repeated' },
  tooLittle: 'zeroOrLess',
  scansBoxes: true,
  unitNotes: (boxType) => (boxType === packageType.greenBox ? [] : [notIntoBox]),
  skipTexts: { shelf: 'Bỏ qua', boxed: 'Bỏ qua', unboxed: 'Bỏ qua' },
  kinds: ['packageDelivery', 'plain'],
  keepsAreas: false,
  packagesTitle: 'Danh sách sản phẩm cần đưa ra vị trí chờ xe',
  standby: { moves: 'package', unknownCode: 'clears', repeats: 'list' },
  movedText: 'Đã chuyển hàng ra vị trí chờ xe.',
}

/** Division orders without a box scan; always out to a standby location. */
export const divisionOrders: GreenBoxProfile = {
  ...boxedOrders,
  jobKey: 'listVourcherMultiV2',
  showsShops: true,
  needsGreenBoxStore: false,
  run: { stop: stopWithPacks, closing: 'once' },
  tooLittle: 'lessThanOne',
  scansBoxes: false,
  unitNotes: (boxType) => [
    ...(boxType === packageType.greenBox ? [] : [{ text: 'LẤY CHẲN' }]),
    ...(boxType === packageType.unboxed ? [{ text: 'LẤY LẺ' }] : []),
  ],
  skipTexts: { shelf: 'Bỏ qua', boxed: 'Bỏ qua sản phẩm này', unboxed: 'Bỏ qua sản phẩm này' },
  kinds: ['packageDelivery'],
  standby: { moves: 'package', unknownCode: 'keeps', repeats: 'list' },
}

/** What wholesale orders have beside cartons; out to a waiting line, to a standby location or on a voucher. */
export const wholesale: GreenBoxProfile = {
  title: 'Lấy hàng sỉ Voice (lẻ) - Thùng xanh',
  jobKey: 'listVourcher',
  showsShops: false,
  needsGreenBoxStore: false,
  leavesCartons: true,
  walkingOrder: 'server',
  run: { ...boxedOrders.run, closing: 'once' },
  tooLittle: 'zeroOrLess',
  scansBoxes: true,
  unitNotes: (boxType) => [boxType === packageType.greenBox ? { text: notIntoBox.text } : notIntoBox],
  skipTexts: { boxed: 'Bỏ qua sản phẩm này', unboxed: 'Bỏ qua' },
  kinds: ['testLine', 'packageDelivery', 'plain'],
  keepsAreas: true,
  standby: { moves: 'packageDetail', unknownCode: 'keeps', repeats: 'move' },
  movedText: 'Đã chuyển hàng ra vị trí chờ.',
}
