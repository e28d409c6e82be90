/*
 * Checks which page HomeController opens for different workers when the servers take five seconds
 * to answer. A case stores a signed-in user on a practice device, sets what the shell hands over
 * and starts the app on the home path. Faked time then passes in two stretches, one ending before
 * the servers answer and one after.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { StartupService } from '@/services/session/StartupService'
import { pass } from '@tests/support/pass'
import { practiceApp } from '@tests/support/practiceApp'
import { HomeController } from './HomeController'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

test.each([
  { who: 'shop staff', user: '2001', handed: [], opens: ['/delivery'] },
  { who: 'a picker', user: '1001', handed: [], opens: ['/whs'] },
  { who: 'a driver', user: '2001', handed: '#/deliverynevra', opens: ['/deliverynevra'] },
  { who: 'whoever isn’t handed over', user: '1001', handed: null, opens: [] },
  { who: 'whoever tapped a tile meanwhile', user: '1001', handed: [], tapped: '/warranty', opens: [] },
])('however slow the servers are, $who gets to $opens', async ({ user, handed, tapped, opens }) => {
  const { app, device, world, visited } = await practiceApp({
    instead: async () => void (await new Promise((resolve) => setTimeout(resolve, 5_000))),
  })
  let isAsked = false
  // Notes the moment of asking, because the shell's answer can be had only once.
  device.services['SwitchPage.CheckRedirectUrl'] = () => ((isAsked = true), handed)
  device.content.set('data/userdata/user.txt', JSON.stringify(world.signIn(world.users.get(user)!)))
  app.use(StartupService).InitStartup()
  device.fire('ready')
  app.root.currentpath = '/'
  new HomeController(app.forPage())
  await pass(4_000)
  // Who reloads the app now is still handed over.
  expect([visited, isAsked]).toEqual([[], false])
  if (tapped) app.root.currentpath = tapped
  // Makes six seconds in all, past the servers' five.
  await pass(2_000)
  expect(visited).toEqual(opens)
})
