import { expect, test, vi } from 'vitest'
import type { App } from '@/app/App'
import { networkText } from '@/app/failures'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { EmailHomeController } from './EmailHomeController'

async function opened(app: App) {
  const screen = new EmailHomeController(app.forPage())
  // The screen loads itself from its constructor. Either the mails have been counted or the menu
  // has failed before a test goes on.
  await vi.waitUntil(() => screen.list.TotalCount > 0 || screen.hasMenuFailed, 20_000)
  const choose = (title: string) => screen.chooseFolder(screen.filterObj.find(({ Title }) => Title === title)!)
  const tickFirst = (count: number) => (screen.deleteIds = screen.list.rows.slice(0, count).map((row) => row.IDReport))
  return { screen, list: screen.list, choose, tickFirst }
}

test('it comes back with the same folder at the same length, also with the first of the menu', async () => {
  const { app, asked } = await mailApp()
  const first = await opened(app)
  await first.screen.loadMoreEmail()
  // Two pages of ten leave 3 of 23. The set would be smaller than 20 if the second page repeated a
  // row of the first.
  expect([new Set(first.list.rows.map((row) => row.IDReport)).size, first.list.remaining]).toEqual([20, 3])
  first.screen.leave()

  const second = await opened(app)
  // The remembered two pages come back as one request for 20 rows from the start, not as two
  // requests.
  expect(asked('SearchReport').at(-1)).toMatchObject({ LastIDReport: -1, intTopRows: 20 })
  await second.screen.loadMoreEmail()
  expect([second.list.rows.length, second.list.remaining]).toEqual([23, 0])
  // Its position is 0, so a remembered index must not be taken for missing because it is falsy.
  await second.choose('Chưa đọc')
  second.screen.leave()
  expect((await opened(app)).screen.folder?.Title).toBe('Chưa đọc')
})

test('mails go to the trash and from there for good; sent ones stay', async () => {
  const { app, device, asked, replies } = await mailApp()
  const { screen, list, choose, tickFirst } = await opened(app)
  tickFirst(3)
  await screen.deleteEmails()
  // 23 less 3 gives 20, both in the menu's number and in the count of the reloaded list.
  expect([device.questions, screen.folder?.NumberReport, list.TotalCount]).toEqual([
    ['Bạn có chắc muốn xóa 3 email?'],
    20,
    20,
  ])

  replies.DeleteReport = () => ({ d: 'false' })
  tickFirst(1)
  await screen.deleteEmails()
  delete replies.DeleteReport
  // `splice(0)` also empties the alerts, so the last expectation sees those that follow.
  expect([device.alerts.splice(0), screen.folder?.NumberReport]).toEqual([['Xóa không thành công.'], 20])

  await choose('Đã gửi')
  tickFirst(1)
  // Refused before anything is sent, so it adds no `DeleteReport` call: the three below are two
  // from the inbox and one from the trash.
  await screen.deleteEmails()
  await choose('Thùng rác')
  tickFirst(1)
  await screen.deleteEmails()
  expect([asked('DeleteReport').map(({ isDeleteDraft }) => isDeleteDraft), list.rows.length]).toEqual([
    [false, false, true],
    2,
  ])

  // The accepted answer is `True` with a capital, so this one counts as a failure.
  replies.EmptyReportTrash = () => ({ d: 'true' })
  await screen.emptyTrash()
  delete replies.EmptyReportTrash
  await screen.emptyTrash()
  expect(device.alerts).toEqual(['bạn không thể xóa mail đã gửi', 'Xóa không thành công.', 'Xóa thành công.'])
  expect(list.rows).toEqual([])
})

test('a mail that a new one pushes off the page is not taken for deleted, whether the others are counted or not', async () => {
  const { app, boxes, replies, device } = await mailApp()
  const { screen, list, choose, tickFirst } = await opened(app)
  // The last row of the page is the one that a single new mail pushes off it.
  const { IDReport } = list.rows.at(-1)!
  screen.deleteIds = [IDReport]
  // Adds a mail and then fails: the ticked mail still exists but is no longer among the rows that
  // are read afterwards.
  replies.DeleteReport = () => {
    boxes.add({ from: '2001', title: '', contents: '' }, ['1001'])
    return serverDown()
  }
  // The first value leaves the usual count in place, so more mails are known to remain; the second
  // makes the count fail, so nobody knows.
  for (const count of [() => undefined, serverDown]) {
    replies.CountReport = count
    await screen.deleteEmails()
    expect([device.alerts.splice(0), screen.deleteIds]).toEqual([[networkText], [IDReport]])
  }
  delete replies.DeleteReport
  await screen.deleteEmails()
  expect([device.alerts, screen.deleteIds]).toEqual([[], []])

  // The server still counts the only one of a folder.
  boxes.add({ from: '1001', title: '', contents: '', status: 'draft' })
  await choose('Thư nháp')
  // The count stays at 1 after the deletion, and the emptied list must still be enough to accept
  // it.
  replies.CountMailDraft = () => ({ d: '1' })
  tickFirst(1)
  await screen.deleteEmails()
  expect([list.rows, screen.deleteIds]).toEqual([[], []])
})

test('neither the rows of the folder before nor a late answer show under the chosen folder', async () => {
  const { app, replies } = await mailApp()
  const { list, choose } = await opened(app)
  let answer: (() => void) | undefined
  // Holds back the answer for the sent folder until the test releases it; other folders get their
  // usual answer.
  replies.SearchReport = ({ Issend }) => (Issend === 1 ? new Promise<void>((resolve) => (answer = resolve)) : undefined)
  const late = choose('Đã gửi')
  // Checked without awaiting: the old rows must go at the choice itself, not when the new ones
  // arrive.
  expect(list.rows).toEqual([])
  await choose('Thư rác')
  ;(await vi.waitUntil(() => answer, 20_000))()
  await late
  expect([list.rows.map(({ Title }) => Title), list.TotalCount]).toEqual([['Bán xe máy cũ'], 1])
})

test('without a token no wait stays on, and the retry brings the menu', async () => {
  const { app, replies } = await mailApp()
  const user = app.root.globals!.currentUser!
  const { Token } = user
  user.Token = ''
  const { screen, list } = await opened(app)
  expect([screen.hasMenuFailed, app.loadingBar.isOn]).toEqual([true, false])
  user.Token = Token
  // Now the menu comes and the mails do not, so the failure has to move from the menu to the list.
  replies.SearchReport = serverDown
  await screen.getMenu()
  expect([screen.hasMenuFailed, list.hasFailed, list.remaining, list.loading]).toEqual([false, true, 0, null])
})

test('mails that come at the second try are counted too, and a count that fails can be asked for again', async () => {
  const { app, replies, device } = await mailApp()
  replies.SearchReport = replies.CountReport = serverDown
  const screen = new EmailHomeController(app.forPage())
  const { list } = screen
  // `opened` would not return here, as it waits for a count above 0 or a failed menu, and neither
  // comes.
  await vi.waitUntil(() => list.hasFailed, 20_000)
  delete replies.SearchReport
  await screen.loadMoreEmail()
  // Without a count `remaining` is 0, which `isUncounted` keeps apart from a list that is
  // complete.
  expect([list.rows.length, list.remaining, list.isUncounted, device.alerts]).toEqual([10, 0, true, []])
  delete replies.CountReport
  await list.countAgain()
  expect([list.remaining, list.isUncounted]).toEqual([13, false])
})
