import { fromBase64, toBase64 } from '@/lib/base64'
import { inBrowserDatabase } from './browserDatabase'

const algorithm = 'AES-GCM'
const ivLength = 12

/** Encrypts texts for this device alone: the browser keeps the key and shows it to no script. */
export class DeviceCipher {
  constructor(readonly key: CryptoKey) {}

  /** With the device's own key, made at the first use. Null where pages can't encrypt, as on plain http. */
  static async open(): Promise<DeviceCipher | null> {
    try {
      const fresh = await crypto.subtle.generateKey({ name: algorithm, length: 256 }, false, ['encrypt', 'decrypt'])
      const kept = await inBrowserDatabase<CryptoKey | undefined>('keys', (keys) => {
        const request = keys.get('device')
        request.onsuccess = () => void (request.result ?? keys.add(fresh, 'device'))
        return request
      })
      return new DeviceCipher(kept ?? fresh)
    } catch (error) {
      console.warn('no encryption on this device', error)
      return null
    }
  }

  async encrypt(text: string): Promise<string> {
    const iv = crypto.getRandomValues(new Uint8Array(ivLength))
    const sealed = await crypto.subtle.encrypt({ name: algorithm, iv }, this.key, new TextEncoder().encode(text))
    return toBase64(Uint8Array.from([...iv, ...new Uint8Array(sealed)]))
  }

  async decrypt(sealed: string): Promise<string> {
    const bytes = fromBase64(sealed)
    const text = await crypto.subtle.decrypt(
      { name: algorithm, iv: bytes.slice(0, ivLength) },
      this.key,
      bytes.slice(ivLength),
    )
    return new TextDecoder().decode(text)
  }
}
