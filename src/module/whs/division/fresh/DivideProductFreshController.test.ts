import { expect, test, vi } from 'vitest'
import { wifiText } from '@/app/failures'
import { FreshDivisions } from '@practice/division/FreshDivisions'
import { pass } from '@tests/support/pass'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { DivideProductFreshController } from './DivideProductFreshController'

async function divider(instead?: Servers) {
  const made = await workingApp({ instead })
  const screen = new DivideProductFreshController(made.app)
  await screen.getdivisionproduct('262301+1')
  const arrived = () => made.world.use(FreshDivisions).received.map(({ realquantity }) => realquantity)
  return { ...made, screen, arrived }
}

test('a fraction is lowered to 0 and raised to the plan, never beyond', async () => {
  const { screen } = await divider()
  screen.btnAccept()
  const after = (press: () => void) => Array.from({ length: 4 }, () => (press(), screen.Division!.realquantity))
  expect(after(() => screen.btnDownQuantity())).toEqual([1.5, 0.5, 0, 0])
  expect(after(() => screen.btnUpQuantity())).toEqual([1, 2, 2.5, 2.5])
})

test('a line that can’t be stored stays on the screen and is sent once when it can', async () => {
  const { app, screen, arrived } = await divider()
  const { setObject } = app.$localstorage
  const failing = vi.spyOn(app.$localstorage, 'setObject').mockImplementation((key, value) => {
    if (key === 'lstDivision') throw new Error('full')
    setObject.call(app.$localstorage, key, value)
  })
  screen.btnAccept()
  expect([screen.Message, screen.lstDivision.length]).toEqual(['Vui lòng xác nhận chia hàng lại.', 3])
  failing.mockRestore()
  screen.btnAccept()
  await pass(2_000)
  expect([screen.Message, arrived()]).toEqual(['', [4]])

  for (let slot = 0; slot < 100; slot++) app.$localstorage.setObject(`lstSync_${slot}`, screen.Division)
  screen.btnAccept()
  expect([screen.Message, screen.lstDivision.length]).toEqual(['Vui lòng xác nhận chia hàng lại.', 2])
})

test('one loop outlives the page, repeats a refused line, and stops without an answer until the next visit', async () => {
  const replies: object[] = [{ d: '{"IsError":true}' }, { d: 'null' }, {}]
  const { app, screen, device, arrived } = await divider((url) =>
    url.endsWith('Update') ? replies.shift() : undefined,
  )
  screen.btnAccept()
  screen.btnAccept()
  screen.leave()
  await pass(5_000)
  expect([device.alerts, arrived()]).toEqual([[wifiText], []])
  new DivideProductFreshController(app).leave()
  const again = new DivideProductFreshController(app)
  await pass(2_000)
  expect([arrived(), again.Division!.quantity]).toEqual([[4, 2.5], 3])
})

test('a line waits without a word while nobody is signed in', async () => {
  const { app, screen, device, arrived } = await divider()
  const { globals } = app.root
  screen.btnAccept()
  screen.leave()
  app.root.globals = {}
  await pass(2_000)
  expect([device.alerts, arrived()]).toEqual([[], []])
  app.root.globals = globals
  await pass(2_000)
  expect(arrived()).toEqual([4])
})

test('only the first "+" of a code is replaced, and an empty history answer shows the lines of this visit', async () => {
  const { screen } = await divider((url) => (url.endsWith('LastByUser') ? { d: 'null' } : undefined))
  screen.btnAccept()
  screen.btnAccept()
  await screen.ProductDivisionLastByUser()
  expect(screen.lstHistory.map(({ quantity }) => quantity)).toEqual([2.5, 4])
  await screen.getdivisionproduct('12+3+4')
  expect(screen.Message).toBe('Không có thông tin chia hàng của mã 12-3+4-1488')
})
