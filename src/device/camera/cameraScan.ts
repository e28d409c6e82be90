import {
  BarcodeDetector,
  prepareZXingModule,
  type BarcodeFormat,
  type DetectedBarcode,
} from 'barcode-detector/ponyfill'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { isRefused, type CameraView } from './CameraView'
import type { CodeType } from './scanner'

// Unless told otherwise, the reader fetches itself from a foreign host.
// `barcode-detector` brings `zxing-wasm` along in the one version that fits its script: package.json doesn't name it.
prepareZXingModule({ overrides: { locateFile: () => reader } })

/** What stands on goods, shelves and papers. Rarer kinds would only be misread from parts of these. */
const formats: Record<CodeType, BarcodeFormat[]> = {
  qr: ['qr_code'],
  bar: ['code_128', 'code_39', 'ean_13', 'ean_8', 'itf_14'],
}

/** Without a camera the view stays, says why, and still takes a typed code. */
export async function seenCode(view: CameraView, codeType?: CodeType): Promise<string | null> {
  const detector = new BarcodeDetector({ formats: codeType ? formats[codeType] : [...formats.qr, ...formats.bar] })
  try {
    await view.start()
    view.aim()
    return await firstCode(view, detector)
  } catch (error) {
    console.warn(error)
    view.say(
      isRefused(error)
        ? 'Vui lòng cho phép KALTU truy cập camera trong CÀI ĐẶT (SETTING)'
        : 'Không quét được bằng camera.',
    )
    return view.closed
  }
}

async function firstCode(view: CameraView, detector: BarcodeDetector): Promise<string | null> {
  while (!view.isClosed) {
    const code = nearestToMiddle(await detector.detect(view.video), view.video)
    if (code) return textOf(code)
    await new Promise(requestAnimationFrame)
  }
  return null
}

/** American product codes come with a zero before the twelve digits that are printed and that hardware scanners give. */
function textOf({ rawValue, format }: DetectedBarcode): string {
  return format === 'ean_13' && rawValue.startsWith('0') ? rawValue.slice(1) : rawValue
}

/** A label often carries several codes. */
function nearestToMiddle(
  codes: DetectedBarcode[],
  { videoWidth, videoHeight }: HTMLVideoElement,
): DetectedBarcode | undefined {
  const distance = ({ boundingBox: { x, y, width, height } }: DetectedBarcode) =>
    Math.hypot(x + width / 2 - videoWidth / 2, y + height / 2 - videoHeight / 2)
  return codes.sort((one, other) => distance(one) - distance(other))[0]
}
