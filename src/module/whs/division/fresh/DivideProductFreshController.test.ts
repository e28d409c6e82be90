/*
 * Drives the controller as a worker would: load a code, change quantities, accept lines, reopen
 * the page. The code 262301+1 brings a line of 4 and then one of 2.5, and the expected numbers
 * rest on that order. Lines pass from one controller to the next through the app's local storage,
 * while a mocked clock decides which of them still belong to the shift.
 */
import { expect, test, vi } from 'vitest'
import { limitLocalStorage } from '@tests/support/storageFault'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { DivideProductFreshController } from './DivideProductFreshController'

async function divider(instead?: Servers) {
  const { app } = await workingApp({ instead })
  const screen = new DivideProductFreshController(app.forPage())
  await screen.getdivisionproduct('262301+1')
  return screen
}

test('a fraction is lowered to 0 and raised to the plan, never beyond', async () => {
  const screen = await divider()
  screen.btnAccept()
  // Each press is followed by a reading. From 2.5, the third step down would give -0.5 and is held
  // at 0; the third step up would give 3 and is held at 2.5.
  const after = (press: () => void) => Array.from({ length: 4 }, () => (press(), screen.Division!.realquantity))
  expect(after(() => screen.btnDownQuantity())).toEqual([1.5, 0.5, 0, 0])
  expect(after(() => screen.btnUpQuantity())).toEqual([1, 2, 2.5, 2.5])
})

test('only the first "+" of a code is replaced, and an empty history answer shows the lines of this visit', async () => {
  // The reply parses to null, so the controller leaves `lstHistory` as the accepted lines built
  // it, newest first.
  const screen = await divider((url) => (url.endsWith('LastByUser') ? { d: 'null' } : undefined))
  screen.btnAccept()
  screen.btnAccept()
  await screen.ProductDivisionLastByUser()
  expect(screen.lstHistory.map(({ quantity }) => quantity)).toEqual([2.5, 4])
  await screen.getdivisionproduct('12+3+4')
  expect(screen.Message).toBe('Không có thông tin chia hàng của mã 12-3+4-1488')
})

test('lines that are left come back through a night shift, and are not offered to the next one', async () => {
  const { app, device } = await workingApp()
  const start = Date.now()
  const clock = vi.spyOn(Date, 'now')
  const openAfter = (hours: number) => {
    clock.mockReturnValue(start + hours * 3_600_000)
    return new DivideProductFreshController(app.forPage())
  }
  await openAfter(0).getdivisionproduct('262301+1')
  // Accepting stores the remaining line with its old `storedAt`, so its shift still counts from
  // hour 0, not from 11.
  openAfter(11).btnAccept()
  expect([12, 13].map((hours) => openAfter(hours).Division?.quantity)).toEqual([2.5, undefined])

  // The page has stayed open all the time.
  const open = openAfter(0)
  const wakenAfter = (hours: number) => {
    clock.mockReturnValue(start + hours * 3_600_000)
    device.fire('resume')
    return open.Division?.realquantity
  }
  open.btnDownQuantity()
  expect([12, 13].map(wakenAfter)).toEqual([1.5, undefined])

  // The former app has left them, and didn't store since when.
  const former = [{ productdevisiondetailid: 100, quantity: 4 }]
  app.$localstorage.setObject('lstDivision', former)
  // The opening at hour 20 stamps the unstamped line and saves the stamp, so 32 is 12 hours later
  // and 33 is 13.
  expect([20, 32, 33].map((hours) => openAfter(hours).Division?.realquantity)).toEqual([4, 4, undefined])
  // Without room for that, the next shift would be offered them after a restart.
  app.$localstorage.setObject('lstDivision', former)
  limitLocalStorage(device)
  // The old entry is removed before the write is tried, so a failed write leaves null, though the
  // page still shows the line.
  expect([openAfter(40).Division?.realquantity, app.savedStorage.getObject('lstDivision')]).toEqual([4, null])
  clock.mockRestore()
})
