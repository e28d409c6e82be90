import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'

/** Key and start vector are MD5 digests, each of the one before, the passphrase and the salt. */
export function saltedAes(passphrase: string, salt: Uint8Array) {
  const secret = new TextEncoder().encode(passphrase)
  const derived = new Uint8Array(48)
  let digest: Uint8Array = new Uint8Array()
  for (let filled = 0; filled < derived.length; filled += digest.length) {
    digest = md5(Uint8Array.of(...digest, ...secret, ...salt))
    derived.set(digest, filled)
  }
  return cbc(derived.subarray(0, 32), derived.subarray(32))
}
