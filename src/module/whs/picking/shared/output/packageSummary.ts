import { packageType, type PackageDetail } from '@/module/whs/data/picking/records'

/** So many of something to carry. */
export type PackageRow = Pick<PackageDetail, 'ProductName' | 'Quantity' | 'QuantityUnit'>

/** What there is to carry: all green boxes in one row, where the first of them stood, and everything else by itself. */
export function packageSummary(goods: PackageDetail[]): PackageRow[] {
  const boxed = goods.filter(({ PackageType }) => PackageType === packageType.greenBox)
  const boxes = new Set(boxed.map(({ PackageNumber }) => PackageNumber))
  return goods.flatMap((row) => {
    const { PackageType, ProductName, Quantity, QuantityUnit } = row
    if (PackageType !== packageType.greenBox) return { ProductName, Quantity, QuantityUnit }
    return row === boxed[0] ? { ProductName: 'Kiện xanh', Quantity: boxes.size, QuantityUnit: 'Kiện' } : []
  })
}
