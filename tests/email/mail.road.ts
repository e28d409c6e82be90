/*
 * Follows mails through the pages of their writer, approver and readers, and compares what the
 * pages show with what the practice mailboxes hold. The first road is one long chain: each stage
 * needs the mail that the stage before it left, and the folder counts at its end sum up the whole.
 * The second looks at folded quotations and the list of recipients. The third stores a mail full
 * of active markup and checks that the page, its title and the files of the app stay as they were.
 */
import { readFileSync } from 'node:fs'
import { addDays, day } from '@/lib/dates'
import { Mailboxes } from '@practice/mail/Mailboxes'
import { test } from '@tests/support/browser'
import { pageFlaws } from '@tests/support/pageFlaws'
import { cleanedMarkup } from '@tests/support/Phone'
import { MailUser } from './MailUser'

test('a draft goes with a picture to a department, is approved, read, answered, forwarded, moved and deleted', async ({
  phone,
  secondPhone,
  expect,
}) => {
  const boxes = phone.world.use(Mailboxes)
  // Looked up anew at each call, so the answer changes with every mail that is added. That is why
  // the sent mail is put aside in a constant before the reply and the forward.
  const latest = () => boxes.mails.at(-1)!
  const reached = () => latest().copies.map(({ username }) => username)
  const writer = new MailUser(phone)
  await writer.start('1001')
  await phone.see('Xem thêm 13 Mail')
  await writer.follow('Soạn mail')
  await writer.type('Nhập chủ đề', 'Kệ bị móp')
  await writer.type('Nhập nội dung', 'Kệ A01 bị móp.\nXem hình.')
  // Two quick presses must leave one draft, which the count in "Thư nháp (1)" confirms.
  await phone.pressTwice('Lưu nháp')
  await phone.closeAlert('Lưu nháp thành công.')
  await writer.openFolder('Thư nháp (1)')
  await writer.follow(/Kệ bị móp/)
  await writer.attach('ghi chú.png', Buffer.from('no picture'))
  await phone.closeAlert('Lỗi khi đính kèm file')
  // A real picture is accepted after the refused one. It goes in as PNG and is listed with the
  // ending jpg, so the app converts it.
  await writer.attach('kệ.png', readFileSync('public/icon.png'))
  await phone.see('kệ.jpg')
  // The departments can't be fetched now, so the dialog has to offer another try and must not let
  // an empty choice be confirmed.
  await phone.loseNetwork()
  await phone.press('Thêm phòng ban')
  await phone.see(phone.button('Thử lại'))
  expect(await phone.button('Đồng ý').count()).toBe(0)
  await phone.findNetwork()
  await phone.press('Thử lại')
  await writer.tick('Siêu thị Nguyễn Trãi, Quận 5')
  await phone.press('Đồng ý')
  await phone.see(phone.button(/Nguyễn Trãi, Quận 5/))
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.press('Gửi')
  await phone.press('Đồng ý')
  await phone.closeAlert('Bạn chưa chọn người duyệt')
  await writer.tick('Đỗ Thị Bích Ngọc')
  await phone.press(day(new Date()))
  await phone.press('Tháng sau')
  // From the first of a month 32 days always lead into the next one, as no month is longer than
  // 31: 1 January gives 2 February, and 1 February gives 5 March, or 4 March in a leap year.
  // Starting from today instead could skip a month.
  const nextMonth = addDays(new Date(new Date().setDate(1)), 32)
  const approvalDay = new Date(nextMonth.setDate(15))
  expect(await pageFlaws(phone.page)).toEqual([])
  await phone.press(`15 tháng ${approvalDay.getMonth() + 1}`)
  await phone.pressTwice('Đồng ý')
  await writer.atHome()
  await phone.see('Không tìm thấy kết quả')
  // The list must have exactly one entry, so the double press on the button before it sent the
  // mail once. The line break that was typed is stored as markup.
  expect(boxes.mails.filter(({ title }) => title === 'Kệ bị móp')).toMatchObject([
    {
      status: 'waiting',
      contents: 'Kệ A01 bị móp.<br />Xem hình.',
      approval: { approver: '1002', date: day(approvalDay) },
      files: [{ name: 'kệ.jpg' }],
    },
  ])
  // The mail was addressed to a department, and the server side has spread it to the four people
  // in it.
  expect(reached()).toEqual(['2001', '20116', '20117', '20118'])
  const sent = latest()

  const approver = new MailUser(secondPhone)
  await approver.start('1002')
  await approver.openFolder('Chờ duyệt (1)')
  await secondPhone.see('Kệ bị móp')
  await approver.follow(/Kệ bị móp/)
  await secondPhone.see('Xem hình.')
  await secondPhone.press('Đồng ý')
  await secondPhone.see('Không tìm thấy kết quả')

  const reader = new MailUser(phone)
  await reader.start('2001')
  await reader.follow('Tìm mail')
  await reader.type('Tìm kiếm', 'bi mop')
  await phone.see('Kệ bị móp')
  expect(await pageFlaws(phone.page)).toEqual([])
  await reader.follow(/Kệ bị móp/)
  const { name, bytes } = await reader.download('kệ.jpg')
  expect([name, bytes.toString('hex', 0, 2)]).toEqual(['kệ.jpg', 'ffd8'])
  // The download must be byte for byte what the mailbox stores, not a picture that was encoded a
  // second time.
  expect(bytes.equals(boxes.files.get(sent.files[0]!.storedName)!)).toBe(true)

  await phone.press('Trả lời tất cả')
  await phone.bounce('Gửi')
  await phone.press('4 người')
  // A tick on someone already chosen takes them off. Replying to all starts with four, the writer
  // and the three other readers; without the writer three are left, and just those get the reply.
  await reader.tick('Phạm Văn An')
  await phone.press('Đồng ý')
  await phone.see(phone.button('3 người'))
  await phone.press('Gửi')
  await reader.atHome()
  expect([latest().title, reached()]).toEqual(['Re: Kệ bị móp', ['20116', '20117', '20118']])

  await reader.follow(/Kệ bị móp/)
  await phone.press('Chuyển tiếp')
  await phone.press('Gửi')
  await phone.closeAlert('Bạn chưa chọn người gửi.')
  await reader.type('Gửi tới', 'bich ngoc')
  await phone.see('1002 - Đỗ Thị Bích Ngọc')
  await phone.press('1002 - Đỗ Thị Bích Ngọc')
  await phone.press('Gửi')
  await reader.atHome()
  // The forwarded mail has the same file entries as the first one, stored names included, so the
  // picture wasn't uploaded again.
  expect([latest().title, reached(), latest().files]).toEqual(['Fwd: Kệ bị móp', ['1002'], sent.files])

  await reader.follow(/Kệ bị móp/)
  await phone.press('Di chuyển')
  await phone.see('Quan trọng')
  await phone.press('Quan trọng')
  await phone.closeAlert('di chuyển thành công.')
  await phone.press('Quay lại')
  await reader.openFolder('Quan trọng (1)')
  await reader.follow(/Kệ bị móp/)
  await phone.press('Xóa mail')
  await phone.answer('Bạn có chắc muốn xóa email?')
  await phone.press('Quan trọng')
  expect(await pageFlaws(phone.page)).toEqual([])
  // Captions are compared whole and in order. The mail that was moved and then deleted now counts
  // in "Thùng rác (1)", while "Quan trọng" is empty again and so has no count.
  expect(await phone.page.getByRole('listitem').locator('.wide').allInnerTexts()).toEqual([
    ...['Chưa đọc (1)', 'Chưa xử lý (2)', 'Đã nhận (2)', 'Đã gửi (3)', 'Thư rác', 'Thư nháp', 'Thùng rác (1)'],
    ...['Chờ duyệt', 'Quan trọng', 'Lịch làm việc', 'Đóng'],
  ])
})

