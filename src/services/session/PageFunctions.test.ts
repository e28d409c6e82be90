/*
 * Checks how calls from the push service and the shell turn into pages, toasts, beeps, a count and
 * a kept token. ownAddress is tested by itself, the rest through PageFunctions on a test app whose
 * device records what was done.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { ownAddress, PageFunctions } from './PageFunctions'

const page = 'https://app.test/offline/index.html?v=1#/whs'

test.each([
  ['#/delivery/15/3', 'https://app.test/offline/index.html?v=1#/delivery/15/3'],
  ['index.html#/whs', 'https://app.test/offline/index.html#/whs'],
  ['https://online.test/#/email', 'https://online.test/#/email'],
  ['http://online.test/#/email', null],
  ['https://online.test.evil.test/', null],
  ['https://online.test@evil.test/', null],
  ['//evil.test/', null],
  ['\\\\evil.test', null],
  ['../other/index.html', null],
  ['javascript:alert(1)', null],
  [' java\nscript:alert(1)', null],
  ['data:text/html,<script>alert(1)</script>', null],
  ['blob:https://app.test/offline/1', null],
  ['', null],
  [undefined, null],
])('a notification that asks for %j opens %j', (url, address) => {
  expect(ownAddress(url, page, ['https://online.test', 'https://mobile.test'])).toBe(address)
})

// A file address has the origin "null", so only the folder of the page can admit it:
// /android_asset/www/ here, which /sdcard/Download/ is not under.
test('in the shell, where the page is a file, its own routes open and other files do not', () => {
  const file = 'file:///android_asset/www/index.html'
  expect(ownAddress('#/delivery/15', file, [])).toBe(file + '#/delivery/15')
  expect(ownAddress('file:///sdcard/Download/a.html', file, [])).toBeNull()
})

// The redirect waits 1000 ms, so the fake clock must be in place before the call and run out
// before the visits are compared.
test.each(['whs', '/whs', '#/whs'])('the shell opens a module as %s', (data) => {
  vi.useFakeTimers()
  const { app, visited } = testApp()
  app.use(PageFunctions).customeRedirect({ data })
  vi.runAllTimers()
  vi.useRealTimers()
  expect(visited).toEqual(['/whs'])
})

describe('a notification on Android', () => {
  beforeEach(() => void vi.stubGlobal('document', { baseURI: page }))

  // The count starts at 2 because it is written only while it is above zero. Nothing is awaited: a
  // visit within the app reaches pages.open before its first await, so visited is complete on
  // return.
  const notify = (notification: Parameters<PageFunctions['onNotification']>[0], unread = 2) => {
    const { app, device, visited } = testApp()
    app.root.totalnotify = unread
    app.use(PageFunctions).onNotification(notification)
    return { root: app.root, device, visited }
  }

  test('while the app is in front shows, beeps and updates the count, but leaves the page alone', () => {
    const { root, device } = notify({
      event: 'message',
      foreground: true,
      payload: { title: 'Đơn mới', msgcnt: '5', url: '#/delivery/15' },
    })
    expect([device.toasts, device.notices, device.visits, root.totalnotify]).toEqual([['Đơn mới'], ['beep 2'], [], 5])
  })

  // Without msgcnt the parsed number is NaN and 2 stays; with 5 over a count of 0, the 0 stays.
  test.each([
    [{ title: 'Đơn mới' }, 2, 2],
    [{ title: 'Đơn mới', msgcnt: 5 }, 0, 0],
  ])('%o over a count of %i leaves %i', (payload, before, after) => {
    expect(notify({ event: 'message', foreground: true, payload }, before).root.totalnotify).toBe(after)
  })

  // These addresses equal the open page up to the "#", so the router opens them and the web view
  // never leaves.
  test.each([
    ['#/delivery/15', '/delivery/15'],
    ['#delivery/15', '/delivery/15'],
    [page, '/whs'],
    ['#', '/'],
  ])('opened from behind at %s leads to the page %s', (url, route) => {
    const { device, visited } = notify({ event: 'message', payload: { title: 'Đơn mới', url } })
    expect([visited, device.visits]).toEqual([[route], []])
  })

  test('brings the device token, and an empty one changes nothing', () => {
    expect(notify({ event: 'registered', regid: '' }).device.localStorage.content).toEqual({})
    const { root, device } = notify({ event: 'registered', regid: 'token' })
    expect([device.localStorage.content.push_token_register, root.global_device_token]).toEqual(['token', 'token'])
  })
})
