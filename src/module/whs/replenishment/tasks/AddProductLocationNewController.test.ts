import { expect, onTestFinished, test, vi } from 'vitest'
import { wifiText } from '@/app/failures'
import { localDateTime } from '@/lib/dates'
import { TaskBoard } from '@practice/replenishment/TaskBoard'
import { pass } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { AddProductLocationNewController } from './AddProductLocationNewController'
import type { Task } from './HeldTasks'

/** Has started an area, with as many tasks as the server gave. */
async function inArea(area: number, user = '1001') {
  const server = { isDown: false }
  const made = await workingApp({
    user,
    instead: () => (server.isDown ? new Response('', { status: 502 }) : undefined),
  })
  const open = () => new AddProductLocationNewController(made.app.forPage())
  const screen = open()
  await screen.initialise()
  screen.areas.toggleSelection(area)
  await fetched(screen.GetProductSelectedLocation())
  const stored = () => made.app.$localstorage.getTwice<Task[]>('lstProductSeleted') ?? []
  return { ...made, screen, open, server, stored, board: made.world.use(TaskBoard) }
}

async function fetched(step: Promise<void>): Promise<void> {
  await pass(500)
  await step
}

test('two tasks are held; the next is fetched while the current one is worked', async () => {
  const { screen, stored, requests } = await inArea(130)
  await screen.Accept(1)
  await fetched(screen.NextProduct())
  const asked = requests.filter(({ url }) => url.endsWith('/GetAddProductByUser')).map(({ body }) => body)
  expect(asked).toMatchObject([{ listParentLocationID: -1 }, { intTakeNumber: 2 }, { intTakeNumber: 1 }])
  expect(stored().map((task) => task.TOLOCATIONSYMBOL)).toEqual(['F01-01-02', 'F01-01-03'])
  expect(screen.current!.task.TOLOCATIONSYMBOL).toBe('F01-01-02')
})

test('a task stays held, and nothing is queued, until the server has accepted its status', async () => {
  const { screen, app, server, board, stored, queued, device } = await inArea(135, '1301')
  await screen.Accept(1)
  screen.current!.taken.units![0]!.COUNTQUANTITY = 0
  screen.current!.taken.entry.Quantity = -1
  await screen.Accept(1)
  screen.current!.taken.entry.Quantity = 5
  board.refusesNext = true
  await screen.Accept(0)
  server.isDown = true
  await screen.Accept(1)
  app.root.IsOnline = false
  await screen.Accept(1)
  expect(device.alerts).toEqual([
    'Vui lòng nhập số lượng kiểm kê!',
    'Vui lòng nhập số lượng châm hàng, xin cảm ơn!',
    'Máy chủ từ chối cập nhật việc châm hàng',
    wifiText,
    'Mất kết nối. Vui lòng kiểm tra lại đường truyền!',
  ])
  expect([screen.step, stored().length, await queued(), app.working.count]).toEqual([2, 2, [], 0])
})

test('the move of an accepted status is stored although the page was left meanwhile', async () => {
  const { screen, stored, queued } = await inArea(130)
  void screen.Accept(1)
  screen.leave()
  await pass()
  expect([stored().length, (await queued()).length]).toEqual([1, 1])
})

test('when no task is left to show, a failed fetch asks whether to go on, and an empty one loads the overview', async () => {
  const { screen, server } = await inArea(131)
  await screen.Accept(0)
  server.isDown = true
  await fetched(screen.NextProduct())
  expect([screen.step, screen.current]).toEqual([3, undefined])
  server.isDown = false
  await fetched(screen.NextProduct())
  expect([screen.step, screen.loader.lstProduct.length]).toEqual([1, 4])
})

test.each([
  [0, 2],
  [1, 1],
])('%s ms past their 30 minutes, held tasks open the screen at step %s', async (late, step) => {
  const { open, stored } = await inArea(131)
  const now = vi
    .spyOn(Date, 'now')
    .mockReturnValue(localDateTime(stored()[0]!.EXCEXPIRYDATE)!.getTime() + 1_800_000 + late)
  onTestFinished(() => now.mockRestore())
  expect(open().step).toBe(step)
})
