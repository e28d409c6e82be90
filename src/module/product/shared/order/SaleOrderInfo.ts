import type { Taxed } from '../ProductERP'
import type { CustomerInfo } from './CustomerInfo'

/** The order that is being built, as it is stored and sent. */
export interface SaleOrderInfo {
  /** The customer's own. */
  ADDRESS?: string | null
  /** Company of the store that sells. */
  BRANDID?: number
  COMPANYADDRESS?: string | null
  COMPANYNAME?: string | null
  /** An ISO time in the cart, "dd-MM-yyyy" in a delivery that is sent. */
  DELIVERYDATE: string | null
  DELIVERYTYPE: number
  DELIVERYADRRESS?: string | null
  DISCOUNTBOLIST: DiscountBO[]
  FULLNAME?: string | null
  /** 1 "Anh", 0 "Chị"; absent when the seller chose neither. */
  GENDER?: number
  IDENTIFICATION: null
  IMEI: null
  INVENTORYSTATUSID: 0
  ISCOMPANY: boolean
  MAINGROUPID: 0
  NOTE?: string | null
  /** The store that all its goods leave from. */
  OUTPUTSTOREID: number
  PHONENUMBER?: string | null
  PRODUCTCODE: null
  PRODUCTSIM: 0
  QUANTITY: 0
  SALEDETAILBOLIST: SaleDetailBO[]
  STOREADDRESS: null
  STOREID: number
  TAXNO?: string | null
  /** Hour of the delivery. */
  TIMETO: number | string | null
  MINUTE: number | string | null
  TYPEIDENTIFICATION: 0
  USERNAME?: string | null
  SALEORDERPROCESSBOLIST: SaleOrderProcessBO[]
  /** -1 when none was chosen. */
  PROVINCEID?: number
  DISTRICTID?: number
  /** 1 motorbike, 2 truck; 0 in an order that is sent as a pick-up. */
  DELIVERYVEHICLES?: number
  TOTALAMOUNT?: number
  /** The counter at which the customer pays. */
  CHECKOUTID?: string
  /** As it was last set in the cart. Only the stored cart has it. */
  delivery?: DeliveryChoice
  /** When the cart was last open, something was chosen for the whole order. Only the stored cart has it. */
  hasChosenPromotions?: boolean
}

/** Without a time when nobody picked one. */
export type DeliveryChoice = Pick<CustomerInfo, 'DeliveryType' | 'DeliveryAdrress'> &
  Partial<Pick<CustomerInfo, 'DELIVERYDATE' | 'TimeTo' | 'Minute'>>

/** A product sold, or a gift. These are the members that the app reads back; `saleOrderLines` writes them all. */
export interface SaleDetailBO extends Taxed {
  SALEDETAILID: string
  /** Of a gift: the line and the product that it came with. Empty texts for a gift to the whole order. */
  APPLYSALEDETAILID: string | null
  APPLYPRODUCTID: string | null
  PRODUCTID: string
  PRODUCTNAME: string
  INVENTORYSTATUSID: number
  IMEI: string | null
  MAINGROUPID: number
  /** Its maker. */
  BRANDID?: number
  QUANTITY: number
  SALEPRICE: number
  PROMOTIONID: number
  PROMOTIONLISTGROUPID: number
  /** What a gift costs before tax. */
  PROMOTIONPRICE: number
  PRICESUPPORT?: number
  ROUNDLEVEL?: number
  PRODUCTSIZE?: number
  /** Name of the gift of a price war. */
  PRODUFTGIFTIDNAME?: string
  HaveGiftFree?: boolean
}

export interface DiscountBO {
  /** This and the product are empty for a discount on the whole order. */
  SALEDETAILID: string
  PRODUCTID: string
  DISCOUNTVALUE: number
  ISPERCENTDISCOUNT: boolean
  PROMOTIONID: number
  PROMOTIONLISTGROUPID: number
  DISCOUNTMONEY: number
  DISCOUNTCODE: number
  ROUNDMONEY: number
  /** Its place among the discounts of its line, from 1. */
  ID?: number
}

/** Who works on the product of a line. */
export interface SaleOrderProcessBO {
  SALEORDERID: ''
  SALEORDERDETAILID: string
  PRODUCTID: string
  IMEI: string | null
  PROCESSUSER: string
  /** 3: puts the warranty stamp on it. */
  PROCESSTYPE: 3 | ''
}

export function newSaleOrder(): SaleOrderInfo {
  return {
    ADDRESS: null,
    BRANDID: 0,
    COMPANYADDRESS: null,
    COMPANYNAME: null,
    DELIVERYDATE: null,
    DELIVERYTYPE: 1,
    DELIVERYADRRESS: null,
    DISCOUNTBOLIST: [],
    FULLNAME: null,
    GENDER: 0,
    IDENTIFICATION: null,
    IMEI: null,
    INVENTORYSTATUSID: 0,
    ISCOMPANY: false,
    MAINGROUPID: 0,
    NOTE: null,
    OUTPUTSTOREID: 0,
    PHONENUMBER: null,
    PRODUCTCODE: null,
    PRODUCTSIM: 0,
    QUANTITY: 0,
    SALEDETAILBOLIST: [],
    STOREADDRESS: null,
    STOREID: 0,
    TAXNO: null,
    TIMETO: null,
    MINUTE: null,
    TYPEIDENTIFICATION: 0,
    USERNAME: null,
    SALEORDERPROCESSBOLIST: [
      { SALEORDERID: '', SALEORDERDETAILID: '', PRODUCTID: '', IMEI: '', PROCESSUSER: '', PROCESSTYPE: '' },
    ],
  }
}

export function isMainLine(line: SaleDetailBO): boolean {
  return !line.APPLYSALEDETAILID
}
