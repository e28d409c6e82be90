import type { Hono } from 'hono'
import type { SaleOrderInfo } from '@/module/product/shared/order/SaleOrderInfo'
import type { PromotionERP } from '@/module/product/shared/promotions/PromotionERP'
import type { DealQuery, PromotionQuery } from '@/module/product/shared/servers/PromotionService'
import { webService } from '../../operations'
import type { Product } from '../catalogue'
import { coveredByOrderPromotions, exclusions, promotions } from '../promotions'
import { promotionRows } from '../records'
import type { SalesCounter } from '../SalesCounter'
import { erp } from './paths'

export function promotionRoutes(routes: Hono, counter: SalesCounter): void {
  /** The promotions of a product, or of a whole order without one. The first row speaks for all. */
  function reply(product: Product | undefined, store: number, first: Partial<PromotionERP>): PromotionERP[] {
    const granted = promotions.filter((promotion) => promotion.product === product)
    const rows = granted.flatMap((promotion) =>
      promotion.groups.flatMap((group) => promotionRows(counter, promotion, group, group.offers, store)),
    )
    if (rows[0]) Object.assign(rows[0], first, { lstPromotionId: granted.map(({ id }) => id).join() })
    return rows
  }

  webService<PromotionQuery>(routes, erp + 'GetPromotionByProduct', 'text', (asked) => {
    const product = asked.iInventoryStatusId === 1 && counter.find(asked.ProductId, 1)?.product
    return product ? reply(product, Number(asked.intOutputStoreID), { ProductPriceWar: product.priceWar?.name }) : []
  })
  webService<DealQuery>(routes, erp + 'GetProductPromotion', 'text', (asked) =>
    promotions.flatMap((promotion) =>
      promotion.groups
        .filter(({ id }) => id === asked.intPromotionListGroupID)
        .flatMap((group) => {
          const { offers = [], searched = [] } = group
          const found = [...offers, ...searched].filter(([{ id }]) => id === Number(asked.strProductPromotionID))
          return promotionRows(counter, promotion, group, found, Number(asked.intOutputStoreID))
        }),
    ),
  )
  webService<{ objSaleInfoBO: SaleOrderInfo }>(routes, erp + 'LoadPromotionByOrder', 'text', ({ objSaleInfoBO }) => {
    const covered = counter.items.filter(({ product }) => coveredByOrderPromotions.includes(product))
    return reply(undefined, objSaleInfoBO.OUTPUTSTOREID, { ProductIDList: covered.map(({ code }) => code).join() })
  })
  webService<{ lstPromotionId: string }>(routes, erp + 'LoadExcludePromotionProgram', 'text', ({ lstPromotionId }) =>
    exclusions.filter(({ PROMOTIONID }) => lstPromotionId.split(',').includes(String(PROMOTIONID))),
  )
}
