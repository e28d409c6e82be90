/*
 * Plays camera scans on Android (`OSId` 2) and iOS (`OSId` 1) against a fake device that hands out
 * prepared codes. The rule behind most cases is that one scan waits at a time: a new one answers
 * the earlier with null, yet shares a camera view that is still open. The promise of `scanBarcode`
 * is therefore kept unawaited while the test taps, closes or resumes.
 */
import { expect, test, vi } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { StartupService } from '../session/StartupService'
import { BarcodeScanner } from './BarcodeScanner'

function phone(OSId: number, ...codes: (string | number | null)[]) {
  const { app, device } = testApp()
  app.root.OSId = OSId
  device.codes = codes
  return { app, device, scanner: app.use(BarcodeScanner), chooserIsOpen: () => app.root.checkShowBarcode() }
}

test.each([
  { read: ' 8934567890123 ', code: '8934567890123' },
  { read: '  ', code: '' },
  { read: 8934567890123, code: '8934567890123' },
  { read: null, code: null },
])('Android gives $code for $read, and the next resume comes from the scanner', async ({ read, code }) => {
  const { app, device, scanner } = phone(2, read)
  expect(await scanner.scanBarcode('Quét mã', 'qr')).toBe(code)
  // The caller named 'qr', but on Android the kind isn't passed on.
  expect(device.scans).toEqual([undefined])
  expect(app.root.IsOpenCamera).toBe(true)
})

test('iOS asks for the kind of code, and again when nothing was read', async () => {
  const { device, scanner, chooserIsOpen } = phone(1, null, 'SC1')
  const code = scanner.scanBarcode('Quét mã')
  expect(chooserIsOpen()).toBe(true)
  // Reads null; with the chooser open that doesn't answer the caller, who can try the other kind.
  await scanner.scanZBar('qr')
  expect(chooserIsOpen()).toBe(true)
  await scanner.scanZBar('bar')
  expect(await code).toBe('SC1')
  expect(chooserIsOpen()).toBe(false)
  expect(device.scans).toEqual(['qr', 'bar'])
})

test('iOS scans at once for a caller that names the kind', async () => {
  const { scanner, chooserIsOpen } = phone(1, 'A|B')
  const code = scanner.scanBarcode('Quét mã', 'qr')
  expect(chooserIsOpen()).toBe(false)
  expect(await code).toBe('A|B')
})

test('no caller on iOS waits for ever: a closed chooser, a later scan and a broken scanner all answer', async () => {
  const { device, scanner } = phone(1)
  const closed = scanner.scanBarcode('Quét mã')
  scanner.HideBarcodeOptions()
  expect(await closed).toBeNull()

  const replaced = scanner.scanBarcode('Quét mã')
  // A rejected scan is turned into null; as the kind was named, no chooser is open and the caller
  // gets that null.
  vi.spyOn(device.scanner, 'scan').mockRejectedValue('no camera')
  expect(await scanner.scanBarcode('Quét mã', 'bar')).toBeNull()
  expect(await replaced).toBeNull()
})

test.each([1, 2])('a second tap before the camera is open gets its one code (OS %i)', async (OSId) => {
  const { device, scanner } = phone(OSId, 'SC1', 'SC2')
  const taps = [scanner.scanBarcode('Quét mã', 'qr'), scanner.scanBarcode('Quét mã', 'qr')]
  // The second tap takes over the waiting answer and joins the first tap's view, so the code goes
  // to the later caller.
  expect(await Promise.all(taps)).toEqual([null, 'SC1'])
  expect(device.scans).toHaveLength(1)
  // The view was forgotten once it ended, so this opens the camera again.
  expect(await scanner.scanBarcode('Quét mã', 'qr')).toBe('SC2')
})

test('a scan that never answers ends when the app is in front again: the next tap starts anew', async () => {
  const { app, device, scanner } = phone(2)
  // The startup service is needed here because the resume fired below has to reach the app's
  // state.
  app.use(StartupService).InitStartup()
  device.fire('ready')
  await new Promise(setImmediate)
  const answers: ((code: string) => void)[] = []
  // Each scan hangs until the test calls its resolver, which lets the answers arrive late and out
  // of turn.
  device.scanner.scan = () => new Promise((resolve) => answers.push(resolve))
  const lost = scanner.scanBarcode('Quét mã')
  device.fire('resume')
  const next = scanner.scanBarcode('Quét mã')
  expect(await lost).toBeNull()
  // Should the first answer after all, the second is still the one that is open.
  answers[0]!('SC1')
  // Gives the first view time to finish its cleanup, which must not clear the second view. If it
  // did, the double tap would open a third.
  await new Promise(setImmediate)
  const doubleTap = scanner.scanBarcode('Quét mã')
  expect(answers).toHaveLength(2)
  answers[1]!('SC2')
  expect(await Promise.all([next, doubleTap])).toEqual([null, 'SC2'])
})
