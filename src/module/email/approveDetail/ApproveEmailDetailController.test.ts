import { expect, test } from 'vitest'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { ApproveEmailDetailController } from './ApproveEmailDetailController'

test('a decision that fails can be made again; a refusal is sent once, as 0', async () => {
  const { app, device, boxes, replies, asked, visited } = await mailApp()
  const mail = boxes.add({ from: '2001', title: '', contents: '', status: 'waiting' })
  const screen = new ApproveEmailDetailController(app.forPage(), mail.id)
  replies.ReportApproved = serverDown
  await screen.decide(true)
  expect([device.alerts, visited]).toEqual([['Duyệt không thành công.'], []])
  delete replies.ReportApproved
  await Promise.all([screen.decide(false), screen.decide(true)])
  expect([asked('ReportApproved').map(({ intStatus }) => intStatus), visited]).toEqual([[1, 0], ['/email/approve']])
})
