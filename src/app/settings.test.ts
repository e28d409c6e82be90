/*
 * Checks that settings text is parsed, completed from presets and refused when a needed value is
 * missing. The example file serves as input and as expected result, so the preset test holds only
 * while its `picking`, `countExempt.brands` and `bufferAreas` equal those in `defaults`.
 */
import { expect, test } from 'vitest'
import example from '../../settings.example.json'
import { readSettings, SettingsError, type Settings } from './settings'

test('the example holds everything that is needed', () => {
  expect(readSettings(JSON.stringify(example))).toEqual(example)
})

test('what is left out is preset, also beside what is given', () => {
  // `JSON.stringify` drops the undefined `picking`, while `bufferAreas` arrives as null; both are
  // filled from the presets. An array counts as one value, so `[7]` replaces the preset stores
  // instead of joining them.
  const given = { ...example, picking: undefined, countExempt: { stores: [7] }, bufferAreas: null }
  const { picking, bufferAreas } = example
  expect(readSettings(JSON.stringify(given))).toMatchObject({
    picking,
    countExempt: { stores: [7], brands: example.countExempt.brands },
    bufferAreas,
  })
})

test('no more is needed than the files in use have', () => {
  const { mobile, signOn, online, warehouse, logistics, gateway, local, print } = example.servers
  const { contentUpdate, internetCheckHost, identityCodePassphrase } = example
  // The type refuses a new one that isn't optional.
  const servers: Settings['servers'] = { mobile, signOn, online, warehouse, logistics, gateway, local, print }
  const given = { servers, contentUpdate, internetCheckHost, identityCodePassphrase }
  expect(readSettings(JSON.stringify(given))).toMatchObject(given)
})

test.each([
  ['{"servers":', 'Tệp settings.json không phải là JSON hợp lệ.'],
  ['null', /thiếu: servers\.mobile, .*, identityCodePassphrase\.$/],
  [
    JSON.stringify({ ...example, servers: { ...example.servers, print: '' } }),
    'Tệp settings.json thiếu: servers.print.',
  ],
])('unusable settings say what is wrong: %s', (text, reason) => {
  expect(() => readSettings(text)).toThrow(SettingsError)
  expect(() => readSettings(text)).toThrow(reason)
})
