import { expect, test, vi } from 'vitest'
import { workingApp } from '@tests/support/workingApp'
import { POSMDetailController } from './POSMDetailController'

test('a save waits for the materials that are still on their way, and goes once', async () => {
  let answer = () => {}
  const held = new Promise<void>((resolve) => (answer = resolve))
  const { app, device, requests } = await workingApp({
    user: '2001',
    instead: (url) => (url.endsWith('/GePosmtExCommunication') ? held : undefined),
  })
  const screen = new POSMDetailController(app, '221')
  await vi.waitUntil(() => screen.state === 'ready' && screen.PosmStore.length, 10_000)
  await screen.takePhoto(screen.PosmStore[1]!)
  // A camera that is closed leaves the photo.
  device.picture = null
  await screen.takePhoto(screen.PosmStore[1]!)
  const saved = Promise.all([screen.save(), screen.save()])
  answer()
  await saved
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

test('without a token the request leaves with an empty auth string, and the wait ends', async () => {
  const { app, requests } = await workingApp({ user: '2001' })
  delete app.root.globals!.currentUser!.Token
  const screen = new POSMDetailController(app, '221')
  await vi.waitUntil(() => screen.state === 'failed', 10_000)
  expect(requests.find(({ url }) => url.endsWith('/GetImageUri'))?.body).toMatchObject({ strAuthenData: '' })
})
