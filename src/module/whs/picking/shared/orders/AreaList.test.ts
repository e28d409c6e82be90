/*
 * Loads area lists and checks what can then be ticked, requested and held for a picker. Both tests
 * share one app, and the first compares its full list of alerts, so an earlier alert from
 * elsewhere would break it.
 */
import { expect, test } from 'vitest'
import type { AreaRow } from '@/module/whs/data/picking/records'
import { testApp } from '@tests/support/testApp'
import { AreaList } from './AreaList'

const area = (LOCATIONID: number, STOREID: number, given: Partial<AreaRow> = {}): AreaRow => ({
  LOCATIONID,
  LOCATIONSYMBOL: 'K' + LOCATIONID,
  STOREID,
  ISDONE: false,
  PICKSKU: 1,
  MUSTHAVESKU: 0,
  ...given,
})
const { app, device } = testApp()

test('areas are taken in the server’s order, up to the first of another store', () => {
  const areas = new AreaList(app)
  areas.load([area(3, 1488), area(1, 14), area(2, 1488)])
  expect(areas.chosen('1488')).toBeNull()
  areas.AllAreas.IsCheck = true
  areas.CheckAllAreas()
  expect(areas.ticked('1488,1522')).toBeNull()
  // K2 is ticked too but not named: the text stops at K1, the first area outside the stores.
  expect(device.alerts).toEqual([
    'Vui lòng chọn vị trí đi lấy hàng.',
    'Khu vực K3,K1 không nằm trong kho làm việc 1488,1522. Vui lòng chọn lại đúng kho làm việc hoặc quét lại mã lấy hàng.',
  ])
  expect(areas.chosen('14,1488')!.map(({ LOCATIONID }) => LOCATIONID)).toEqual([3, 1, 2])
})

test('a picker’s own areas come ticked, those of others are off, and a refused one is nobody’s', async () => {
  const areas = new AreaList(app)
  // The padded name and the numeric one are both trimmed to text before they are compared with the
  // user.
  const rows = [
    area(1, 1488, { USERLOCK: '1001 ' }),
    area(2, 1488, { USERLOCK: 1002 as never, ISDONE: true }),
    area(3, 1488, { USERLOCK: null }),
  ]
  areas.load(rows, '1001')
  expect(areas.lstParentLocation.map(({ ISCHECK, DISABLE }) => [ISCHECK, DISABLE])).toEqual([
    [true, false],
    [false, true],
    [false, false],
  ])
  areas.lstParentLocation[2]!.ISCHECK = true
  // Area 3 is ticked, but `own` goes by the lock, which a refused request must not leave behind.
  await areas.keepTicked(Promise.resolve({ IsError: true }))
  expect(areas.own.map(({ LOCATIONID }) => LOCATIONID)).toEqual([1])
  // Without a user name locks are ignored, so no area comes ticked or disabled.
  areas.load(rows)
  expect(areas.lstParentLocation.some(({ ISCHECK, DISABLE }) => ISCHECK || DISABLE)).toBe(false)
  expect(areas.isDone).toBe(false)
  // An empty list counts as done, since no area is left that isn't.
  areas.load([])
  expect(areas.isDone).toBe(true)
})
