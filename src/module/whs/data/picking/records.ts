// What all picking screens work on. Members keep the names that the servers and the stored data give them.

/** `BOXTYPE`, `PackageType` and `intPackageType`: what goods are in. */
export const packageType = {
  /** The packing unit itself, or its order. */
  unboxed: 0,
  greenBox: 1,
  fixedPallet: 3,
  palletToCheck: 5,
}

/** A unit in which a pick line may be taken. */
export interface ExchangeQuantityUnit {
  /** Base units in one of it; 1 for the base unit itself. */
  EXCHANGEQUANTITY: number
  EXCHANGEQUANTITYUNITID: number
  EXCHANGEQUANTITYUNITNAME: string
  /** How many of it to take. */
  QUANTITY: number
  /** The `packageType` that it goes into. */
  BOXTYPE: number
  /** Code of the package it went into. */
  BOXID?: string
  /** Code printed on it. */
  LOTID: string
  PRODUCTID: string
  /** Product whose stock it belongs to. */
  ROOTPRODUCTID: string
  PRODUCTNAME: string
  /** The worker takes the line in this unit. */
  ISCHECK?: boolean
  ISDELETED?: boolean
  /** The pack in which the line was suggested. */
  ISDEFAULT?: boolean
  /** All codes that may be printed on it, joined by ",". */
  LSTLOTID?: string | null
  /** Of one of it. */
  PRODUCTWEIGHT?: number
  PRODUCTSIZE?: number
  BASICQUANTITY?: number
  ITEMID?: number
  LOCATIONID?: number
  LOTIDEXIST?: unknown
  PACKAGEID?: number
  PRODUCTEXIST?: unknown
}

/** A quantity in whole packs and what is left over. */
export interface ConvertQuantityUnit {
  /** Whole packs; 0 where the product has none. */
  ExchangeQuantity: number
  /** Base units beside them. */
  BasicQuantity: number
  /** Only the server's suggestions have it. */
  ExchangeQuantityUnitID?: number
  ExchangeQuantityUnitName: string | null
  /** Begins with the base units in one pack, up to the first blank. */
  ExchangeQuantityRateDisplay: string | null
}

/** One product of one order. */
interface OrderLine {
  /** Only the first entry counts. */
  VoucherConcernList: { VoucherConcern: string; Quantity: number }[]
  ProductID: string
  ProductName: string
  InventoryStatusID: number
  SubGroupID: number
  SubGroupName?: string
  MainGroupID: number
  MainGroupName: string
  RequestQuantity: number
  PickedQuantity: number
  /** Areas in which it can be picked: ids, and in the same order their codes, joined by ",". */
  LstLocationID: string | null
  LstLocationSymbol: string | null
  /** Name of the base unit. */
  QuantityUnit: string
  ExpiredDate: string | null
}

/** A shelf to take the line from. */
interface Suggestion {
  LocationID: number
  ConvertQuantityUnit: ConvertQuantityUnit
  listExchangeQuantityUnit: ExchangeQuantityUnit[]
  /** The server's order of the suggestions. */
  Stt: number
  /** What leaves the shelf is `ExchangeProductID`: so much of it for one of the line. */
  ExchangeQuantity: number
  ExchangeProductID: string
  ImageUrl: string | null
  BatchNo: string | null
}

/** An order line as the logistics API sends it. */
export interface AllocatedProduct extends OrderLine {
  /** The line on this device, once it was stored. */
  AllocatedProductID?: string
}

/** What a picker has to prove of a line. Only the server's answer has it, not the tables on the device. */
export interface LineDemands {
  /** Serial number to take, and others that will do, joined by ",". */
  IMEI?: string | null
  LISTIMEI?: string | null
  /** 1: the serial number has to be scanned. */
  IsRequestImei?: number
  /** The supplier's name for the batch. */
  mfBatchNo?: string | null
  isBatchManagement?: boolean
  /** Several batches lie on the shelf. */
  isMultipleBatchNo?: boolean
  isRequiredBarcode?: boolean
  /** It can't be left out. */
  isMustHave?: boolean
}

