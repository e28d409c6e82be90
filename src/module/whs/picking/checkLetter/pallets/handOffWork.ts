/*
 * Describes, as plain data, what the server is to do for one pallet; nothing is sent from here.
 * The pallet's facts, the user's name and the store go into one or two calls, which are returned
 * with the texts of their queue and a voucher that joins order and pallet code.
 */
import { packageType } from '@/module/whs/data/picking/records'
import type { ServerCall, ServerWork } from '@/module/whs/shared/serverLog/queueServerCalls'

export interface HandedPallet {
  code: string
  order: string
  isQC: boolean
  isReused: boolean
  isOnline: boolean
  /** Its goods go from the output location to packing. */
  goesToPacking: boolean
}

const toPacking = 'Chuyển tồn O1 qua vị trí chờ đóng gói'

/** What the server is to do with a pallet that a picker hands over. */
export function handOffWork(
  { code, order, isQC, isReused, isOnline, goesToPacking }: HandedPallet,
  userName: string,
  store: { storeIDField: number; CompanyID?: number },
): ServerWork {
  const record: ServerCall = {
    action: `Insert queuedetail ghi nhận pallet code (${code})`,
    description: 'Ghi nhận pallet code',
    functionName: 'InsertPalletCode',
    repository: 'WHSRepository',
    argument: {
      strPalletNumber: code,
      strVoucherConcern: order,
      intPackageType: packageType.palletToCheck,
      strUserName: userName,
      intCompanyID: store.CompanyID,
      intReCycle: Number(isReused),
      isStoreEcommerce: isOnline,
    },
  }
  // The argument is one comma-joined string, not an object as in the other call, so its order
  // matters: pallet P1 of order SC1 in store 5 gives "P1,SC1,5".
  const move: ServerCall = {
    action: `Insert queuedetail chuyển tồn O1 sang vị trí chờ đóng gói (${code})`,
    description: toPacking,
    functionName: 'ChangeLocationFromO1AndUpdateLocationForWHSPackage',
    repository: 'WHSRepository',
    argument: [code, order, store.storeIDField].join(','),
    argumentNotes: 'Mã pallet chờ đóng gói',
  }
  // The pallet is recorded first, and the move follows only when its goods go to packing. `isQC`
  // changes the wording and no call.
  return {
    action: `Chuyển tồn vị trí chờ đóng gói và ghi nhận vị trí vào package (${isQC ? 'Có' : 'Không'} QC) [Pallet Code: ${code}]`,
    queue: { action: `Insert queue chuyển tồn O1 sang vị trí chờ đóng gói (${code})`, description: toPacking },
    calls: goesToPacking ? [record, move] : [record],
    voucher: `${order}-${code}`,
    notes: { stepId: 'Mã kiện', queueId: 'Mã kiện', voucher: 'Mã lệnh chia - Mã Pallet In' },
  }
}
