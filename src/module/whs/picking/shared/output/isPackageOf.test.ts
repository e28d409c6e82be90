/*
 * Builds the predicate for one line and runs it on packages that differ in order and product
 * codes.
 */
import { expect, test } from 'vitest'
import type { PackageDetail } from '@/module/whs/data/picking/records'
import { isPackageOf } from './isPackageOf'

test('a package goes with the product that its own is a pack of, unless it names another order', () => {
  // Both codes end in a blank, so the matches below also prove that padding doesn't count; 'P1X12'
  // matches through its root 'P1'.
  const isOfLine = isPackageOf([{ DevisionCode: 'SC1 ', ProductID: 'P1 ' }])
  const packageOf = (DevisionCode: string | null, ProductID: string, RootProductID: string) =>
    isOfLine({ DevisionCode, ProductID, RootProductID } as PackageDetail)
  expect([packageOf('SC1', 'P1X12', 'P1'), packageOf(null, 'P1', 'P1'), packageOf(' ', 'P1', 'P1')]).not.toContain(
    false,
  )
  expect([packageOf('SC2', 'P1', 'P1'), packageOf(null, 'P2', 'P2')]).toEqual([false, false])
})
