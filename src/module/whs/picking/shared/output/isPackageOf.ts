import type { OutputLine, PackageDetail } from '@/module/whs/data/picking/records'

/** Tells what lies in packages of these lines' goods. A product or an order that stays behind keeps its packages. */
export function isPackageOf(lines: Pick<OutputLine, 'DevisionCode' | 'ProductID'>[]): (row: PackageDetail) => boolean {
  const nameOf = (order: string, product: string) => `${order.trim()} ${product?.trim()}`
  const goods = new Set(lines.map(({ DevisionCode, ProductID }) => nameOf(DevisionCode, ProductID)))
  return ({ DevisionCode, ProductID, RootProductID }) =>
    [ProductID, RootProductID].some((id) => goods.has(nameOf(DevisionCode, id)))
}
