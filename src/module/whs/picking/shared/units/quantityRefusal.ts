/** What is too little to confirm, and how the picker reads it. */
const tooLittleTexts = { zeroOrLess: 'hoặc = 0', zero: '0', lessThanOne: '1' }
export type TooLittle = keyof typeof tooLittleTexts

/** Why a picker can't confirm this quantity; undefined when they can. */
export function quantityRefusal(picked: number, asked: number, tooLittle: TooLittle): string | undefined {
  if (picked > asked) return 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'
  // Of weighed goods half a kilo may be asked for.
  const limit = tooLittle === 'lessThanOne' && asked < 1 ? 'zeroOrLess' : tooLittle
  // A box that was emptied holds a text.
  const isEnough = limit === 'lessThanOne' ? picked >= 1 : picked > 0
  return isEnough ? undefined : `Số lượng thực lấy không được nhỏ hơn ${tooLittleTexts[limit]}.`
}
