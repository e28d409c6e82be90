import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { LeftController } from './LeftController'

test.each([
  { when: 'ends with signing out', path: '#/login', IsOnline: true, pageAgrees: true, stays: false },
  { when: 'outlasts a sign-out that is refused', path: '#/login', IsOnline: false, pageAgrees: true, stays: true },
  { when: 'outlasts one that the page holds back', path: '#/login', IsOnline: true, pageAgrees: false, stays: true },
  { when: 'outlasts another visit to the online half', path: '#/about', IsOnline: true, pageAgrees: true, stays: true },
] as const)('acting as another person $when', async ({ path, IsOnline, pageAgrees, stays }) => {
  const { app } = testApp()
  app.root.IsOnline = IsOnline
  app.$localstorage.setObject('cache_imposible', { username: '2001', fullname: 'Lê Minh Khoa', madeBy: '1002' })
  app.pages.mayLeave = () => Promise.resolve(pageAgrees)
  await new LeftController(app).RetunToOnlineApp(path)
  expect(app.$localstorage.get('cache_imposible') !== null).toBe(stays)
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
