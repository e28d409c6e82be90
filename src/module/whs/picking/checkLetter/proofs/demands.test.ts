/*
 * Checks which typed or scanned codes prove a unit, and which warning is due for a batch product.
 */
import { expect, test } from 'vitest'
import type { LetterStop } from '../walk/letterStop'
import { batchWarning, isBarcodeOf } from './demands'

// Five characters count only at the end of a listed barcode, so 34567 from inside the first one
// fails; the six of 312345 may match anywhere.
test.for([
  ['8931234567890', true],
  ['312345', true],
  ['67890', true],
  ['11111', true],
  ['34567', false],
  ['7890', false],
] as const)('the code %s proves a unit: %s', ([code, proves]) => {
  expect(isBarcodeOf({ LSTLOTID: '8931234567890,8930000011111' }, code)).toBe(proves)
})

test.for([
  [{ isMultipleBatchNo: true, BatchNo: 'L1' }, 'chứa 2 hoặc nhiều lô'],
  [{ isMultipleBatchNo: true, BatchNo: null }, 'yêu cầu quét QR, nhưng không có'],
  [{ BatchNo: null }, 'có quản lý QR, nhưng không có'],
  [{ BatchNo: 'L1' }, undefined],
] as const)('a batch product with %o', ([stop, warning]) => {
  const given = batchWarning({ isBatchManagement: true, ...stop } as LetterStop)
  expect(given).toEqual(warning && expect.stringContaining(warning))
})
