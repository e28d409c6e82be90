/*
 * Pins down how attachment lists are split and how names chosen by a sender become paths,
 * addresses and media types.
 */
import { expect, test } from 'vitest'
import { attachmentAddress, attachmentPath, attachmentsOf, mediaTypeOf } from './attachmentFiles'

test('names and stored names stay in step across an empty entry', () => {
  // The leading colon is dropped and the lists are paired before empty names are removed, so
  // `b.jpg` keeps position 2 and gets `3`, not `2`.
  expect(attachmentsOf({ AttachDisplay1: ':a.pdf::b.jpg', AttachFile1: ':1:2:3' })).toEqual([
    { name: 'a.pdf', storedName: '1' },
    { name: 'b.jpg', storedName: '3' },
  ])
  expect(attachmentsOf({ AttachDisplay1: null })).toEqual([])
})

test.each([
  ['Báo cáo tháng 5.xlsx', false, 'zorvi/email/download/Báo cáo tháng 5.xlsx'],
  ['(Báo cáo) tháng\t5.xlsx', true, 'NoCloud/email/download/bao-cao-thang-5.xlsx'],
  ['../../userdata/user.txt', false, 'zorvi/email/download/user.txt'],
  ['..\\..\\user.txt', true, 'NoCloud/email/download/user.txt'],
])('%s is kept in the download folder', (name, isIOS, path) => {
  expect(attachmentPath(name, isIOS)).toBe(path)
})

test('a name that leads out of its folder is refused, also one that only folding makes so', () => {
  for (const name of ['a/..', 'a/', '.']) expect(() => attachmentPath(name, false)).toThrow()
  // Folding for iOS turns this into a refused name, so the check has to come after the folding.
  expect(() => attachmentPath('_.._', true)).toThrow()
  expect(() => attachmentAddress('https://portal.test', '..\\web.config')).toThrow()
})

test('a page or a drawing that could run is handed over as plain bytes', () => {
  // Extensions are compared in lower case, so `a.PDF` is found; the other two are not in the table
  // and get the fallback.
  expect(['a.html', 'a.svg', 'a.PDF'].map(mediaTypeOf)).toEqual([
    'application/octet-stream',
    'application/octet-stream',
    'application/pdf',
  ])
})
