import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'

/** What a customer has paid by card for orders that aren't delivered yet. Empty when there is none. */
export interface PendingCardPayment {
  /** The orders that it covers. */
  lstSaleOrderPos?: string[]
  /** What no order has taken yet. */
  totalAmountPos?: number
  /** The terminal, the code of the transfer voucher and the whole amount. */
  card?: { cardid: number; cardcode: string; cardmoney: number }
  /** That of another customer, who was noted before. */
  earlier?: PendingCardPayment
}

/** How one order was paid. */
export interface InputVoucher {
  MoneyCard: number
  lstInComeCard: { CardMoney: number; CardCode: string; CardID: number }[]
  Cash: number
}

/** An order takes of the card money all that it can; the rest of it is cash. */
export function cardSplit(
  { saleOrderID, totalAmount }: Pick<DeliverySaleOrder, 'saleOrderID' | 'totalAmount'>,
  objPos: PendingCardPayment,
): { objInputVoucherBO: InputVoucher; left: PendingCardPayment } {
  const { lstSaleOrderPos = [], totalAmountPos = 0, card, earlier } = objPos
  if (earlier && !lstSaleOrderPos.includes(saleOrderID)) {
    const { objInputVoucherBO, left } = cardSplit({ saleOrderID, totalAmount }, earlier)
    return { objInputVoucherBO, left: { ...objPos, earlier: left } }
  }
  if (!card || totalAmountPos <= 0 || !lstSaleOrderPos.includes(saleOrderID))
    return { objInputVoucherBO: { MoneyCard: 0, lstInComeCard: [], Cash: totalAmount }, left: objPos }
  const MoneyCard = Math.min(totalAmountPos, totalAmount)
  return {
    objInputVoucherBO: {
      MoneyCard,
      lstInComeCard: [{ CardMoney: MoneyCard, CardCode: card.cardcode, CardID: card.cardid }],
      Cash: totalAmount - MoneyCard,
    },
    left: {
      ...objPos,
      lstSaleOrderPos: lstSaleOrderPos.filter((id) => id !== saleOrderID),
      totalAmountPos: totalAmountPos - MoneyCard,
    },
  }
}

/** Without the payments that aren't kept, which their orders decide: those that have taken nothing of it yet. */
export function paymentsWhere(
  { earlier, ...payment }: PendingCardPayment,
  isKept: (saleOrderIDs: string[]) => boolean,
): PendingCardPayment {
  const others = earlier ? paymentsWhere(earlier, isKept) : {}
  if (!isKept(payment.lstSaleOrderPos ?? [])) return others
  return others.card ? { ...payment, earlier: others } : payment
}
