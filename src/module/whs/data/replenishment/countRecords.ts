// Rows of a shelf count, under the server's names. They go back to the server whole, with what the count has added.

/** A text of the server, until the count makes a date of it. */
type SomeDate = string | Date | null

/** A packing unit, and how many of it were counted. */
export interface UnitRecord {
  /** Id of the packed product; may end in blanks. */
  EXCHANGEPRODUCTID: string
  /** Base units in one of it. */
  EXCHANGEQUANTITY: number
  QUANTITY?: number
  EDITQUANTITY?: number
}

/** The same with its name, as a box that the worker types into. */
export interface PackingUnit extends Omit<UnitRecord, 'EDITQUANTITY'> {
  QUANTITYUNIT?: string | null
  EXCHANGEQUANTITYUNITNAME?: string
  EDITQUANTITY?: number | '' | null
}

/** A product's stock of one date. */
export interface DateRow {
  /** The product's nearest date on the shelf. */
  MINEXPIREDATE?: SomeDate
  EXPIREDDATE?: SomeDate
  /** Base units that the server knows of, and that were counted. */
  QUANTITY: number
  EDITQUANTITY?: number
  LISTEXCHANGEUNITBO?: UnitRecord[] | null
  /** Added by the count. */
  ISADDNEW?: boolean
}

/** A product on the counted shelf. */
export interface ShelfRow {
  /** A row without one is neither shown nor counted. */
  PRODUCTID: string | null
  ROOTPRODUCTID: string | null
  PRODUCTNAME: string
  IMGURL?: string | null
  ITEMID?: string | null
  LOCATIONID: number
  LOCATIONSYMBOL: string
  /** 5 is a reserve shelf. */
  ZONETYPEID: number
  INVENTORYSTATUSID?: number
  INVENTORYSTATUSNAME?: string
  BATCHNO?: string | null
  ISBATCHNO?: boolean | number
  /** The supplier's batch code. */
  BATCHATTRIBUTEVALUE?: string | null
  IMEI?: string | null
  /** 1: each unit has a serial number. */
  ISREQUESTIMEI?: number
  QUANTITYUNIT: string
  TOTALQUANTITY: number
  /** The total in packs, what is loose beside them, the pack's name and "12 Gói/Thùng". */
  EXCHANGEDTOTALQUANTITY?: number
  BASICTOTALQUANTITY?: number
  EXCHANGEDQUANTITYUNIT?: string
  EXCHANGEDQUANTITYUNITRATE?: string
  /** Travels as JSON text. */
  EXCHANGEQUANTITYUNIT: PackingUnit[] | string | null
  LISTEXCHANGEUNITBO?: UnitRecord[] | null
  listPutAwayProductDetailBO?: DateRow[] | null
  MINEXPIREDATE?: SomeDate
  /** 2: the goods bear their date of manufacture. */
  EXPDATETYPE?: number
  /** Shelf life: months for type 2, else days. */
  LIFECYCLETYPE?: number
  NUMBEREXPIRYDATE?: number
  /** Its expiry is kept track of. */
  ISCHECKPRIREDATE?: boolean | number
  ISDATENULL?: boolean | number
}

/** The pack in which a store handles an item. */
export interface StoreUnit {
  ItemId: string
  ExchangeQuantity: number
  ExchangeQuantityUnitName: string
}
