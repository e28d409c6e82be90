/*
 * Runs the supervisor's report against the practice servers, or against answers that a test puts
 * in their place. It checks what stays on the screen after a refusal, which fills the message
 * line, and after a missing answer, which doesn't.
 */
import { expect, test } from 'vitest'
import { wifiText } from '@/app/failures'
import { pass } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { ErrorLogController } from './ErrorLogController'

async function supervisor(instead?: Servers) {
  const made = await workingApp({ instead })
  const screen = new ErrorLogController(made.app.forPage())
  // The constructor starts two loads that nobody can await, so they get time to finish here.
  await pass(10)
  return { ...made, screen }
}

test('open orders come first, and a search that finds none leaves the names of the lines', async () => {
  const { screen, requests } = await supervisor()
  expect(requests.find(({ url }) => url.endsWith('GetLineByZoneStoreID'))!.body).toEqual({})
  await screen.open('ĐƠN HÀNG')
  const found = () => screen.foundOrders.map((line) => line.lstVoucherconcern!.map((one) => one.VOUCHERCONCERN.at(-1)))
  // The last characters of the order codes, by line. Open orders have the lower ISFINAL and so
  // come first.
  expect(found()).toEqual([['2', '3', '1'], ['4']])
  screen.vcSearchText = 'sc2623000804'
  expect(found()).toEqual([[], ['4']])
})

test('a refusal stands in the message line; a page that didn’t come leaves rows and pager as they were', async () => {
  let answer: object | undefined
  const { screen, device } = await supervisor(() => answer)
  await screen.resetZone(99)
  expect([screen.refusal.message, screen.lstLine.length]).toEqual(['Không có zone 99', 1])
  await screen.UpdateFinal('SC2623000801')
  expect(screen.refusal.message).toBe('Đơn hàng SC2623000801 không còn ở trên line')
  await screen.open('CHIA HÀNG TƯƠI')
  // No usable answer: the user gets the network alert, and the message line stays empty.
  answer = {}
  await screen.fresh.GetFreshDivisionData(2)
  expect([device.alerts, screen.fresh.Result!.length, screen.fresh.currentPage, screen.fresh.pageCount]).toEqual([
    [wifiText],
    20,
    1,
    4,
  ])

  // Under the date of another day they stay only where the message line says why.
  screen.fresh.inputDate = new Date(0)
  answer = { d: JSON.stringify({ IsError: true, Message: 'Chưa có dữ liệu' }) }
  await screen.fresh.GetFreshDivisionData(1)
  expect([screen.refusal.message, screen.fresh.Result!.length]).toEqual(['Chưa có dữ liệu', 20])
  answer = {}
  // Asking clears the earlier refusal. With no message and a date that isn't that of the rows,
  // they have to go.
  await screen.fresh.GetFreshDivisionData(1)
  expect(screen.fresh.Result).toBeNull()
})

test('after a reset without an answer the zones are shown as they are now', async () => {
  const { screen } = await supervisor((url) => (url.endsWith('/ResetZone') ? lostAnswer : undefined))
  const orders = () => screen.lstLine.flatMap(({ lstZoneModel }) => lstZoneModel!.map((zone) => zone.VALUESZONE))
  await screen.open('ZONE')
  const before = orders()
  await screen.resetZone(11)
  // The reset was carried out although its answer got lost, so the reloaded list shows the first
  // zone empty and the others unchanged.
  expect(orders()).toEqual(before.with(0, ''))
})
