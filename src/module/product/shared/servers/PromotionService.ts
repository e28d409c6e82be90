/*
 * Asks the back office for promotions. For a product, the two public methods take a ProductERP,
 * #query turns it into request fields together with the session's store, user and brand, and the
 * inherited operations promotionsOfProduct and dealsOfProduct send them. The calls for a whole
 * order and for exclusions take their fields straight from the caller.
 */
import { erpOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import type { SaleOrderInfo } from '../order/SaleOrderInfo'
import type { ProductERP } from '../ProductERP'
import type { PromotionERP, PromotionExclude } from '../promotions/PromotionERP'
import { withVat } from '../salesMoney'
import { SalesSession } from '../SalesSession'

/** The sale that promotions are asked for. */
export interface PromotionQuery {
  iStoreId: number | string | undefined
  ProductId: string
  iInventoryStatusId: number
  /** With tax, unrounded. */
  dprice: number
  strIMEI: string | null
  strUsername: string | undefined
  intOutputStoreID: number | string | undefined
  /**
   * The product's gift if ISAPPLYMININSTOCKQUANTITY is set, otherwise an empty text. The gift's
   * inventory status is sent either way.
   */
  strGiftProductID: string | null
  intGiftInventoryStatusID: number
  intBrandID: number | undefined
}

/**
 * Adds the deal and its group to the ordinary query, so both kinds of request describe the sale
 * alike.
 */
export interface DealQuery extends PromotionQuery {
  strProductPromotionID: number | string
  intPromotionListGroupID: number
}

/** Promotions of a product or of a whole order, and which of them exclude each other. */
export class PromotionService extends webService({
  promotionsOfProduct: erpOperation<PromotionQuery, PromotionERP[]>(
    'GetPromotionByProduct',
    'rows',
    'Lỗi call services load thông tin khuyến mãi  - PromotionService.LoadPromotion',
  ),
  dealsOfProduct: erpOperation<DealQuery, PromotionERP[]>(
    'GetProductPromotion',
    'rows',
    'Lỗi call services load thông tin khuyến mãi  - PromotionService.GetProductPromotion',
  ),
  LoadPromotionByOrder: erpOperation<{ objSaleInfoBO: SaleOrderInfo }, PromotionERP[]>(
    'LoadPromotionByOrder',
    'rows',
    'Lỗi Lấy thông tin khuyến mãi theo đơn hàng  - PromotionService.LoadPromotionByOrder',
  ),
  GetExcludePromotionProgram: erpOperation<{ lstPromotionId: string }, PromotionExclude[]>(
    'LoadExcludePromotionProgram',
    'rows',
    'Lỗi Lấy danh sách chương trình khuyến mãi áp dụng không đồng thời  - PromotionService.GetExcludePromotionProgram',
  ),
}) {
  LoadPromotion(product: ProductERP) {
    return this.promotionsOfProduct(this.#query(product))
  }

  /** The rows of a product that was searched for in a group of deals, one for each of its variants. */
  GetProductPromotion(product: ProductERP, strProductPromotionID: number | string, intPromotionListGroupID: number) {
    return this.dealsOfProduct({ ...this.#query(product), strProductPromotionID, intPromotionListGroupID })
  }

  /**
   * Reads the session on each call, so a changed store or user counts from the next request on.
   * The output store falls back to the user's store only when it is null or undefined. A SALEPRICE
   * of 100,000 with VAT 10 and VATPERCENT 100 gives a dprice of 110,000.
   */
  #query(product: ProductERP): PromotionQuery {
    const { user, BRANDID } = this.app.root
    return {
      iStoreId: user?.storeid,
      ProductId: product.PRODUCTID,
      iInventoryStatusId: product.INVENTORYSTATUSID,
      dprice: withVat(product.SALEPRICE, product),
      strIMEI: product.IMEI,
      strUsername: user?.data?.UserName,
      intOutputStoreID: this.app.use(SalesSession).outputStoreId ?? user?.storeid,
      strGiftProductID: product.ISAPPLYMININSTOCKQUANTITY ? product.GIFTPRODUCTID : '',
      intGiftInventoryStatusID: product.GIFTINVENTORYSTATUSID,
      intBrandID: BRANDID,
    }
  }
}
