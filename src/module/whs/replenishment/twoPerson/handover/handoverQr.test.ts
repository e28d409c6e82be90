/*
 * Checks the two QR texts that pass between the phones: their exact members and order, and what
 * reading refuses. One task of two dates is written once and then read, to build the hand-back
 * from it; the tests compare both texts or break the hand-back in one place. Because the texts are
 * compared literally, a renamed, added or moved member shows up here.
 */
import { expect, test } from 'vitest'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { groupOf } from '../../shared/rows/groupOf'
import type { Suggestion } from '../../shared/rows/suggestions'
import { readHandBack, readTask, writeHandBack, writeTask, type Outcome } from './handoverQr'

const images = 'https://img/'
const valueOf = <Value>(outcome: Outcome<Value>) => (outcome as { value: Value }).value
const codeOf = (...rows: Suggestion[]) => writeTask(groupOf(rows[0]!, rows, ['PRODUCTID']), images)

/**
 * Of 39 + 21 pieces 10 are already put, so 50 are asked for: 29 of the undated line and 21 of the
 * dated one. In packs of 12 that is 4 and 2 loose, the z and C of the text.
 */
const task = valueOf(
  codeOf(
    suggestion({
      QUANTITY: 39,
      PICKEDQUANTITY: 10,
      EXPIREDDATE: null,
      IMAGELOCATION: images + 'p.jpg',
      LSTEXCHANGEQUANTITY: [{ ITEMID: 9, EXCHANGEQUANTITYUNITID: 5, QUANTITYUNIT: 'Thùng', EXCHANGEQUANTITY: 12 }],
      INSTOCKQUANTITY: 1,
      LACKQUANTITY: 2,
      MINSTOCKQUANTITY: 3,
      ORDERQUANTITY: 4,
      REALQUANTITY: 5,
      WarningLevel: 1,
    }),
    suggestion({ QUANTITY: 21, EXPIREDDATE: '2027-01-31T00:00:00' }),
  ),
)
const driver = { UserName: '7', FullName: 'Tư' }
/**
 * The driver confirms 40 of 50. Only the list under W carries the 40; S repeats the quantity of
 * the task.
 */
const handBack = valueOf(
  writeHandBack(valueOf(readTask(task, images)), [{ PRODUCTID: 'P', QUANTITY: 40 }], driver, images),
)

test('the codes hold what other phones expect, and only what is still to be moved', () => {
  const goods =
    '{"C":2,"z":4,"A":"Thùng","B":"12 Gói/Thùng","s":null,"p":1,"t":100,"q":"R01-01-01","m":"p.jpg","j":1,"k":2,'
  const request = '"f":3,"l":4,"a":"P","n":"Bánh","b":50,"v":"Gói","y":5,"c":2,"d":"A01-01-01","E":1,'
  const units = '"D":[{"Q":5,"v":"Thùng","R":12}],"P":[{"Q":5,"v":"Thùng","R":12}],'
  expect(task).toBe(encodeURI(`${goods}${request}${units}"T":[{"s":null,"b":29},{"s":"2027-01-31T00:00:00","b":21}]}`))
  expect(decodeURI(handBack)).toBe(
    `${goods}"S":50,${request}"U":"7","V":"Tư",${units}` +
      '"T":[{"s":null,"b":29,"S":29},{"s":"2027-01-31T00:00:00","b":21,"S":21}],"W":[{"a":"P","b":40}]}',
  )
  expect(valueOf(readHandBack(handBack, images))).toMatchObject({
    PRODUCTNAME: 'Bánh',
    IMAGELOCATION: images + 'p.jpg',
  })
  // The former release passes on a number as its server wrote it.
  const asTexts = encodeURI(decodeURI(task).replace(/(?<=":)\d+/g, '"$&"'))
  // Numbers in quotes must read as the same task.
  expect(readTask(asTexts, images)).toEqual(readTask(task, images))
})

test.each([
  ['a missing shelf', '"c":2,', ''],
  ['a word for a quantity', '"S":50', '"S":"Gói"'],
  ['a negative date', '"b":21,"S":21', '"b":21,"S":-21'],
  ['a negative product', '"b":40', '"b":-1'],
  ['a hole in a list', '"W":[', '"W":[null,'],
  ['a cut text', '40}]}', '40'],
])('a hand-back with %s is refused', (_, part, broken) => {
  // The text is long enough to be translated before it is checked, so the refusal shows the long
  // names.
  expect(readHandBack(encodeURI(decodeURI(handBack).replace(part, broken)))).toEqual({
    refusal: expect.stringMatching(/^Mã Qr vừa quét bị sai định dạng. Nội Dung: {"BASICQUANTITY":2,/),
  })
})

test.each([
  [readTask, '%E0%', '%E0%'],
  [readTask, 'null', 'null'],
  [readTask, '%7B%22a%22:1%7D', '{"PRODUCTID":1}'],
  [readHandBack, '%7B%22a%22:1%7D', '{"a":1}'],
])('a refusal shows the text as far as it was read: %#', (read, code, shown) => {
  // Broken encoding stays as scanned. A task is translated at any length, but a hand-back under 50
  // characters is refused before its names are lengthened.
  expect(read(code)).toEqual({ refusal: 'Mã Qr vừa quét bị sai định dạng. Nội Dung: ' + shown })
})
