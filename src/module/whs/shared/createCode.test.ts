/*
 * Checks `createCode` against the QR generator itself.
 */
import { correction, generate } from 'lean-qr'
import { expect, test } from 'vitest'
import { createCode } from './createCode'

test('a code holds ASCII only, and is refused exactly where the largest QR code is full', () => {
  expect(createCode('{"n":"Mì gói"}')).toBe('%7B%22n%22:%22M%C3%AC%20g%C3%B3i%22%7D')
  expect(generate(createCode('x'.repeat(2953))!, { maxCorrectionLevel: correction.L }).size).toBe(177)
  // The space becomes `%20`, so 2951 + 3 = 2954, one over the capacity.
  expect(createCode('x'.repeat(2951) + ' ')).toBeNull()
})
