export interface ProductSearchItem {
  /** In the catalogue. */
  ProductId: number
  ProductName: string
  Price: number
  MImageUrl: string
}

export interface ProductWeb {
  productNameField: string
  /** The large picture. */
  bimageUrlField: string
}

export interface ProductColor {
  /** The colour's product code. */
  ProductId: string
  ColorName: string
  /** Without its scheme. */
  ImageUrl: string
  /** Stock that is free, and stock that orders have reserved. */
  Quantity: number
  Lockquantity: number
}

export interface ProductImageColor {
  productCodeField: string
  /** A file name; empty when the colour has no picture. */
  pictureField: string
}

export interface StoreInStock {
  STOREID: number
  STORENAME: string
  QUANTITY: number
  /** The store's company. */
  BRANDID: number
}

/** Stock by the day on which it came in. */
export interface ProductFifo {
  BUYINPUTDATE: string
  QUANTITY: number
}

/** Who has reserved stock. */
export interface LockProductInfo {
  /** 1 pre-order, 2 transfer to another store, 3 conversion into another product. */
  TYPE: number
  SALEORDERID: string
  CREATEDATE: string
  COLORNAME: string
  CUSTOMERNAME?: string
  CUSTOMERPHONE?: string
  CONTACTUSER?: string
  CONTACTPHONE?: string
  /** The seller's user name. */
  STAFFUSER: string
  STAFFFULLNAME: string
  STAFFSTORENAME?: string
  STAFFUSERPHONE?: string
}

/** The report that another retailer is cheaper. Prices are before tax. */
export interface PriceOfStoreBO {
  SalePrice: number
  Note: string
  ProductID: string
  StoreID: number
  StandardPrice: number
  Description: string
  CreatedUser: string | undefined
}
