/** What is too little to confirm, and how the picker reads it. */
const tooLittleTexts = { zeroOrLess: 'hoặc = 0', zero: '0', lessThanOne: '1' }
export type TooLittle = keyof typeof tooLittleTexts

/** Why a picker can't confirm this quantity; undefined when they can. */
export function quantityRefusal(picked: number, asked: number, tooLittle: TooLittle): string | undefined {
  if (picked > asked) return 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'
  // A box that was emptied holds a text.
  const isEnough = tooLittle === 'lessThanOne' ? picked >= 1 : picked > 0
  return isEnough ? undefined : `Số lượng thực lấy không được nhỏ hơn ${tooLittleTexts[tooLittle]}.`
}
