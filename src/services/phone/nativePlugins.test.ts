import { expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import {
  bage,
  HyperSnapSDK,
  InternetChecker,
  ZORVICallKesmi,
  ZORVIGetDeviceId,
  ZORVISilentCamera,
  ZORVISmartlock,
  ZORVISwitchUrl,
} from './nativePlugins'

/** The app on a phone whose shell repeats what it was asked. */
function phone() {
  const { app, device } = testApp({ settings: { internetCheckHost: 'www.example.vn' } })
  device.native.exec = async (...call) => call
  return app
}

test('each operation sends its own action and arguments', async () => {
  const app = phone()
  const server = { serverAddress: 'box', serverTCPport: 80, timeoutMS: 9, secret: 'stays here' }
  const picture = { quality: 80, destinationType: 0, targetWidth: 320, targetHeight: 480, cameraDirection: 1 }
  const calls: [Promise<unknown>, unknown][] = [
    [app.use(ZORVISwitchUrl).CheckRedirectUrl(), ['SwitchPage', 'CheckRedirectUrl', []]],
    [
      app.use(InternetChecker).CheckInternet(),
      ['InternetChecker', 'CheckInternet', [{ serverAddress: 'www.example.vn', serverTCPport: 443, timeoutMS: 500 }]],
    ],
    [
      app.use(InternetChecker).CheckInternet(server),
      ['InternetChecker', 'CheckInternet', [{ serverAddress: 'box', serverTCPport: 80, timeoutMS: 9 }]],
    ],
    [app.use(bage).setBadge(5), ['ZORVINotification', 'setBadge', [5]]],
    [app.use(ZORVIGetDeviceId).call('0900000000'), ['ZORVIGetDeviceId', 'GetDeviceId', [{}]]],
    [app.use(ZORVICallKesmi).call('0900000000'), ['ZORVICallKesmi', 'call', [{ phone: '0900000000' }]]],
    [app.use(ZORVISilentCamera).takePicture(), ['SilentShot', 'takePicture', [picture]]],
    [
      app.use(ZORVISilentCamera).takePicture(50, 1, 0, 600, 0),
      ['SilentShot', 'takePicture', [{ ...picture, quality: 50, destinationType: 1, targetHeight: 600 }]],
    ],
    [app.use(ZORVISmartlock).fingerprintlock(['a']), ['ZORVISmartlock', 'fingerprint', [['a']]]],
    [app.use(HyperSnapSDK).HyperSnapSDK('face'), ['HyperSnapSDK', 'HyperSnapSDK', [{ type: 'face' }]]],
  ]
  for (const [sent, expected] of calls) expect(await sent).toEqual(expected)
})

test("a service's own failure reaches the caller", async () => {
  await expect(testApp().app.use(ZORVISwitchUrl).CheckRedirectUrl()).rejects.toBe('no service SwitchPage')
})
