import type { OutputLine, PackageDetail } from '@/module/whs/data/picking/records'

/** Tells what lies in packages of these lines' products. A product that stays behind keeps its packages. */
export function isPackageOf(lines: Pick<OutputLine, 'ProductID'>[]): (row: PackageDetail) => boolean {
  const products = new Set(lines.map(({ ProductID }) => ProductID.trim()))
  return (row) => [row.ProductID, row.RootProductID].some((id) => products.has(id?.trim()))
}
