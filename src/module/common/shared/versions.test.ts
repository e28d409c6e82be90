import { expect, test } from 'vitest'
import { dueVersion, type ServerVersion } from './versions'

const all = (Version: string): ServerVersion => ({ Version, IsUpgradeAll: true })
const some: ServerVersion = { Version: '1.6.0', IsUpgradeAll: false, StoreIDList: ',12,120,' }

test.each<[installed: string, server: ServerVersion, platform: string, store: number | undefined, due: string]>([
  ['1.5.9', all('1.5.10'), 'Android', 1, '1.5.10'],
  ['1.5.10', all('1.6.0'), 'Android', 1, '1.6.0'],
  ['1.6.0', all('1.5.10'), 'Android', 1, ''],
  ['2.10.1', all('2.9.9'), 'Android', 1, ''],
  ['1.5.9', all('1.5.9'), 'android', 1, ''],
  ['1.5', all('1.5.1'), 'windowsphone', 1, '1.5.1'],
  ['1.5.1', all('1.5'), 'Android', 1, ''],
  ['1.5.7', all(' 1.5.8.123'), 'iOS', 1, '1.5.8'],
  ['1.5.1', all('1.5.10'), 'iOS', 1, ''],
  ['1.5.7', all('1.5.8'), 'browser', 1, ''],
  ['', all('1.5.8'), 'Android', 1, ''],
  ['1.5.9', some, 'Android', 12, '1.6.0'],
  ['1.5.9', some, 'Android', 1, ''],
  ['1.5.9', some, 'Android', undefined, ''],
])('%s installed, %o released, on %s in store %s: %s is due', (installed, server, platform, store, due) => {
  expect(dueVersion(server, platform, installed, store)).toBe(due)
})
