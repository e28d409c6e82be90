import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { PutAwayProductSkip } from '@/module/whs/data/picking/operations/stock'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'

/** What was not taken, for which order. */
export type SkippedGoods = Pick<
  PutAwayProductSkip,
  'ExpiredDate' | 'ProductID' | 'LocationID' | 'VoucherConcern' | 'Quantity'
>

export type SkipReason = Pick<PutAwayProductSkip, 'ErrorType' | 'Note' | 'ImageData'>

/** Tells the server at once why goods stay on their shelf. Gives a text for the picker when it hasn't kept the report. */
export async function skipReport(
  app: App,
  { ExpiredDate, ProductID, LocationID, VoucherConcern, Quantity }: SkippedGoods,
  reason: SkipReason,
): Promise<string | undefined> {
  const goods = { ExpiredDate, ProductID, LocationID, VoucherConcern, Quantity }
  try {
    const reply = await app
      .use(PickingProductFactory)
      .PutAwayProductSkipSaveImg({ objPutAwayProductSkipBO: { ...reason, ...goods, CreateUser: app.root.UserName } })
    return reply.IsError ? failureText(reply) : undefined
  } catch {
    return 'Không lưu được lý do bỏ qua sản phẩm!'
  }
}

/** The shelf has run out. The picker doesn't wait for this report, and without a network it is lost. */
export function reportShortage(app: App, goods: SkippedGoods): void {
  if (!app.root.IsOnline) return
  void skipReport(app, goods, { ErrorType: '2', ImageData: '' }).then((refusal) => refusal && console.warn(refusal))
}
