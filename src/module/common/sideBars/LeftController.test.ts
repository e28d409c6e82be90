import { expect, test } from 'vitest'
import { EvidenceStore } from '@/module/delivery/shared/evidence/EvidenceStore'
import { newRecord } from '@/module/delivery/shared/evidence/records'
import { DeliveryTokenFile } from '@/services/session/DeliveryTokenFile'
import { Session } from '@/services/session/Session'
import { testApp } from '@tests/support/testApp'
import { LeftController } from './LeftController'

test.each([
  { when: 'end with signing out', path: '#/login', IsOnline: true, pageAgrees: true, stay: false },
  { when: 'outlast a sign-out that is refused', path: '#/login', IsOnline: false, pageAgrees: true, stay: true },
  { when: 'outlast one that the page holds back', path: '#/login', IsOnline: true, pageAgrees: false, stay: true },
  { when: 'outlast another visit to the online half', path: '#/about', IsOnline: true, pageAgrees: true, stay: true },
] as const)('acting as another person and the tokens on the phone $when', async ({ path, stay, ...given }) => {
  const { app, device } = testApp()
  app.root.IsOnline = given.IsOnline
  const session = app.use(Session)
  await session.become({ currentUser: { UserName: '1002', username: '1002', FullName: '' } })
  session.actsAs = { username: '2001', fullname: 'Lê Minh Khoa' }
  await app.use(DeliveryTokenFile).write({ access_token: 'of 1002' })
  app.pages.mayLeave = () => Promise.resolve(given.pageAgrees)
  const kept = () => [
    session.actsAs !== null,
    app.$localstorage.get('current_user') !== null,
    device.content.has('root/userdata/token.txt'),
  ]
  let atLeaving: boolean[] | undefined
  device.webView.leaveFor = () => void (atLeaving = kept())
  await new LeftController(app).RetunToOnlineApp(path)
  expect(atLeaving ?? kept()).toEqual([stay, stay, stay])
})

test.each([
  { pressed: 'Đồng ý', answer: 1, visits: [expect.stringMatching(/#\/delivery-offline$/)], staysSignedIn: true },
  { pressed: 'Bỏ qua', answer: 2, visits: [expect.stringMatching(/#\/login$/)], staysSignedIn: false },
  { pressed: '"Bỏ qua" without a network', answer: 2, losesNetwork: true, visits: [], staysSignedIn: true },
  { pressed: 'the way back', answer: 0, visits: [], staysSignedIn: true },
])('who signs out while photos wait is asked to send them first; then $pressed', async (given) => {
  const { app, device } = testApp()
  app.root.IsOnline = true
  await app.use(DeliveryTokenFile).write({ access_token: 'of 1002' })
  await app.use(EvidenceStore).CreateFile(newRecord({ StatusID: 4, SaleOrderID: 0, DeliveryID: 0 }), 'warranty')
  device.dialogs.confirm = async ({ message }) => {
    device.questions.push(message)
    app.root.IsOnline = !given.losesNetwork
    return given.answer
  }
  await new LeftController(app).RetunToOnlineApp('#/login')
  expect(device.questions).toEqual([expect.stringContaining('Bạn muốn gửi trước khi đăng xuất?')])
  expect([device.visits, device.content.has('root/userdata/token.txt')]).toEqual([given.visits, given.staysSignedIn])
})

test('a menu that could not be loaded anew stays as it was, and the worker is told', async () => {
  const menu = [{ MenuID: 1, MenuName: 'Lấy hàng', URL: 'pickingproduct', IsOffline: true, CSSClass: '', Color: '' }]
  for (const answer of [new Response('', { status: 503 }), JSON.stringify({ IsError: true, MessageDetail: 'x' })]) {
    const { app, device } = testApp({ servers: () => answer })
    app.root.lstMenuModel = menu
    await new LeftController(app).LoadMenuWHS()
    expect([app.root.lstMenuModel, device.alerts]).toEqual([
      menu,
      ['Tạo mới dữ liệu thất bại. Vui lòng thử lại sau giây lát!'],
    ])
  }
})
