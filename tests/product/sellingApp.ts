import type { App } from '@/app/App'
import { ShoppingCartController } from '@/module/product/cart/ShoppingCartController'
import { ProductController } from '@/module/product/details/ProductController'
import type { Promotions } from '@/module/product/shared/promotions/Promotions'
import { SalesCounter } from '@practice/sales/SalesCounter'
import { passUntil } from '../support/pass'
import { workingApp } from '../support/workingApp'

/** The App of the practice seller, whose servers can be held up or replaced operation by operation. */
export async function sellingApp() {
  const next = new Map<string, () => unknown>()
  const made = await workingApp({
    user: '2101',
    instead(url) {
      const name = url.split('/').at(-1)!
      const answer = next.get(name)
      next.delete(name)
      return answer?.()
    },
  })
  const { app, world, requests } = made
  app.root.STOREINFO = app.root.globals!.STOREINFO!
  const sent = (operation: string) =>
    requests.filter(({ url }) => url.endsWith('/' + operation)).map(({ body }) => body)

  /** The next request of this name gets this reply. */
  const replyOnce = (operation: string, reply: unknown) => void next.set(operation, () => reply)

  /** The next request of this name stays on its way until `release`. */
  function holdOnce(operation: string) {
    let release = () => {}
    replyOnce(operation, new Promise<void>((resolve) => (release = resolve)))
    return { release, arrived: () => passUntil(() => !next.has(operation)) }
  }

  return { ...made, ...sellerOf(app), counter: world.use(SalesCounter), sent, replyOnce, holdOnce }
}

/** What a seller opens. */
export function sellerOf(app: App) {
  async function openProduct(productid: number, inventorystatusid = 1, productcode?: string) {
    const screen = new ProductController(app.forPage(), { productid, inventorystatusid, productcode })
    await passUntil(() => !screen.goods.isLoading)
    await passUntil(() => !screen.promotions.iswating)
    screen.form.CustomerInfo.FullName = 'Lê Hoa'
    return screen
  }

  async function openCart() {
    const screen = new ShoppingCartController(app.forPage())
    await passUntil(() => !screen.promotions.choices.isEmpty)
    screen.Checkout = '1'
    return screen
  }

  return { openProduct, openCart }
}

/** Taps the first choice of a group. */
export function tapFirst(promotions: Promotions, groupId: number): void {
  const { free, deals } = promotions.choices
  const groups = [...free, ...deals].flatMap(({ groups }) => groups)
  const group = groups.find(({ entry }) => entry.PROMOTIONLISTGROUPID === groupId)!
  promotions.CheckPromotion(group.choices[0]!, group)
}
