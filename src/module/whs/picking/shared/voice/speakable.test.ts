/*
 * Pins down the exact text handed to the voice for shelf codes and product names, spaces included.
 * The replacements run one after another on the same string, so their order is part of what is
 * checked.
 */
import { expect, test, vi } from 'vitest'
import { pickLine } from '@tests/support/pickLine'
import { stopOf } from '../run/stops'
import { InnitArrTextVoice } from './InnitArrTextVoice'
import { productText, speakable, spokenForms } from './speakable'

/**
 * Aliases are patterns applied in list order: "VS " runs before "GVS ", so "gvs mem" has become
 * "gvệ sinh mem" before the longer one is tried. "$&" and "$1" must come out as plain characters.
 */
const aliases = [
  { Text: 'VS ', TextVoice: 'VỆ SINH ' },
  { Text: 'GVS ', TextVoice: 'GIẤY VỆ SINH ' },
  { Text: 'A+B (C)', TextVoice: 'năm $& $1' },
]

test.each([
  ['A01-02-03', 'a01 02 03'],
  ['1234-A01-02-03', 'a01 02 03 '],
  ['SỮA 400G', 'sữa 400 gram'],
  ['2G 5G 1.5L', '2 gram 5 gram 1.5 lít'],
  ['500ML_1KG*100GR', '500ml 1kg 100 gram'],
  ['GREEN', ' grameen'],
  ['GVS MEM', 'gvệ sinh mem'],
  ['AAB C', 'năm $& $1'],
])('%s is spoken as %s', (text, spoken) => {
  expect(speakable(text, spokenForms(aliases))).toBe(spoken)
})

// Without packs the whole quantity of 7 is spoken; with packs, singles follow when there are more
// than zero.
test.each([
  [0, 0, 'Gói', 'mì. Lấy7 Gói'],
  [2, 3, 'Thùng', 'mì. Lấy2 Thùng 3 Gói'],
  [2, 0, 'Thùng', 'mì. Lấy2 Thùng'],
])('%s packs and %s singles', (ExchangeQuantity, BasicQuantity, ExchangeQuantityUnitName, spoken) => {
  const stop = stopOf([
    pickLine('SC1', 7, {
      ProductName: 'Mì',
      ConvertQuantityUnit: {
        ExchangeQuantity,
        BasicQuantity,
        ExchangeQuantityUnitName,
        ExchangeQuantityRateDisplay: null,
      },
    }),
  ])
  expect(productText(stop, [])).toBe(spoken)
})

test('a row that is no pattern is left out, and the abbreviations after it still count, in their order', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The open group makes RegExp throw. The bad row stands first, so the rows after it prove that
  // the loop goes on.
  const forms = spokenForms([{ Text: 'ST (', TextVoice: 'x' }, ...InnitArrTextVoice()])
  expect(speakable('ST (mới) DG', forms)).toBe('sữa tắm (mới) dg')
})
