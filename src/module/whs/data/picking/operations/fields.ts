// Fields that many operations share, and what they hold.

export interface ForOrders {
  /** An order code, or several joined by ",". */
  strVoucherConcern: string
}

export interface InStores {
  /** A store id, or several joined by ",": those that the user works for. */
  strStoreIDs: string | number
}

export interface ByUser {
  strUsername: string
}

export interface InAreas {
  /** Ids of pick areas joined by ",". */
  listParentLocationID: string
}

/** For work over many shelves and orders: ten minutes. */
export const long = { timeout: 600_000 }

/** Ends the failure texts of operations that have one of their own. */
export const tryAgain = ' (js). Vui lòng tắt-bật wifi và thử lại, xin cảm ơn!'

/** Most operations say this without an answer. */
export const restartText = 'Kiểm tra lại kết nối mạng, tắt bật ứng dụng và thử lại, xin cảm ơn!'
