/** What is too little to confirm, in the words of the text that says so. */
export type TooLittle = 'hoặc = 0' | '0' | '1'

/** Why a picker can't confirm this quantity; undefined when they can. */
export function quantityRefusal(picked: number, asked: number, floor: TooLittle): string | undefined {
  if (picked > asked) return 'Số lượng thực lấy không được lớn hơn số lượng yêu cầu.'
  // A box that was emptied holds a text.
  const isEnough = floor === '1' ? picked >= 1 : picked > 0
  return isEnough ? undefined : `Số lượng thực lấy không được nhỏ hơn ${floor}.`
}
