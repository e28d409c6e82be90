import type { Hono } from 'hono'
import { foldVietnamese } from '@/lib/text'
import type { ProductImageColor, ProductSearchItem, ProductWeb } from '@/module/product/shared/servers/productReplies'
import { picturesPath } from '../../deployment/pictures'
import { webService } from '../../operations'
import { priceWithTax } from '../catalogue'
import { paddedCode } from '../records'
import type { SalesCounter } from '../SalesCounter'
import { erp, search } from './paths'

const pageSize = 4

/** Finding a product, and what the web catalogue tells of it. */
export function catalogueRoutes(routes: Hono, counter: SalesCounter): void {
  const itemsOf = (id: number) => counter.items.filter(({ product }) => product.id === id)
  const productOf = (id: number) => itemsOf(id)[0]?.product

  webService<{ strKeyword: string; isSuggest: boolean; iPageIndex: number }>(
    routes,
    search + 'SearchProductNew',
    'record',
    ({ strKeyword, isSuggest, iPageIndex }, origin): ProductSearchItem[] => {
      const found = counter.products.filter(({ id, name }) =>
        foldVietnamese([name, ...itemsOf(id).map(({ code }) => code)].join(' ')).includes(foldVietnamese(strKeyword)),
      )
      return (isSuggest ? found : found.slice(iPageIndex * pageSize, (iPageIndex + 1) * pageSize)).map(
        ({ id, name }) => ({
          ProductId: id,
          ProductName: name,
          Price: priceWithTax(itemsOf(id)[0]!.price),
          MImageUrl: `${origin}${picturesPath}/${id}.jpg`,
        }),
      )
    },
  )
  webService<{ ProductCode: string }>(routes, erp + 'GetProductByProductCode', 'record', ({ ProductCode }) =>
    String(counter.find(ProductCode, 1)?.product.id ?? 0),
  )
  webService<{ iProd: number }>(
    routes,
    search + 'GetProductWebInfo',
    'record',
    ({ iProd }, origin): ProductWeb | undefined => {
      const product = productOf(iProd)
      return product && { productNameField: product.name, bimageUrlField: `${origin}${picturesPath}/${iProd}.jpg` }
    },
  )
  webService<{ iProd: number }>(
    routes,
    search + 'GetProductColorByProductID',
    'record',
    ({ iProd }): ProductImageColor[] =>
      counter
        .itemsOf(iProd, 1)
        .map((item) => ({ productCodeField: paddedCode(item), pictureField: item.code + '.jpg' })),
  )
  webService<{ ProductIdWeb: number }>(
    routes,
    search + 'GenFeatureProductAPI',
    'record',
    ({ ProductIdWeb }) => `<ul><li><b>${productOf(ProductIdWeb)?.name}</b></li><li>Bảo hành 12 tháng</li></ul>`,
  )
  webService<{ ProductIdWeb: number }>(
    routes,
    search + 'GetProductFeatureHtml',
    'record',
    ({ ProductIdWeb }) =>
      `<table><tr><td>Thể tích</td><td>${productOf(ProductIdWeb)?.size} m³</td></tr><tr><td>Xuất xứ</td><td>Việt Nam</td></tr></table>`,
  )
}
