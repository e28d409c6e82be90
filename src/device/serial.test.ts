/*
 * Runs `BrowserSerial` against a made-up port whose stream records each text it is given.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { BrowserSerial } from './serial'

test('texts that are written at once all leave, in their order', async () => {
  const written: string[] = []
  const writable = new WritableStream<Uint8Array>({
    write: (bytes) => void written.push(new TextDecoder().decode(bytes)),
  })
  const port = { readable: null, writable, open: async () => {} }
  vi.stubGlobal('navigator', { serial: { getPorts: async () => [port] } })
  onTestFinished(() => void vi.unstubAllGlobals())
  const serial = new BrowserSerial()
  await serial.requestPermission()
  await serial.open(9600, vi.fn(), vi.fn())
  // Neither call waits for the other. Without the queue in `write`, the second `getWriter()` would
  // meet a locked stream and throw.
  await Promise.all([serial.write('a1.0101'), serial.write('1.24')])
  expect(written).toEqual(['a1.0101', '1.24'])
})
