import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, expect, test } from 'vitest'
import { MemoryDevice, memoryStore } from '@tests/support/memoryDevice'
import { browserServices } from './browserServices'
import { DeviceCipher } from './storage/DeviceCipher'

const { webView, visits } = new MemoryDevice()
/**
 * Without a cipher the text security service is left out altogether, on which the last test
 * relies.
 */
const services = (left: Record<string, string> = {}, cipher: DeviceCipher | null = null) =>
  browserServices(memoryStore(left), webView, cipher)

test('what the online half left is handed over once', async () => {
  for (const [left, module] of [
    ['"whs"', 'whs'],
    ['[]', []],
  ] as const) {
    // The store holds JSON: `"whs"` with its quotes is read as a name, `[]` as an empty list. The
    // first call also removes the entry, so the second gives null, which differs from the empty
    // list.
    const { exec } = services({ switchpage_module: left })
    expect(await exec('SwitchPage', 'CheckRedirectUrl', [])).toEqual(module)
    expect(await exec('SwitchPage', 'CheckRedirectUrl', [])).toBeNull()
  }
  await services().exec('SwitchPage', 'SwitchOnline', [{ url: 'https://online.test' }])
  expect(visits).toEqual(['https://online.test'])
})

let server: Server | undefined
// Also cuts connections that still wait for a slow answer. Tests that start no server leave
// nothing to close.
afterEach(() => void server?.close().closeAllConnections())

/** Address of a server that answers after this time. */
async function serverAnswering(after: number): Promise<string> {
  // A 404 on purpose: any answer counts as a connection, whatever its status.
  server = createServer((_, reply) => void setTimeout(() => reply.writeHead(404).end(), after))
  await new Promise<void>((resolve) => server!.listen(0, '127.0.0.1', resolve))
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/ping`
}

test('the internet is there when anything answers in time', async () => {
  const check = (serverAddress: string, timeoutMS: number) =>
    services().exec('InternetChecker', 'CheckInternet', [{ serverAddress, serverTCPport: 443, timeoutMS }])
  expect(await check(await serverAnswering(0), 2000)).toBe('OK')
  expect(await check(await serverAnswering(500), 50)).not.toBe('OK')
  server!.close().closeAllConnections()
  expect(await check('127.0.0.1', 500)).not.toBe('OK')
})

test('secured texts come back, and only from this device', async () => {
  // Every call makes a new key, so two calls stand for two devices.
  const cipher = async () =>
    new DeviceCipher(await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']))
  const { exec } = services({}, await cipher())
  const [secured] = JSON.parse((await exec('ZORVITextSecurity', 'Encode', [[{ key: 'mật khẩu' }]])) as string)
  expect(secured.key).toBe('mật khẩu')
  const asked = JSON.stringify([{ key: secured.value }])
  expect(JSON.parse((await exec('ZORVITextSecurity', 'Decode', [asked])) as string)).toEqual([
    { key: secured.value, value: 'mật khẩu' },
  ])
  // AES-GCM checks the text against its key, so another key makes decoding fail instead of giving
  // garbage.
  await expect(services({}, await cipher()).exec('ZORVITextSecurity', 'Decode', [asked])).rejects.toThrow()
})

// Three ways to miss: an unknown service, an unknown action of a known one, and a service that
// needs a cipher. The failure is a bare string, hence `toBe`.
test('any other service is missing', async () => {
  for (const [service, action] of [
    ['ZORVIUtils', 'muteVolume'],
    ['InternetChecker', 'GetStatusNetwork'],
    ['ZORVITextSecurity', 'Encode'],
  ] as const) {
    await expect(services().exec(service, action, [])).rejects.toBe(`Không có dịch vụ ${service}.${action}`)
  }
})
