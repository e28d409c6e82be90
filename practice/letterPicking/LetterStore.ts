/** What can be switched on for the store, with its name on the guide. */
export const storeRules = {
  suggests: 'Máy chủ gợi ý yêu cầu lấy hàng',
  ecommerce: 'Kho thương mại điện tử',
  affiliate: 'Kho affiliate',
  ict: 'Kho ICT',
  branch: 'Kho chi nhánh',
  batches: 'Thương hiệu lấy theo lô',
  capacity: 'Giới hạn sức chứa thùng xanh',
  barcodes: 'Bắt buộc quét barcode',
  palletCheck: 'Quét lại pallet code ở line chờ',
  outsideBox: 'Cho phép bỏ ngoài thùng xanh',
}
export type StoreRule = keyof typeof storeRules

/** A green box that serves an order of another day. */
export const occupiedBox = { PACKAGENUMBER: 'TXL1600009', VOUCHERCONCERN: 'SC2616999999' }

/** How the store picks with check letters, and what its pickers have closed. */
export class LetterStore {
  readonly rules = new Set<StoreRule>(['capacity'])
  readonly seals: { order: string; box: string; codes: string[] }[] = []
  /** `supervisor` is empty for an area that was picked far enough. */
  readonly completed: { order: string; areaId: number; supervisor: string }[] = []
  /** How often the end of a pickup request was asked for. */
  readonly finishes = new Map<string, number>()

  /** The server is ready at the third request. */
  isFinished(request: string): boolean {
    return (this.finishes.get(request) ?? 0) > 2
  }
}
