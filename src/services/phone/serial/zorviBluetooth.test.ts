/*
 * Follows the Bluetooth link through its states with a stubbed serial plugin: unconnected,
 * connected, refused a second device, disconnected, and connected after a failed try. The refusals
 * are thrown as plain strings, so `toBe` compares the text itself.
 */
import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { zorviBluetooth } from './zorviBluetooth'

const printer = { address: '00:11:22:33:44:55' }

test('one device is linked at a time, and texts pass only while it is', async () => {
  const { app, device } = testApp()
  const written: string[] = []
  const heard: string[] = []
  device.bluetoothSerial.write = async (text) => written.push(text)
  // Calls back at once with one line, which shows that `connectDevice` subscribes by itself when
  // it is given a listener.
  device.bluetoothSerial.subscribe = async (delimiter, received) => received('ready' + delimiter)
  const link = new zorviBluetooth(app)

  await expect(link.writeData('early')).rejects.toBe('Không có kết nối với thiết bị.')
  await link.connectDevice(printer, (message) => heard.push(message))
  await expect(link.connectDevice({ address: 'another' })).rejects.toBe('Đã kết nối với một thiết bị')
  await link.writeData('label')
  await link.disconnect()
  await expect(link.writeData('late')).rejects.toBe('Không có kết nối với thiết bị.')

  // "early" and "late" were refused before reaching the plugin, and the delimiter stays on the
  // received line.
  expect({ written, heard }).toEqual({ written: ['label'], heard: ['ready\n'] })
})

test('a device that does not answer leaves the link free for the next try', async () => {
  const { app, device } = testApp()
  const link = new zorviBluetooth(app)
  device.bluetoothSerial.connect = () => Promise.reject('out of reach')
  await expect(link.connectDevice(printer)).rejects.toBe('out of reach')

  device.bluetoothSerial.connect = async () => 'OK'
  await expect(link.connectDevice(printer)).resolves.toBe('OK')
})
