import { expect, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import { Cache_Errorlog } from '@/app/storageKeys'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { isShown } from '@tests/support/dialogs'
import RecipientDialog from '../shared/reading/RecipientDialog.vue'
import { EmailDetailController } from './EmailDetailController'

async function withNotice() {
  const made = await mailApp()
  const screen = new EmailDetailController(made.app.forPage(), made.boxes.mails.at(-1)!.id)
  // The constructor starts the load without handing out its promise, so the arrival of the mail is
  // the sign to go on.
  await vi.waitUntil(() => screen.objEmail, 20_000)
  return { ...made, screen }
}

test('what the server does not take is told, and the mail stays', async () => {
  const { screen, app, device, replies, visited, boxes } = await withNotice()
  replies.ReportUpdateResponce = () => ({ d: 0 })
  replies.MoveToInbox = () => ({ d: '' })
  replies.DeleteReport = () => ({ d: 'false' })
  replies.GetUserReceiveReport = serverDown
  // With the file store empty the download fails with "Not found", which the log entry below must
  // carry.
  boxes.files.clear()
  await screen.markHandled()
  await screen.move2Inbox()
  await screen.deleteEmail()
  await screen.showRecipients()
  await screen.DownloadFile(screen.attachments[0]!)
  // One alert for each of the five calls above, in their order.
  expect(device.alerts).toEqual([
    'xử lý không thành công.',
    'di chuyển không thành công.',
    'Xóa không thành công',
    networkText,
    'lỗi dowload file, vui lòng thử lại.',
  ])
  expect([screen.objEmail?.IsResponse, visited, device.visits]).toEqual([false, [], []])
  expect([app.working.count, app.loadingBar.isOn, isShown(app, RecipientDialog)]).toEqual([0, false, false])
  expect(app.$localstorage.getObject<unknown[]>(Cache_Errorlog)?.at(-1)).toMatchObject({
    errorCaptionField: '1001 | lỗi dowload attach file - EmailDetailController.DownloadFile',
    errorContentField: expect.stringMatching(/^ error code: 1 target: zorvi\/.* source: http.* Not found$/),
  })
})

test('the page of a deleted mail is left, though the server has no answer about a mail that is gone', async () => {
  const { screen, device, replies, visited } = await withNotice()
  // The accepted deletion has to be enough: `#isGone` would read the mail again and meet this
  // empty answer.
  replies.GetReportById = () => ({})
  await screen.deleteEmail()
  expect([visited, device.alerts]).toEqual([['/email'], []])
})

test('the loading bar follows a download, and a file that breaks off is neither kept nor opened', async () => {
  const { screen, app, device } = await withNotice()
  let wire!: ReadableStreamDefaultController<Uint8Array>
  const body = new ReadableStream<Uint8Array>({ start: (controller) => void (wire = controller) })
  device.fetch = async () => new Response(body, { headers: { 'Content-Length': '3' } })
  const download = screen.DownloadFile(screen.attachments[0]!)
  wire.enqueue(new Uint8Array(2))
  // Two of three bytes are 0.666…, which `openAttachment` cuts to 0.66.
  await vi.waitUntil(() => app.loadingBar.fraction === 0.66, 20_000)
  wire.error(new Error('Wi-Fi gone'))
  await download
  expect([await device.files.list('root', 'zorvi/email/download'), device.visits, device.alerts.length]).toEqual([
    [],
    [],
    1,
  ])
})
