/*
 * Drives the photo report of campaign 221 through loading, taking photos, saving and leaving. The
 * constructor starts the load, so each test waits for `state` before it acts. The requests and the
 * device's questions and alerts show the outcome.
 */
import { expect, test, vi } from 'vitest'
import { Outages } from '@practice/storeTasks/shared/storeTask'
import { workingApp } from '@tests/support/workingApp'
import { POSMDetailController } from './POSMDetailController'

test('materials that did not come are asked for again before anything is reported', async () => {
  const { app, world } = await workingApp({ user: '2001' })
  // One failed list out of three is enough to fail the whole load.
  world.use(Outages).next.add('GePosmtExCommunication')
  const screen = new POSMDetailController(app.forPage(), '221')
  await vi.waitUntil(() => screen.state === 'failed', 10_000)
  await screen.load()
  expect([screen.state, screen.PosmtExCommunication.length]).toEqual(['ready', 1])
})

test('a report names every material and goes once', async () => {
  const { app, device, requests } = await workingApp({ user: '2001' })
  const screen = new POSMDetailController(app.forPage(), '221')
  await vi.waitUntil(() => screen.state === 'ready', 10_000)
  await screen.takePhoto(screen.PosmStore[1]!)
  // A camera that is closed leaves the photo.
  device.picture = null
  await screen.takePhoto(screen.PosmStore[1]!)
  // Two saves at once must give one request and one alert.
  await Promise.all([screen.save(), screen.save()])
  expect(requests.filter(({ url }) => url.endsWith('/UpdateCampaignReport'))).toMatchObject([
    {
      body: {
        intCampaignId: '221',
        strPosmEx: '[{"PosmID":3,"ImageName":""}]',
        strPosmAtStore: `[{"PosmID":1,"ImageName":""},{"PosmID":2,"ImageName":"${btoa('picture')}"}]`,
      },
    },
  ])
  expect(device.alerts).toEqual(['Lưu thành công.'])
})

test('the page asks before it drops photos that were not saved', async () => {
  const { app, device } = await workingApp({ user: '2001' })
  const screen = new POSMDetailController(app.forPage(), '221')
  await vi.waitUntil(() => screen.state === 'ready', 10_000)
  await screen.takePhoto(screen.PosmStore[0]!)
  // With this answer to the question the page stays open.
  device.answers = [2]
  expect(await screen.mayLeave()).toBe(false)
  // Not awaited, so the next check falls into the running save: leaving is refused without a
  // second question.
  const saving = screen.save()
  expect([await screen.mayLeave(), device.questions.length]).toEqual([false, 1])
  await saving
  // Once saved, there is nothing to lose and the page closes unasked.
  expect([await screen.mayLeave(), device.questions.length]).toEqual([true, 1])
})

test('without a token the request leaves with an empty auth string, and the wait ends', async () => {
  const { app, requests } = await workingApp({ user: '2001' })
  // The request for the image address is the first of the load, so it shows what is sent without a
  // token.
  delete app.root.globals!.currentUser!.Token
  const screen = new POSMDetailController(app.forPage(), '221')
  await vi.waitUntil(() => screen.state === 'failed', 10_000)
  expect(requests.find(({ url }) => url.endsWith('/GetImageUri'))?.body).toMatchObject({ strAuthenData: '' })
})
