/*
 * Opens the app in a page whose window already has a shell with its own session file, version and
 * device record, and checks that the app takes them from there. The shell is put in by an init
 * script, so that step must come before the page is opened. No sign-in step is needed, because the
 * session lies in the shell's files from the start. A notification is then handed to the page as
 * the shell would do it.
 */
import type { PageFunctions } from '@/services/session/PageFunctions'
import { test } from '@tests/support/browser'

/** A shell with a version and files of its own, into which an online half on any host can write. */
function standInShell(kept: Record<string, string>) {
  const shell = {
    ready: Promise.resolve(),
    exec: (success: (answer: unknown) => void, _failure: unknown, _service: string, action: string) =>
      success({ CheckRedirectUrl: 'about', CheckInternet: 'OK' }[action] ?? null),
    appVersion: { read: async () => '3.4.56' },
    record: { model: 'handheld', uuid: '7', version: '14' },
    files: {
      async read(folder: string, path: string) {
        const content = kept[`${folder}/${path}`]
        if (content === undefined) throw { code: 1, message: 'not found' }
        return new Blob([content])
      },
      write: async (folder: string, path: string, content: string) => void (kept[`${folder}/${path}`] = content),
    },
  }
  window.nativeShell = shell
}

test('inside a shell the session, the version and the notifications are the shell’s', async ({ phone, expect }) => {
  const { page, address, world } = phone
  const user = world.users.get('1001')!
  // The function is sent to the page as text, so it can use nothing from outside its own body but
  // its argument.
  await page.addInitScript(standInShell, { 'data/userdata/user.txt': JSON.stringify(world.signIn(user)) })
  await page.goto(address)
  await phone.see('Phiên bản: 3.4.56')
  await phone.see(user.FullName)
  await phone.inOneMoment(async () => {
    await page.evaluate(() =>
      (window as unknown as PageFunctions).onNotification({
        event: 'message',
        foreground: true,
        payload: { title: 'Có lệnh chia mới' },
      }),
    )
    const notice = page.getByText('Có lệnh chia mới')
    await phone.see(notice)
    // Measured while the notice is up: its lower edge must lie above the bottom of the viewport,
    // or part of it would be cut off.
    const { y, height } = (await notice.boundingBox())!
    expect(y + height).toBeLessThan(page.viewportSize()!.height)
  })
})
