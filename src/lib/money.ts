/** An amount as pages write it: "1,234,567đ", below zero "(1,500đ)". */
export function formatMoney(amount: number, sign = 'đ'): string {
  const digits = Math.abs(amount).toLocaleString('en-US', { maximumFractionDigits: 0 }) + sign
  return amount < 0 ? `(${digits})` : digits
}
