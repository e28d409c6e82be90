/*
 * Plays a due upgrade on Android and iOS: whether it holds the sign-in, what it opens, and what is
 * left when the download fails. `outdated` prepares an app with stored versions, a network and a
 * signed-in user, and the tests then change one condition. The test device records visits and
 * alerts in order, so the sequence of steps can be checked.
 */
import { describe, expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { Upgrade } from './Upgrade'

/** Version 2.9.10 is installed, a newer one is due for everyone. */
function outdated(platform: string, installer: Response = new Response('installer')) {
  const given = testApp({ servers: () => installer })
  const { $localstorage, root } = given.app
  $localstorage.setObject('device_info', { platform })
  $localstorage.set('cache_appversion', '2.9.10')
  // 2.10.0 is newer than 2.9.10 by its numbers, though compared as plain text it would come first.
  $localstorage.setObject('cache_serverversion', { Version: '2.10.0', IsUpgradeAll: true })
  root.IsOnline = true
  root.globals = { currentUser: { UserName: '1001', username: '1001', FullName: 'Phạm Văn An' } }
  return { ...given, upgrade: given.app.use(Upgrade) }
}

describe('a due upgrade', () => {
  test('holds the sign-in on Android and opens the guide', () => {
    const { app, upgrade } = outdated('Android')
    // The array is filled from left to right, so the version and the popup are read after the call
    // that sets them.
    expect([upgrade.ForceUpdateVersion('1001'), upgrade.versionserver, app.popups.isOn('modaloverlayupgrap')]).toEqual([
      true,
      '2.10.0',
      true,
    ])
  })

  test('opens the install link on iOS, where the sign-in goes on', () => {
    const { device, upgrade } = outdated('iOS')
    expect(upgrade.ForceUpdateVersion('1001')).toBe(false)
    expect(device.visits).toEqual([
      'itms-services://?action=download-manifest&url=https://mobile.test/file/ios/KALTU.plist',
    ])
  })

  test('waits for a network', () => {
    const { app, upgrade } = outdated('Android')
    // `outdated` puts the app online, so the network is taken away afterwards.
    app.root.IsOnline = false
    expect([upgrade.ForceUpdateVersion('1001'), app.popups.isOn('modaloverlayupgrap')]).toEqual([false, false])
  })
})

test('the installer is kept and opened before the app closes and the session ends', async () => {
  const { app, device, upgrade } = outdated('Android')
  await upgrade.UpgradeKALTU()
  // The installer has to be opened before the exit, as nothing can be opened once the app is
  // closed.
  expect(device.visits).toEqual(['application/vnd.android.package-archive root/kaltu/apk/kaltu.apk', 'exit'])
  expect([app.$localstorage.get('cache_url_file_install'), app.root.globals]).toEqual([
    'file:///root/kaltu/apk/kaltu.apk',
    null,
  ])
})

test('an installer that does not arrive leaves the session and the button for another try', async () => {
  const { app, device, upgrade } = outdated('Android', new Response('', { status: 503 }))
  await upgrade.UpgradeKALTU()
  // The user is still signed in, `downloading` is off again so that the button works, nothing was
  // opened, and one alert tells of the failure.
  expect([app.root.globals?.currentUser?.UserName, upgrade.downloading, device.visits, device.alerts.length]).toEqual([
    '1001',
    false,
    [],
    1,
  ])
})
