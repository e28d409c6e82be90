/*
 * Checks the texts that go to and come from the controller of the lights. One table of slots is
 * filled at the start, and the cases pass pick lines through lightsOf into quantityText or
 * restText, or read a frame with readFrame. They can share the table because placed and freed
 * return new arrays and leave the given one as it was.
 */
import { expect, test } from 'vitest'
import { pickLine } from '@tests/support/pickLine'
import { confirmationText, lightsOf, quantityText, readFrame, restText } from './lightTexts'
import { freed, isFree, lstbluetoothSOInit, placed } from './slots'

function inPacks(order: string, quantity: number, ExchangeQuantity: number, BasicQuantity: number, unit: string) {
  return pickLine(order, quantity, {
    ConvertQuantityUnit: {
      ExchangeQuantity,
      BasicQuantity,
      ExchangeQuantityUnitName: unit,
      ExchangeQuantityRateDisplay: null,
    },
  })
}

/**
 * SOK101 gets slot 1 and Q7 slot 2. SOM202 gets slot 12, since one line in cartons is enough for
 * the whole order.
 */
const slots = placed(lstbluetoothSOInit(), [
  pickLine('SOK101 ', 1),
  pickLine('SOM202', 1),
  pickLine('Q7', 1),
  pickLine('SOM202', 1, { QuantityUnit: 'Thùng' }),
])

test('orders with cartons take slots from the end, others the first that is free', () => {
  const taken = (table: typeof slots) => confirmationText(table.filter((slot) => !isFree(slot)))
  expect(taken(slots)).toBe('a1.K101,a2.Q7,a12.M202')
  expect(taken(placed(freed(slots, 'SOK101'), [pickLine('SON404', 1)]))).toBe('a1.N404,a2.Q7,a12.M202')
})

test.each([
  [
    'whole packs by their letter',
    [inPacks('SOM202', 48, 2, 0, 'Thùng '), inPacks('Q7', 18, 3, 0, 'Lốc')],
    '12.2P,2.3L',
  ],
  ['packs with a rest in base units', [inPacks('Q7', 15, 1, 3, 'Thùng')], '2.15'],
  ['two lines of an order as one light', [inPacks('Q7', 24, 1, 0, 'Thùng'), inPacks('Q7', 48, 2, 0, 'Thùng')], '2.3P'],
  ['no packs when one of them has none', [inPacks('Q7', 24, 1, 0, 'Thùng'), inPacks('Q7', 5, 0, 0, 'Thùng')], '2.29'],
  ['nothing for an order without a slot', [pickLine('SO9', 3), pickLine('SOK101', 0.5)], '1.0.5'],
])('the lights show %s', (_name, lines, text) => {
  expect(quantityText(lightsOf(lines, slots))).toBe(text)
})

test('what is left of a stop is told from the last light, in base units', () => {
  expect(restText(lightsOf([pickLine('SOK101', 24), inPacks('Q7', 18, 3, 0, 'Lốc')], slots))).toBe('2.18,1.24')
})

// A small "a" anywhere makes a confirmation. Otherwise the first item decides, so "3,5.1" is
// broken although its second item has a dot. The leading line break does no harm, as parseInt
// skips it.
test.each([
  ['\na.3', { kind: 'confirmed', slot: 3 }],
  ['a3', { kind: 'confirmed', slot: NaN }],
  ['\n3.2,5.1', { kind: 'picked', slot: 3 }],
  ['A.3', { kind: 'picked', slot: NaN }],
  ['3,5.1', { kind: 'broken' }],
])('the frame %j is read', (frame, answer) => {
  expect(readFrame(frame)).toEqual(answer)
})
