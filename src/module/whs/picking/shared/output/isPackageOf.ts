import { isSame } from '@/lib/isSame'
import type { OutputLine, PackageDetail } from '@/module/whs/data/picking/records'

type Goods = Pick<OutputLine, 'DevisionCode' | 'ProductID'>

/** Tells what lies in packages of these lines' goods. A product or an order that stays behind keeps its packages. */
export function isPackageOf(lines: Goods[]): (row: PackageDetail) => boolean {
  return (row) =>
    lines.some((line) => {
      // A package that names no order may be of any.
      const isOfOrder = !row.DevisionCode?.trim() || isSame<Goods>(row, line, ['DevisionCode'])
      return isOfOrder && [row.ProductID, row.RootProductID].some((id) => id?.trim() === line.ProductID.trim())
    })
}
