/*
 * Checks how the USB link cuts incoming bytes into messages at each carriage return, and that
 * writing depends on which object opened the link. Bytes are pushed in through `device.receive`,
 * and texts sent out are collected in `device.written`.
 */
import { expect, test, vi } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { zorviOTG } from './zorviOTG'

/**
 * One byte for each character, so "\xe9" goes out as the single byte 233 and must come back as the
 * same character.
 */
const bytes = (text: string) => Uint8Array.from(text, (character) => character.charCodeAt(0))

test.each([
  { name: 'one message over two pieces', pieces: ['12', '3\r'], messages: ['123'] },
  {
    name: 'two messages in one piece, the next begun',
    pieces: ['a.1\r2.5\r3', '.1\r'],
    messages: ['a.1', '2.5', '3.1'],
  },
  { name: 'an empty message', pieces: ['\r\r'], messages: ['', ''] },
  { name: 'line feeds and high bytes stay', pieces: ['1\n\r\xe9\r'], messages: ['1\n', '\xe9'] },
  { name: 'nothing before the end byte', pieces: ['1', '2', '3'], messages: [] },
])('the USB link delivers $name', async ({ pieces, messages }) => {
  const { app, device } = testApp()
  const read: string[] = []
  const light = new zorviOTG(app)
  // A shell may hand over the bytes alone.
  for (const form of [bytes, (text: string) => bytes(text).buffer]) {
    // The same object connects a second time without disconnecting. Connecting drops the
    // unfinished rest, such as the "123" that the last case leaves behind.
    read.length = 0
    await light.connect((message) => read.push(message))
    for (const piece of pieces) device.receive(form(piece))
    expect(read).toEqual(messages)
  }
})

test('only the object that opened the link writes to it', async () => {
  const { app, device } = testApp()
  const [light, other] = [new zorviOTG(app), new zorviOTG(app)]
  await light.connect(() => {})
  // The link is open for the phone, yet `other` refuses because its own `isConnect` is still
  // false.
  await expect(other.writeData('0.1')).rejects.toBe('Chưa kết nối thiết bị')
  await light.writeData('0.1')
  expect(device.written).toEqual(['0.1'])
  await light.disconnect()
  await expect(light.writeData('0.2')).rejects.toBe('Chưa kết nối thiết bị')
})

test('a refused link leaves the object unconnected', async () => {
  const { app, device } = testApp()
  // `open` fails before `connect` reaches the line that sets `isConnect`.
  vi.spyOn(device.usbSerial, 'open').mockRejectedValue('busy')
  const light = new zorviOTG(app)
  await expect(light.connect(() => {})).rejects.toBe('busy')
  expect(light.data.isConnect).toBe(false)
})
