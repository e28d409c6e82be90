// Rows of the replenishment operations, under the server's names.

export type Id = number | string

/** A packing unit in which a shelf is counted. */
export interface CountUnit {
  ITEMID?: Id
  EXCHANGEQUANTITYUNITID?: Id
  QUANTITYUNIT: string
  EXCHANGEQUANTITYUNITNAME?: string
  /** Base units in one of it. */
  EXCHANGEQUANTITY: number
  /** How many of it the worker counted. A box that was emptied holds a text. */
  COUNTQUANTITY?: number | '' | null
}

/** A packing unit in which a put is entered. */
export interface EntryUnit {
  /** The unit's own product code. */
  PRODUCTID?: string
  EXCHANGEQUANTITYUNITNAME: string
  EXCHANGEQUANTITY: number
  QUANTITY: number
}

/** Move so much of a product from a reserve shelf to a pick shelf. Quantities are in base units. */
export interface SuggestionRow {
  /** May end in blanks. */
  PRODUCTID: string
  PRODUCTNAME: string
  /** Decides who may help. */
  SUBGROUPID?: Id
  /** Address of the product's picture. */
  IMAGELOCATION?: string | null
  INVENTORYSTATUSID: number
  INVENTORYSTATUSNAME?: string
  /** "2026-07-31T00:00:00" */
  EXPIREDDATE?: string | null
  BATCHNO?: string | null
  /** The maker's number of the batch. */
  MFBATCHNO?: string | null
  IMEI?: string | null
  /** The product's barcode. */
  LOTID?: string | null
  /** Further barcodes and further product ids that prove the product, joined by commas. */
  LSTLOT?: string | null
  LISTPRODUCTID?: string | null

  QUANTITY: number
  /** Moved already. */
  PICKEDQUANTITY?: number
  QUANTITYUNIT: string
  /** What is left to move is so many packs and `BASICQUANTITY` beside them; 0 or less: it is moved loose. */
  EXCHANGEDQUANTITY: number
  BASICQUANTITY: number
  EXCHANGEDQUANTITYUNIT?: string | null
  /** Begins with the base units in a pack: "24 Chai/Thùng". */
  EXCHANGEDQUANTITYUNITRATE?: string | null
  /** Lists, or their JSON texts. */
  LSTEXCHANGEQUANTITY?: CountUnit[] | string | null
  LSTEXCHANGEQUANTITYNEW?: EntryUnit[] | string | null

  FROMLOCATIONID: number
  FROMLOCATIONSYMBOL: string
  FROMSTOREID: number
  FROMLOCATIONINSTOCKQUANTITY: number

  TOLOCATIONID: number
  TOLOCATIONSYMBOL: string
  TOLOCATIONNAME?: string
  TOSTOREID: number
  /** Area of the pick shelf. */
  PARENTLOCATIONID: Id
  PARENTLOCATIONNAME: string
  /** Its floor, for light shelves. */
  TOLOCATIONFLOORID?: Id
  TOLOCATIONFLOORSYMBOL?: string
  /** The pick shelf keeps one packing unit only. */
  ISSINGLEEXCHANGE?: boolean

  /** Figures of the pick shelf, only to be shown: its minimum, its stock, what is ordered, what is short. */
  MINSTOCKQUANTITY?: number
  INSTOCKQUANTITY?: number
  ORDERQUANTITY?: number
  LACKQUANTITY?: number
  REALQUANTITY?: number
  /** Urgency: 1 is the highest, 3 the lowest. */
  WarningLevel?: number
}

/** A suggestion that the server keeps a record of. */
export interface ProcessRow extends SuggestionRow {
  /** Absent or 0 where it keeps none after all. */
  REQUESTSTOCKPROCESSID?: Id
  /** 1: the goods are proved by their batch. */
  ISBATCHMANAGEMENT?: number
  /** Urgency, as `WarningLevel`; less than 1 is 1. */
  PRIORITY?: number
  /** Local time, "2026-03-02 08:15:30" or with a "T". */
  CREATEDDATE?: string
}

/** A suggestion that the server keeps for one user. */
export interface TaskRow extends SuggestionRow {
  WAID: Id
  /** Local time. The task is the user's for 30 minutes from then. */
  EXCEXPIRYDATE: string
  PRIORITY?: number
}

export interface TaskStatus {
  PickedQuantity: number
  WAID: Id
  /** 2 done, 3 skipped, 0 handed back. */
  StatusID: 0 | 2 | 3
  AddProductUser: string
}

/** Goods of one delivery on a shelf or pallet. */
export interface StockRow {
  PRODUCTID: string
  PRODUCTNAME: string
  QUANTITY: number
  /** "31/07/2026" */
  EXPIREDDATE: string | null
  DATEOFMANUFACTURE: string | null
  INVENTORYSTATUSID: number
  BATCHNO: string | null
  IMEI: string | null
  LOCATIONID: number
  LOCATIONSYMBOL: string
  /** Code of the pallet. */
  PACKAGENUMBER: string | null
}

/** An area in which shelves are to be regrouped. */
export interface GroupingArea {
  PARENTLOCATIONID: Id
  PARENTLOCATIONSYMBOL: string
  /** Shelves with work. */
  TOTALLOCATION: number
  PRIORITY: number
}

/** A product on the shelf that is regrouped, and the shelf that it goes to. */
export interface GroupingRow extends Pick<
  SuggestionRow,
  | 'PRODUCTID'
  | 'PRODUCTNAME'
  | 'IMAGELOCATION'
  | 'INVENTORYSTATUSID'
  | 'QUANTITY'
  | 'QUANTITYUNIT'
  | 'EXCHANGEDQUANTITY'
  | 'EXCHANGEDQUANTITYUNIT'
  | 'EXCHANGEDQUANTITYUNITRATE'
  | 'FROMLOCATIONID'
  | 'FROMLOCATIONSYMBOL'
  | 'FROMLOCATIONINSTOCKQUANTITY'
  | 'TOLOCATIONID'
  | 'TOLOCATIONSYMBOL'
  | 'EXPIREDDATE'
  | 'BATCHNO'
> {
  /** Only a positive one stands for a record of the server. */
  REQUESTSTOCKPROCESSID: number
  /** Of the one unit that the row is about; empty for goods that are counted. */
  IMEI?: string | null
}
