/*
 * Checks the two sides of the mail service that its callers do not see: what a failed call writes
 * to the error log, and what a posted download leaves on the device.
 */
import { expect, test } from 'vitest'
import { Cache_Errorlog } from '@/app/storageKeys'
import { failed } from '@/services/servers/failed'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { EmailService } from './EmailService'

test('a failure is logged without the auth pair', async () => {
  const { app, replies } = await mailApp()
  replies.CountTotalUserReceive = serverDown
  // The caller gets the `failed` value instead of an exception; the logged parameters are just the
  // fields it passed.
  expect(await app.use(EmailService).countTotalReceive({ lgnReportId: 7 })).toBe(failed)
  expect(app.$localstorage.getObject(Cache_Errorlog)).toMatchObject([
    {
      errorCaptionField: 'Lấy tổng số người nhận email - EmailService.countTotalReceive',
      errorContentField: 'down',
      paraContentField: '{"lgnReportId":7}',
    },
  ])
})

test('a download through the service keeps the file, or shows the page that came in its place', async () => {
  const { app, device, replies } = await mailApp()
  replies.DownloadAttachFile = ({ strAttachGuid }) => (strAttachGuid === '1' ? new Response('bytes') : serverDown())
  // Both use the name `a.txt`, so the read below also shows that the failed second download left
  // the first one's bytes alone.
  for (const strAttachGuid of ['1', '2'])
    await app.use(EmailService).DownloadAttachFile({ strAttachGuid, strAttachDisplay: 'a.txt' })
  expect(await (await device.files.read('root', 'zorvi/email/download/a.txt')).text()).toBe('bytes')
  expect(device.alerts).toEqual([expect.stringMatching(/^You just got/), expect.stringMatching(/HTML: \r\ndown$/)])
})
