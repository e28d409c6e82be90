/*
 * Checks that an approver's decision stays possible after a failure and that an unclear outcome is
 * never shown as the wrong one. opened() builds a waiting mail and its screen; the tests then
 * replace entries of `replies` to break single requests, and delete them to get the normal answers
 * back.
 */
import { expect, test } from 'vitest'
import { networkText } from '@/app/failures'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { passUntil } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { ApproveEmailDetailController } from './ApproveEmailDetailController'

/** A mail that waits for the decision of its approver, who has it open. */
async function opened() {
  const made = await mailApp('1002')
  const approval = { approver: '1002', date: '' }
  const mail = made.boxes.add({ from: '2001', title: '', contents: '', status: 'waiting', approval })
  const screen = new ApproveEmailDetailController(made.app.forPage(), mail.id)
  // The constructor starts load() without waiting for it, so the buttons tell when it is done.
  await passUntil(() => screen.showButtons)
  return { ...made, mail, screen }
}

test('without an answer about the approver a mail can be read, and decided on after a reload', async () => {
  const { app, replies, mail } = await opened()
  replies.GetUserByFunctionID = serverDown
  const screen = new ApproveEmailDetailController(app.forPage(), mail.id)
  await passUntil(() => screen.hasFailed)
  expect([screen.objEmail?.IDReport, screen.showButtons]).toEqual([mail.id, false])
  delete replies.GetUserByFunctionID
  await screen.load()
  expect([screen.hasFailed, screen.showButtons]).toEqual([false, true])
})

test('a decision that fails can be made again; a refusal is sent once, as 0', async () => {
  const { screen, device, replies, asked, visited } = await opened()
  replies.ReportApproved = serverDown
  await screen.decide(true)
  expect([device.alerts, visited]).toEqual([[networkText], []])
  delete replies.ReportApproved
  // Both taps start before an answer is there. Only the first one's 0 goes out; the 1 in the list
  // below is the attempt that failed before.
  await Promise.all([screen.decide(false), screen.decide(true)])
  expect([asked('ReportApproved').map(({ intStatus }) => intStatus), visited]).toEqual([[1, 0], ['back']])
})

test('a mail that was approved without an answer is not taken for refused', async () => {
  const { screen, device, replies, mail, visited } = await opened()
  // The approval is carried out but its answer is lost, and the list that could settle the matter
  // fails too.
  Object.assign(replies, { ReportApproved: () => lostAnswer, GetReportApprovedList: serverDown })
  await screen.decide(true)
  delete replies.ReportApproved
  delete replies.GetReportApprovedList
  // The list works again and no longer holds the mail, so the buttons go. The refusal itself
  // didn't succeed, hence the second alert and no way back.
  await screen.decide(false)
  expect(device.alerts).toEqual([networkText, 'Duyệt không thành công.'])
  expect([mail.status, screen.showButtons, visited]).toEqual(['sent', false, []])
})

test('a mail that may wait behind a full list is not taken for approved; an answer counts all the same', async () => {
  const { screen, replies, device, visited } = await opened()
  // None of these is the mail. The test relies on 100 rows reaching mostWaiting, where a missing
  // mail proves nothing.
  const others = Array.from({ length: 100 }, (_, index) => ({ IDReport: 9000 + index }))
  Object.assign(replies, {
    ReportApproved: serverDown,
    GetReportApprovedList: () => ({ d: JSON.stringify(others) }),
  })
  await screen.decide(true)
  expect([device.alerts, screen.showButtons, visited]).toEqual([[networkText], true, []])
  delete replies.ReportApproved
  // The list still lacks the mail, but the request's own answer is enough to go back.
  await screen.decide(true)
  expect([screen.showButtons, visited]).toEqual([false, ['back']])
})
