import { expect, test } from 'vitest'
import { networkText } from '@/app/failures'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { passUntil } from '@tests/support/pass'
import { ApproveEmailDetailController } from './ApproveEmailDetailController'

test('a decision that fails can be made again; a refusal is sent once, as 0', async () => {
  const { app, device, boxes, replies, asked, visited } = await mailApp('1002')
  const approval = { approver: '1002', date: '' }
  const mail = boxes.add({ from: '2001', title: '', contents: '', status: 'waiting', approval })
  const screen = new ApproveEmailDetailController(app.forPage(), mail.id)
  await passUntil(() => screen.showButtons)
  replies.ReportApproved = serverDown
  await screen.decide(true)
  expect([device.alerts, visited]).toEqual([[networkText], []])
  delete replies.ReportApproved
  await Promise.all([screen.decide(false), screen.decide(true)])
  expect([asked('ReportApproved').map(({ intStatus }) => intStatus), visited]).toEqual([[1, 0], ['/email/approve']])
})
