/*
 * Checks which ticks and notes are refused, by a part of the text that the picker reads.
 */
import { expect, test } from 'vitest'
import { missingReason } from './reasons'

test.for([
  [{ shelfEmpty: false }, '', 'ít nhất một lý do'],
  [{ wrongPacks: true, damaged: true }, '', 'mô tả thêm lý do báo sai quy cách'],
  [{ wrongPacks: true }, '6 chai một lốc', undefined],
  [{ wrongPacks: false, damaged: true }, '', undefined],
] as const)('the reasons %o with the note "%s"', ([ticks, note, refusal]) => {
  // For complete reasons `refusal` is undefined, so the result has to be undefined too.
  expect(missingReason(ticks, note)).toEqual(refusal && expect.stringContaining(refusal))
})