test('a quotation folds at every tap, before approval at every second; reopened recipients show their last page', async ({
  phone,
  expect,
}) => {
  const { page } = phone
  const reader = new MailUser(phone)
  const quoted = page.getByText('bao nhiêu thùng xanh')
  const toggle = page.getByTitle('Xem thêm nội dung')
  // Looks right after the tap without waiting for a change, because at some taps nothing is meant
  // to change.
  const shownAfterTap = () => phone.press(toggle).then(() => quoted.isVisible())
  const recipients = page.getByRole('dialog').getByRole('listitem')
  await reader.start('1001')
  await reader.follow(/kiểm kê/)
  await phone.press('Đã xử lý')
  await phone.closeAlert('đã xử lý thành công.')
  expect(await pageFlaws(page)).toEqual([])
  await phone.press('Xem chi tiết')
  await phone.see('Xem thêm')
  await phone.press('Xem thêm')
  await phone.until(async () => (await recipients.count()) === 35)
  await phone.press('Đóng')
  await phone.press('Xem chi tiết')
  // The full list of 35 is not kept when the dialog closes: opened again, it starts with the five
  // of its last page.
  await phone.until(async () => (await recipients.count()) === 5)
  await phone.press('Đóng')

  await phone.press('Quay lại')
  await reader.tick('Chọn mail của Lê Minh Khoa')
  await reader.follow(/Re: Thùng xanh/)
  await phone.see(quoted)
  // The quotation is open at first, so the first tap hides it and the second shows it. The calls
  // run one after the other, in the order of the array.
  expect([await shownAfterTap(), await shownAfterTap()]).toEqual([false, true])

  const answer = phone.world.use(Mailboxes).mails.find(({ from }) => from === '2001')!
  // Turns the stored mail into one that waits for approval by 1002. The page belongs to 1001, so
  // the button to approve must be absent further down.
  Object.assign(answer, { status: 'waiting', approval: { approver: '1002', date: '01/01/2030' } })
  await page.goto(`${phone.address}/#/email/approve/detail/${answer.id}`)
  await phone.see('Duyệt mail')
  await phone.see(quoted)
  // Before approval the first tap leaves the quotation open, the second folds it and the third
  // leaves it folded.
  expect([await shownAfterTap(), await shownAfterTap(), await shownAfterTap()]).toEqual([true, false, false])
  expect(await phone.button('Đồng ý').count()).toBe(0)

  await page.goto(`${phone.address}/#/email/9`)
  await phone.see('Nội dung không tồn tại.')
})

