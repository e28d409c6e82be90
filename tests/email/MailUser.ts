/*
 * Drives the mail pages through a phone that the caller owns, by the captions and labels that a
 * user sees. A road begins with start, which signs in and goes through the menu to the mail list;
 * the other steps take it from there. The button for the folders serves both as the way to another
 * folder and as the sign that the list is open.
 */
import type { Locator } from 'playwright-core'
import type { Phone } from '@tests/support/Phone'

/** The steps that the mail roads share. */
export class MailUser {
  constructor(readonly phone: Phone) {}

  async start(user: string): Promise<void> {
    const { phone } = this
    await phone.signIn({ user })
    await phone.press('Menu phải')
    await phone.press('Mail')
    await this.atHome()
  }

  atHome(): Promise<void> {
    return this.phone.see(this.#folderButton)
  }

  /** By its whole caption, so with its count: "Đã nhận (2)". */
  async openFolder(caption: string): Promise<void> {
    await this.phone.press(this.#folderButton)
    await this.phone.press(this.phone.page.getByRole('listitem').getByText(caption, { exact: true }))
  }

  async follow(link: string | RegExp): Promise<void> {
    await this.phone.press(this.phone.page.getByRole('link', { name: link }))
  }

  async type(box: string, text: string): Promise<void> {
    const input = this.phone.page.getByPlaceholder(box, { exact: true })
    await this.phone.see(input)
    await input.fill(text)
  }

  async tick(label: string): Promise<void> {
    await this.phone.press(this.phone.page.getByLabel(label, { exact: true }))
  }

  async attach(name: string, buffer: Buffer): Promise<void> {
    // The wait begins before the press, since a chooser that opens at once would otherwise be
    // missed. The same holds for the download below.
    const album = this.phone.page.waitForEvent('filechooser')
    await this.phone.press('Thêm tệp')
    // The type says PNG whatever the bytes are, so a test can hand over something that is no
    // picture.
    await (await album).setFiles({ name, mimeType: 'image/png', buffer })
  }

  /** Name and bytes of what the system is handed. */
  async download(attachment: string): Promise<{ name: string; bytes: Buffer }> {
    const started = this.phone.page.waitForEvent('download')
    await this.phone.press(attachment)
    const file = await started
    return { name: file.suggestedFilename(), bytes: Buffer.concat(await (await file.createReadStream()).toArray()) }
  }

  get #folderButton(): Locator {
    return this.phone.page.getByTitle('Thư mục')
  }
}
