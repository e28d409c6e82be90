/*
 * Draws barcodes into one picture of 720 by 1280 pixels and saves it as a film of a single frame.
 * The writer's WebAssembly is read from disk and handed over before the first code is made.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { prepareZXingModule, writeBarcode, type WriteInputBarcodeFormat } from 'zxing-wasm/writer'

export interface Code {
  text: string
  format: WriteInputBarcodeFormat
}

const width = 720
const height = 1280

/** Writes a film for Chromium's fake camera: a label with these codes, the first in its middle, the others below. */
export async function writeCameraFile(file: string, codes: Code[]): Promise<void> {
  const writer = readFileSync(fileURLToPath(import.meta.resolve('zxing-wasm/writer/zxing_writer.wasm')))
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(writer).buffer } })
  const brightness = new Uint8Array(width * height).fill(200)
  let top = 0
  for (const { text, format } of codes) {
    const { symbol } = await writeBarcode(text, { format })
    // Whole pixels for each module: a symbol 25 wide gets zoom 14, so 350 pixels. One wider than
    // 360 gets 0 and isn't drawn.
    const zoom = Math.floor(360 / symbol.width)
    // Set only while it is 0, by the first code: 350 high, that starts at 465 and the next at 875.
    top ||= Math.round((height - symbol.height * zoom) / 2)
    const left = Math.round((width - symbol.width * zoom) / 2)
    for (let y = 0; y < symbol.height * zoom; y++) {
      for (let x = 0; x < symbol.width * zoom; x++) {
        brightness[(top + y) * width + left + x] =
          symbol.data[Math.floor(y / zoom) * symbol.width + Math.floor(x / zoom)]! && 200
      }
    }
    top += symbol.height * zoom + 60
  }
  // Two colour planes, each a quarter of the pixels; 128 is neutral.
  const colourless = new Uint8Array((width * height) / 2).fill(128)
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(
    file,
    Buffer.concat([
      Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`),
      brightness,
      colourless,
    ]),
  )
}
