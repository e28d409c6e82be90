/** Why a code can't be a green box's. */
export function boxCodeFault(code: string): 'nothing read' | 'special character' | 'malformed' | undefined {
  if (!code) return 'nothing read'
  if (/[ !-/:-@[-_{|}]/.test(code)) return 'special character'
  return code.length === 10 && code.includes('L') ? undefined : 'malformed'
}

/** The same for the picker to read; a screen may have its own words for a `malformed` code. */
export function boxCodeRefusal(
  code: string,
  malformed = 'Mã thùng xanh bị sai định dạng. Vui lòng kiểm tra lại barcode thùng xanh!',
): string | undefined {
  const fault = boxCodeFault(code)
  const texts = {
    'nothing read': 'Quét mã thùng thất bại. Vui lòng thử quét lại!',
    'special character': `Mã thùng xanh vừa quét ${code} chứa ký tự đặc biệt. Vui lòng in và dán lại mã thùng!`,
    malformed,
  }
  return fault && texts[fault]
}
