/*
 * Runs scans through `ProductProof` against lots inserted into a local database, and checks both
 * the verdict and the alerts the picker gets. One app and device serve all the cases, while the
 * database is opened and the proof built anew before each. The cases cover codes settled without a
 * question, and one whose first lot doesn't fit, so that the picker must choose.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { LocalDatabase } from '@/module/offlineapp/database/LocalDatabase'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import { answer } from '@tests/support/dialogs'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'
import ProductChooser from './ProductChooser.vue'
import { ProductProof } from './ProductProof'

const refusal = 'Scan mã sản phẩm không chính xác, vui lòng scan lại mã sản phẩm: 101'

describe('a scanned code', () => {
  const { app, device } = testApp()
  let sql: LocalDatabase
  let proof: ProductProof

  beforeEach(async () => {
    sql = await openDatabase(app)
    proof = new ProductProof(app, (text) => app.alert(text))
    // The device outlives each case, so alerts left by an earlier one would break the exact
    // comparisons below.
    device.alerts.length = 0
    await sql.executeSqlMultiRow([
      {
        query:
          'INSERT INTO PM_PRODUCT_LOT (RECORDID, LOTID, PRODUCTID, BASICPRODUCTID, ISDEFAULT) VALUES (?, ?, ?, ?, 0)',
        listparams: [
          [9001, 'CARTON', '201', '101'],
          [9002, 'OTHER', '301', '301'],
          [9003, 'TWICE', '101 ', '101'],
          [9004, 'TWICE', '301', '301'],
          [9005, 'UNCLEAR', '301', '301'],
          [9006, 'UNCLEAR', '201', '101'],
        ],
      },
    ])
  })

  // CARTON passes by its BASICPRODUCTID 101 although its PRODUCTID is 201; TWICE passes on its
  // first lot, so its second raises no question.
  test.each([
    ['CARTON', true],
    ['TWICE', true],
    ['101', true],
    ['OTHER', false],
    ['carton', false],
    ['999', false],
  ])('%s proves product 101: %s', async (code, isRight) => {
    expect(await proof.scanProduct(code, '101')).toBe(isRight)
    expect(device.alerts).toEqual(isRight ? [] : [refusal])
  })

  test('that needs no lot is the product’s own', async () => {
    expect(await proof.scanProduct('555', '555 ')).toBe(true)
  })

  test.each([
    ['201', true, []],
    ['301', false, [refusal]],
    [undefined, false, []],
  ])('of several products is settled by the picker: %s', async (chosen, isRight, alerts) => {
    const { data: lots } = await app.use(PickingTables).ExChangeLOT('UNCLEAR')
    // Not awaited yet: the scan stays pending until the dialog is answered below.
    const proved = proof.scanProduct('UNCLEAR', '101')
    const choice = lots.find(({ PRODUCTID }) => PRODUCTID === chosen)
    expect(await answer(app, ProductChooser, choice)).toEqual({ lots })
    expect([await proved, device.alerts]).toEqual([isRight, alerts])
  })
})