test('a hostile mail runs nothing, covers nothing, asks no host and overwrites nothing', async ({ phone, expect }) => {
  const { page, address } = phone
  phone.expectProblem(cleanedMarkup)
  const boxes = phone.world.use(Mailboxes)
  // Any piece of this that ran would change the title of the page, so comparing the title before
  // and after covers every way in.
  const attack = "document.title = 'broken in'"
  const hostile = `<script>${attack}</script><img src="data:," onerror="${attack}"><img src="//foreign.test/x.png">
    <style>body { display: none }</style><div style="position:fixed;inset:0;z-index:99999;opacity:.1;background:red"></div>`
  // One step above the 99999 of the red layer, so the links can be tapped even where both styles
  // are kept.
  const above = 'style="position:relative;z-index:100000"'
  const contents = `${hostile}<form action="//foreign.test"><input type="password"></form>
    <p ${above}><a href="javascript:${attack}">Một</a> <a href="intent://x">Hai</a> <a href="#/whs">Ba</a> <a href="${address}/internet">Bốn</a></p>`
  // The name climbs out of its folder and points at the place of the session file. If it were used
  // as a path, the "{}" would replace the session.
  const files = [{ name: '../../userdata/user.txt', storedName: boxes.store(Buffer.from('{}'), 'txt') }]
  boxes.add({ from: '2001', title: 'Trúng thưởng' + hostile, contents, files }, ['1001'])
  const reader = new MailUser(phone)
  await reader.start('1001')
  const title = await page.title()
  // Records what the page wants to open instead of opening it. This comes after the start, since a
  // fresh load of the page would drop the replacement.
  await page.evaluate(() => {
    const opened: unknown[] = []
    Object.assign(window, { opened, open: (address: unknown) => opened.push(address) })
  })

  await reader.follow(/Trúng thưởng/)
  for (const link of ['Một', 'Hai', 'Ba', 'Bốn']) await phone.press(page.getByText(link, { exact: true }))
  // Of the four links the plain web address alone gets through; the script, the foreign scheme and
  // the jump within the app open nothing.
  expect(await page.evaluate('opened')).toEqual([address + '/internet'])
  expect(await page.locator('.markup :is(script, style, form, input, [onerror])').count()).toBe(0)
  expect((await reader.download('../../userdata/user.txt')).name).toBe('user.txt')
  await phone.press('Chuyển tiếp')
  await phone.press('Lưu nháp')
  await phone.answer('Nháp không giữ người nhận và tệp đính kèm')
  await phone.closeAlert('Lưu nháp thành công.')
  expect(await page.title()).toBe(title)

  // Walks to the download folder in the browser's private file system. The attachment must be
  // there under the last part of its name.
  const kept = await page.evaluate(async () => {
    let folder = await navigator.storage.getDirectory()
    for (const name of ['zorvi', 'email', 'download']) folder = await folder.getDirectoryHandle(name)
    return (await (await folder.getFileHandle('user.txt')).getFile()).text()
  })
  expect(kept).toBe('{}')
  // The app starts again from its files, so being greeted by name shows that the session wasn't
  // overwritten.
  await phone.reload()
  await phone.see('1001 - Phạm Văn An')
})
