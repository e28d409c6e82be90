/*
 * Prepares two writes that create an order, one for a sale and one for a sticker's warranty. For
 * both, work is the bare number of orders in the practice world, so a write that took effect twice
 * shows as one order too many. The refusal carries its text in d, and told expects that text after
 * the one for the network.
 */
import { networkText } from '@/app/failures'
import { StickerWarrantyController } from '@/module/phonesticker/warranty/StickerWarrantyController'
import { CartStore } from '@/module/product/shared/order/CartStore'
import { earphones } from '@practice/sales/catalogue'
import { SalesCounter } from '@practice/sales/SalesCounter'
import { StickerWork } from '@practice/storeTasks/stickers/StickerWork'
import { sellerOf, tapFirst } from '@tests/product/sellingApp'
import type { LostWrite } from './LostWrite'

const soldOut = 'Kho xuất không đủ tồn'

export const salesWrites: LostWrite[] = [
  {
    name: 'a sale that is entered anew',
    operation: 'CreateSaleOrder',
    phone: { user: '2101' },
    async open({ app, world }) {
      app.root.STOREINFO = app.root.globals!.STOREINFO!
      const { openProduct, openCart } = sellerOf(app)
      return {
        async tap() {
          // Empties the cart first, since each tap builds the whole sale again and would otherwise
          // start from what the last tap left.
          app.use(CartStore).remove()
          const product = await openProduct(earphones.id)
          tapFirst(product.promotions, 7031)
          product.cart.AddToShoppingCart()
          await (await openCart()).CreateOrderErp()
        },
        work: () => world.use(SalesCounter).orders.length,
      }
    },
    refusal: { d: soldOut },
    told: [networkText, soldOut],
  },
  {
    name: 'a sticker under warranty',
    operation: 'CreateStickerWarrantyOrderNew',
    phone: { user: '2001' },
    async open({ app, world }) {
      const screen = new StickerWarrantyController(app.forPage())
      Object.assign(screen, { searchType: 1, keyword: '0903220220' })
      await screen.getStickerWarrantyByIMEIPhone()
      // Found once, so repeated taps order the same sticker; a search without a result already
      // fails here.
      const sticker = screen.lstSaleOrder![0]!.lstGroup[0]!
      return { tap: () => screen.createOrder(sticker), work: () => world.use(StickerWork).orders.length }
    },
    refusal: { d: soldOut },
    told: [networkText, soldOut],
  },
]
