/** Marks a text of OpenSSL's salted format; eight bytes of salt and the cipher text follow. */
const marker = new TextEncoder().encode('Salted__')

/**
 * AES-256-CBC under a passphrase, as `openssl enc -aes-256-cbc -md md5 -a` writes it, in one line.
 * The ciphers load with the first use.
 */
export async function encrypt(text: string, passphrase: string): Promise<string> {
  const salt = crypto.getRandomValues(new Uint8Array(8))
  const cipherText = (await cipherFor(passphrase, salt)).encrypt(new TextEncoder().encode(text))
  return btoa(String.fromCharCode(...marker, ...salt) + binary(cipherText))
}

/** Reads what `encrypt` or openssl wrote. Rejects for a damaged text and, but for a rare chance, for another passphrase. */
export async function decrypt(base64: string, passphrase: string): Promise<string> {
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
  if (!marker.every((byte, index) => bytes[index] === byte)) throw new Error('not a salted cipher text')
  const plain = (await cipherFor(passphrase, bytes.slice(8, 16))).decrypt(bytes.slice(16))
  return new TextDecoder('utf-8', { fatal: true }).decode(plain)
}

/** Key and start vector are MD5 digests, each of the one before, the passphrase and the salt. */
async function cipherFor(passphrase: string, salt: Uint8Array) {
  const [{ cbc }, { md5 }] = await Promise.all([import('@noble/ciphers/aes.js'), import('@noble/hashes/legacy.js')])
  const secret = new TextEncoder().encode(passphrase)
  const derived = new Uint8Array(48)
  let digest: Uint8Array = new Uint8Array()
  for (let filled = 0; filled < derived.length; filled += digest.length) {
    digest = md5(Uint8Array.of(...digest, ...secret, ...salt))
    derived.set(digest, filled)
  }
  return cbc(derived.subarray(0, 32), derived.subarray(32))
}

function binary(bytes: Uint8Array): string {
  let text = ''
  for (const byte of bytes) text += String.fromCharCode(byte)
  return text
}
