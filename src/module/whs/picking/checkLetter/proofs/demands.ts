import { inFramedList } from '@/lib/framedList'
import type { ExchangeQuantityUnit } from '@/module/whs/data/picking/records'
import type { LetterStop } from '../walk/letterStop'

// What a picker has to prove of a stop's goods before they can be confirmed.

export const needsBarcode = 'Vui lòng quét barcode sản phẩm để tiếp tục lấy hàng'

export function acceptsImei({ IMEI, LISTIMEI }: LetterStop, scanned: string): boolean {
  return scanned === IMEI?.trim() || inFramedList(`,${LISTIMEI ?? ''},`, scanned)
}

/** Five characters are the end of a barcode, typed by hand; fewer are too few to tell. */
export function isBarcodeOf({ LSTLOTID }: Pick<ExchangeQuantityUnit, 'LSTLOTID'>, code: string): boolean {
  if (!LSTLOTID || code.length < 5) return false
  return code.length === 5 ? LSTLOTID.split(',').some((barcode) => barcode.endsWith(code)) : LSTLOTID.includes(code)
}

/** Why the batch isn't proved; undefined when it is, or needn't be. */
export function batchWarning({ isBatchManagement, isMultipleBatchNo, BatchNo, IsScanedMfBatchNo }: LetterStop) {
  if (!isBatchManagement || IsScanedMfBatchNo) return undefined
  if (BatchNo)
    return isMultipleBatchNo
      ? 'Sản phẩm chứa 2 hoặc nhiều lô date, vui lòng quét QR trước khi xác nhận lấy hàng'
      : undefined
  return isMultipleBatchNo
    ? 'Sản phẩm yêu cầu quét QR, nhưng không có thông tin lô. Vui lòng kiểm lô lại trước khi đi lấy hàng.'
    : 'Sản phẩm có quản lý QR, nhưng không có thông tin lô. Vui lòng kiểm lô lại trước khi đi lấy hàng'
}
