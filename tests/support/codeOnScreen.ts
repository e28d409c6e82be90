import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import type { Phone } from './Phone'

const reader = readFileSync(fileURLToPath(import.meta.resolve('zxing-wasm/reader/zxing_reader.wasm')))
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(reader).buffer } })

/** The QR code that a phone shows, read from a picture of its screen as another phone would. */
export async function codeOnScreen(phone: Phone): Promise<string> {
  await phone.see(phone.page.getByRole('img', { name: 'Mã QR' }))
  await phone.seeNo(phone.page.locator('.cover'))
  let text: string | undefined
  // The first picture may still show the cover that has just gone.
  await phone.until(async () => {
    const picture = await phone.page.screenshot({ animations: 'disabled' })
    const [code] = await readBarcodes(new Uint8Array(picture), { formats: ['QRCode'] })
    return (text = code?.text)
  }, 'a QR code that can be read')
  return text!
}