/** An order line with one shelf to take it from. A line that needs several shelves comes several times. */
export interface SuggestedProduct extends AllocatedProduct, Suggestion, LineDemands {
  /** To take at this shelf. */
  Quantity: number
  LocationSymbol: string
  /** Store that holds the shelf. */
  PickingStoreID: number
  /** Under a picking code: what the order got beyond its request so far, and the base units in the largest carton. */
  ExtraQuantity?: number | null
  MaxExchangedQuantity?: number | null
}

/** A pick line as it stands on this device, once for each of its shelves. */
export interface RequestProduct extends OrderLine, Suggestion {
  AllocatedProductID: string
  /** Left to pick of the line, over all its shelves. */
  Quantity: number
  /** 0: no shelf was suggested. */
  LocationID: number
  /** With "/" and the store that holds the shelf. */
  LocationSymbol: string | null
  /** Left to take at this shelf. */
  InstockQuantity: number
  /** Code of the product's default lot. */
  LotID?: string
  /** A short pick has left it: the picker has taken some already. */
  isRest?: boolean
}

/** A pick area, made from the areas that pick lines name. */
export interface ParentLocation {
  ParentLocationID: string
  ParentLocationSymbol: string
  /** First character of its code. */
  charLocationSymbol: string
  /** Store that holds it. */
  StoreID: string
  /** Nothing is left to pick in it. */
  Status: boolean
  /** Ticked for picking. */
  IsCheck: boolean
}

/** A pick area as the logistics API sends it. */
export interface AreaRow {
  LOCATIONID: number
  LOCATIONSYMBOL: string
  /** Store that holds it. */
  STOREID: number
  /** Nothing is left to pick in it. */
  ISDONE: boolean
  /** Products left to pick. */
  PICKSKU: number
  /** All of its products; only requests to prepare goods have it. */
  TOTALSKU?: number
  /** Products that can't be left out. */
  MUSTHAVESKU: number
  /** Who picks in it, and since when. */
  USERLOCK?: string | null
  FULLNAME?: string | null
  LOCKEDDATE?: string | null
  /** Ticked for picking. */
  ISCHECK?: boolean
  /** Somebody else picks in it. */
  DISABLE?: boolean
}

/** A product that can't be had in full. */
export interface ShortProduct {
  ProductID: string
  ProductName: string
  /** Needed. */
  Quantity: number
  InstockQuantity: number
  QuantityUnit: string
  LocationID: number
}

/** An order as the logistics API names it. */
export interface OrderRecord {
  VoucherConcern: string
  Description: string
  /** Store that the order is for. */
  StoreID: number
  StoreName: string
  /** Store that the goods go to. */
  toStoreID: number
  requestpickuptype: number
}

/** One product of an order that can leave the distribution centre. */
export interface OutputLine {
  /** Order of the line. */
  DevisionCode: string
  ProductID: string
  /** Product that is moved, and the one whose stock it belongs to. */
  ExchangeProductID: string
  RootProductID: string
  ProductName: string
  RequestQuantity: number
  /** To output, in `QuantityUnit`. */
  Quantity: number
  OutputedQuantity: number
  QuantityUnit: string
  /** Base units in one `QuantityUnit`. */
  ExchangeQuantity: number
  /** The first one counts. Some servers write the list as text. */
  ExpiredDate: string[] | string | null
  InventoryStatusID: number
  PackageID: number
  PackageDetailID: number
  PackageNumber: string
  /** A `packageType`. */
  PackageType: number
  /** Ticked for output. */
  IsCheck?: boolean
  toStoreID?: number
}

/** Goods in one package of an order. */
export type PackageDetail = Pick<
  OutputLine,
  | 'PackageID'
  | 'PackageDetailID'
  | 'PackageType'
  | 'PackageNumber'
  | 'ProductID'
  | 'RootProductID'
  | 'ProductName'
  | 'Quantity'
  | 'QuantityUnit'
  | 'DevisionCode'
  | 'ExchangeProductID'
  | 'ExchangeQuantity'
  | 'ExpiredDate'
  | 'InventoryStatusID'
>
