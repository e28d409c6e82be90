import { fromBase64, toBase64 } from './base64'

/** Marks a text of OpenSSL's salted format; eight bytes of salt and the cipher text follow. */
const marker = new TextEncoder().encode('Salted__')

/**
 * AES-256-CBC under a passphrase, as `openssl enc -aes-256-cbc -md md5 -a` writes it, in one line.
 * The ciphers load with the first use.
 */
export async function encrypt(text: string, passphrase: string): Promise<string> {
  const salt = crypto.getRandomValues(new Uint8Array(8))
  const cipherText = (await cipherFor(passphrase, salt)).encrypt(new TextEncoder().encode(text))
  return toBase64(Uint8Array.from([...marker, ...salt, ...cipherText]))
}

/** Reads what `encrypt` or openssl wrote. Rejects for a damaged text and, but for a rare chance, for another passphrase. */
export async function decrypt(base64: string, passphrase: string): Promise<string> {
  const bytes = fromBase64(base64)
  if (!marker.every((byte, index) => bytes[index] === byte)) throw new Error('not a salted cipher text')
  const plain = (await cipherFor(passphrase, bytes.slice(8, 16))).decrypt(bytes.slice(16))
  return new TextDecoder('utf-8', { fatal: true }).decode(plain)
}

/** Through a file of our own, so that only the one mode and the one digest of the libraries are loaded. */
async function cipherFor(passphrase: string, salt: Uint8Array) {
  return (await import('./saltedAes')).saltedAes(passphrase, salt)
}
