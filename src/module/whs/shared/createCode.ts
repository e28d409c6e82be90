/** Bytes in the largest QR code at error correction level L. */
export const codeCapacity = 2953

/**
 * A text as a QR code carries it, for `QrCode.vue`: percent-encoded, because scanners agree only on ASCII. Who reads the
 * code undoes that with `decodeURI`. Null when no code holds so much.
 */
export function createCode(text: string): string | null {
  const code = encodeURI(text)
  return code.length > codeCapacity ? null : code
}
