/*
 * Drives the compose page through saving, sending, addressing, attaching and leaving, and checks
 * what goes out and what is kept when a step fails. composing() builds each first screen, with a
 * passed mail in MailMemory if it is to be an answer or a forward. Tests set entries of `replies`
 * to change a server answer and delete them to restore it. Results are read from `asked` for
 * requests, `device` for alerts and questions, `visited` for pages and `boxes` for stored mails.
 */
import { expect, test, vi } from 'vitest'
import { networkText } from '@/app/failures'
import DepartmentTree from '@/controls/search/DepartmentTree.vue'
import { day } from '@/lib/dates'
import { recordOf } from '@practice/mail/recordOf'
import { mailApp, serverDown } from '@tests/email/mailApp'
import { answer, isShown } from '@tests/support/dialogs'
import { MailMemory, type PassedMail } from '../shared/MailMemory'
import ApprovalDialog from './approval/ApprovalDialog.vue'
import { NewEmailController } from './NewEmailController'
import ExclusionDialog from './recipients/ExclusionDialog.vue'

const khoa = { Username: '2001', Fullname: 'Lê Minh Khoa' }
/**
 * The content spells the name, so that a reply can tell by the data which picture it has been
 * sent.
 */
const picture = (name: string) => ({ name, content: new Blob([name]) })

/** Answers or forwards the mail whose title begins so. */
async function composing(Command?: PassedMail['Command'], title = 'Thông báo') {
  const made = await mailApp()
  const objMail = recordOf(
    made.world,
    made.boxes.mails.find((mail) => mail.title.startsWith(title))!,
    '1001',
  )
  // Comes before the controller is built, which takes the mail to answer from this memory.
  if (Command) made.app.use(MailMemory).emailPassedObj = { Command, objMail }
  return { ...made, screen: new NewEmailController(made.app.forPage()) }
}

test('a failed save or send keeps all that was typed, and two taps then send once', async () => {
  const { screen, app, device, replies, asked, visited, boxes } = await composing()
  // Nothing is typed yet; this gives the first of the alerts below.
  await screen.save2Draf()
  screen.written.strTitle = 'Kệ <b\n>hỏng</b>'
  screen.written.strContent = 'một\r\nhai<script>\n</script>'
  screen.addressees.selectUser(khoa)
  // Selected twice on purpose: the mail that is sent names U2001 once.
  screen.addressees.selectUser(khoa)
  replies.DrafReport = () => ({ d: '0' })
  await screen.save2Draf()
  // First no answer at all, then an answer that isn't a success; each has an alert of its own.
  for (const reply of [serverDown, () => ({ d: 1 })]) {
    replies.SendReport = reply
    await screen.send()
  }
  expect(device.alerts).toEqual(['Chưa nhập tiêu đề, nội dung.', 'save lỗi', networkText, 'gửi email lỗi.'])
  expect([visited, app.working.count, app.loadingBar.isOn]).toEqual([[], 0, false])

  delete replies.SendReport
  // Text that was typed but not picked from the suggestions blocks the send, so no request goes
  // out until it is cleared.
  screen.addressees.suggestions.text = 'Nguyễn Văn '
  await screen.send()
  expect(device.alerts.at(-1)).toBe('"Nguyễn Văn" chưa được chọn. Vui lòng chọn trong danh sách gợi ý.')
  screen.addressees.suggestions.clear()
  await Promise.all([screen.send(), screen.send()])
  await screen.send()
  // The slice skips the two failed sends. The array must match in length too, so of the three
  // calls above exactly one reached the server.
  expect(asked('SendReport').slice(2)).toMatchObject([{ strListReceive: 'U2001', dtmApproveDate: day(new Date()) }])
  expect([boxes.mails.at(-1), visited]).toMatchObject([{ title: 'Kệ hỏng', contents: 'một<br />hai' }, ['/email']])
})

test('a reply goes to the sender with the quotation, and after leaving it the next mail is a new one', async () => {
  const { screen, app, asked } = await composing('reply')
  // The receivers arrive after the controller is built, and the quotation expected below names
  // them.
  await vi.waitUntil(() => screen.written.listReceive.length === 5, 20_000)
  await screen.send()
  expect(asked('SendReport')).toMatchObject([
    {
      intReportID: 0,
      strTitle: 'Re: Thông báo kiểm kê cuối tháng',
      strListReceive: 'U1002',
      strContent: expect.stringMatching(/\(35\): Phạm Văn An; .*Kho kiểm kê/),
      strListFile: '',
    },
  ])
  // Without this the next page of the same app could still find the answered mail in the memory.
  screen.leave()
  const next = new NewEmailController(app.forPage())
  expect([next.written.strTitle, next.written.quotation, next.addressees.chips]).toEqual(['', '', []])
})

test('a draft of an answer to all is a new one, and a reopened draft replaces itself', async () => {
  const { screen, app, asked, boxes } = await composing('replyAll')
  await screen.save2Draf()
  screen.leave()
  const { id } = boxes.mails.at(-1)!
  const reopened = new NewEmailController(app.forPage(), id)
  // The title is empty until the draft has loaded; saving earlier would test an empty page.
  await vi.waitUntil(() => reopened.written.strTitle, 20_000)
  await reopened.save2Draf()
  // A ReportID of 0 makes a new draft, so the answered mail isn't overwritten; the reopened one
  // sends its own id.
  expect(asked('DrafReport')).toMatchObject([{ ReportID: 0 }, { ReportID: id }])
})

// `asks` is the number of questions expected, 0 or 1, and the expectations below are derived from
// it.
test.each<[string, PassedMail['Command'] | undefined, begin: (screen: NewEmailController) => void, asks: number]>([
  ['a text alone', undefined, () => {}, 0],
  ['someone addressed', undefined, ({ addressees }) => addressees.selectUser(khoa), 1],
  ['a picture', undefined, ({ attachments }) => attachments.pictures.push({ name: 'a', storedName: 'b' }), 1],
  ['the attachments of a forwarded mail', 'forward', () => {}, 1],
  ['the sender who is answered', 'reply', () => {}, 1],
  ['all who are answered', 'replyAll', () => {}, 1],
])('a draft asks before it drops what it does not keep: %s', async (_, command, begin, asks) => {
  const { screen, device, asked, visited } = await composing(command)
  screen.written.strTitle = 'Kệ hỏng'
  begin(screen)
  // The answer 2 declines the question, so that nothing is saved.
  device.answers = [2]
  await screen.save2Draf()
  const question = 'Nháp không giữ người nhận và tệp đính kèm. Bạn vẫn muốn lưu?'
  // With asks = 1 there is one question and 1 - 1 = 0 requests; with asks = 0 no question and one
  // request.
  expect([device.questions, asked('DrafReport').length]).toEqual([Array(asks).fill(question), 1 - asks])
  // The only prepared answer is used up, so this time the question doesn't stop the draft.
  if (asks) await screen.save2Draf()
  expect([asked('DrafReport').length, visited]).toEqual([1, ['/email']])
})

test('names and stored names stay in step through failed uploads and removals', async () => {
  const { screen, device, replies, boxes } = await composing('forward', 'Lịch ca')
  const { attachments } = screen
  // Only the picture whose data spells lost.jpg gets an empty stored name; undefined leaves the
  // others to the normal answer.
  replies.SaveAttachFile = ({ base64Data }) => (base64Data === btoa('lost.jpg') ? { d: '' } : undefined)
  device.albumChoices.push(picture('a.jpg'), picture('lost.jpg'), picture('10:30.jpg'))
  // The last time the album is closed.
  for (let choice = 0; choice < 4; choice++) await attachments.selectFile()
  // The picture has to leave the mail even if the server fails to delete its file.
  replies.DeleteAttachFile = serverDown
  await attachments.remove(attachments.pictures[0]!)
  expect(device.alerts).toEqual(['Lỗi khi đính kèm file'])
  // Each list begins with ":" because the forwarded mail's own attachment is empty but keeps its
  // place. Of the pictures, lost.jpg never got in and a.jpg was removed, which leaves 10:30.jpg
  // with its colon replaced.
  expect(attachments.fields).toEqual({ strListFile: ':10-30.jpg', listFileGuid: ':' + [...boxes.files.keys()].at(-1) })
  expect(attachments.uploads).toBe(0)
})

test('a picture counts as on its way from its choice on, however long it takes to draw', async () => {
  const { screen, device } = await composing()
  const { attachments } = screen
  // The promise below puts its resolver here, which lets the test decide when the picture is
  // drawn.
  let draw = (_: Blob) => {}
  device.albumChoices.push({ name: 'a.jpg', content: new Promise((resolve) => (draw = resolve)) })
  const chosen = attachments.selectFile()
  // The content is still pending here, so the count can't come from the upload request.
  await vi.waitUntil(() => attachments.uploads === 1)
  draw(new Blob(['a']))
  await chosen
  expect([attachments.uploads, attachments.pictures.map(({ name }) => name)]).toEqual([0, ['a.jpg']])
})

test('departments replace the people; an approver counts only while listed, and is asked for again at -2', async () => {
  const { screen, app, device, replies, asked } = await composing()
  const { addressees, approval } = screen
  const { departments } = addressees
  addressees.selectUser(khoa)
  departments.keep([
    { id: '20', name: 'Nguyễn Trãi,5, Quận 5' },
    { id: '11', name: 'Kho: ca đêm' },
  ])
  // Closing the tree without a choice leaves the people as they were.
  await Promise.all([addressees.getCheckVals(), answer(app, DepartmentTree)])
  expect(addressees.ids).toBe('U2001')
  await Promise.all([addressees.getCheckVals(), answer(app, DepartmentTree, departments.departments)])
  // A name is cut at its colon, while commas stay in it.
  expect(addressees.chips).toEqual([
    { id: 'D20', text: 'Nguyễn Trãi,5, Quận 5' },
    { id: 'D11', text: 'Kho' },
  ])
  await screen.send()
  // Set without a choice from the list. After the two searches it doesn't count, so reSendMail()
  // alerts instead of sending; 20101 is accepted further down.
  approval.strUserApp = '1002'
  for (const text of ['20101', 'nobody']) {
    approval.search.text = text
    await approval.search.search()
  }
  await screen.reSendMail()
  expect(device.alerts).toEqual(['Bạn chưa chọn người duyệt'])

  Object.assign(approval, { strUserApp: '20101', dtmApproveDate: new Date(2099, 0, 1) })
  const covers: number[] = []
  // Notes how many covers are up while the request runs, then answers -2.
  replies.ReplyAll = () => (covers.push(app.working.count), { d: -2 })
  await screen.reSendMail()
  expect(covers).toEqual([1])
  expect(asked('ReplyAll')).toMatchObject([
    { intReportID: 0, strListAddUser: 'D20,D11', strUserApp: '20101', dtmApproveDate: '01/01/2099' },
  ])
  // After -2 the dialog is open again, and the date in 2099 has gone back to today.
  expect([isShown(app, ApprovalDialog), day(approval.dtmApproveDate)]).toEqual([true, day(new Date())])
})

test.each<[string, PassedMail['Command'] | undefined, begin: (screen: NewEmailController) => void]>([
  ['a title', undefined, ({ written }) => (written.strTitle = 'Kệ')],
  ['an answer', 'reply', ({ written }) => (written.strContent = 'Đã rõ')],
  ['someone addressed', undefined, ({ addressees }) => addressees.selectUser(khoa)],
  ['a picture', 'forward', ({ attachments }) => attachments.pictures.push({ name: 'a', storedName: 'b' })],
])('the page asks before it drops a mail that was begun: %s', async (_, command, begin) => {
  const { screen, device } = await composing(command)
  // A title or quotation that the page filled in by itself doesn't count as begun.
  expect([await screen.mayLeave(), device.questions.length]).toEqual([true, 0])
  begin(screen)
  device.answers = [2]
  expect([await screen.mayLeave(), device.questions.length]).toEqual([false, 1])
})

test('a mail that is on its way keeps its page, as it may still be refused; one that arrived lets it go', async () => {
  const { screen, device, replies } = await composing()
  screen.addressees.selectUser(khoa)
  replies.SendReport = () => ({ d: 0 })
  // Not awaited, so that mayLeave() is asked while the request is still out.
  const refused = screen.send()
  expect(await screen.mayLeave()).toBe(false)
  await refused
  delete replies.SendReport
  await screen.send()
  // The empty list covers the whole test: the page was also held during the send without a
  // question.
  expect([await screen.mayLeave(), device.questions]).toEqual([true, []])
})

test('what is typed reaches the reader, at once and by way of a draft, which shows it as it was; a script does not', async () => {
  const { screen, app, boxes } = await composing()
  // Mixes text that only looks like markup, such as <SC26> and A<B, with a real script. In HTML,
  // `&lt`, `&reg` and `&copy` are read as characters even without a semicolon, so `&region=7`
  // would show as "®ion=7".
  const strContent = 'Mã <SC26>\nA<B, 4 < 5<script>x</script>, R&D: /in?a=5&lt=3&region=7&copy;'
  const write = { strTitle: 'Tồn <10 thùng, <b>kệ</b> >5', strContent }
  // A "<" is escaped only where a letter follows, so "4 < 5" stays; R&D stays too, as it names no
  // character.
  const contents = 'Mã &lt;SC26><br />A&lt;B, 4 < 5, R&D: /in?a=5&amp;lt=3&amp;region=7&amp;copy;'
  // The title loses its tags but isn't escaped: "<10" and ">5" go out as typed.
  const sent = { title: 'Tồn <10 thùng, kệ >5', contents }
  Object.assign(screen.written, write)
  await screen.save2Draf()
  const draft = new NewEmailController(app.forPage(), boxes.mails.at(-1)!.id)
  await vi.waitUntil(() => draft.written.strContent, 20_000)
  // The draft gives back everything as typed, even the script; that is dropped on sending.
  expect(draft.written).toMatchObject(write)
  const fresh = new NewEmailController(app.forPage())
  Object.assign(fresh.written, write)
  for (const mail of [draft, fresh]) {
    mail.addressees.selectUser(khoa)
    await mail.send()
    expect(boxes.mails.at(-1)).toMatchObject(sent)
  }
})

test('a reopened draft counts as begun once it was changed', async () => {
  const { screen, app, device, boxes } = await composing()
  screen.written.strContent = 'Kệ hỏng'
  await screen.save2Draf()
  const draft = new NewEmailController(app.forPage(), boxes.mails.at(-1)!.id)
  await vi.waitUntil(() => draft.written.strContent, 20_000)
  // Loading the draft's text must not count as a change.
  await draft.mayLeave()
  expect(device.questions).toEqual([])
  draft.written.strContent += ' nặng'
  await draft.mayLeave()
  expect(device.questions).toHaveLength(1)
})

test('exclusions add up over searches, and each can be taken back', async () => {
  const { app, screen, replies } = await composing('replyAll')
  const exclusions = screen.exclusions!
  const { search } = exclusions
  await exclusions.getExceptUsers()
  // Taken before the search is narrowed, as the third is then looked up by name.
  const [first, second, third] = search.rows!
  exclusions.toggle(first!)
  exclusions.toggle(second!)
  search.text = third!.Fullname
  await search.search()
  // The search may bring new row objects, so the person is matched by username.
  exclusions.toggle(search.rows!.find(({ username }) => username === third!.username)!)
  // Until "Đồng ý" nothing has changed.
  expect(exclusions.remaining).toBe(35)
  exclusions.selectExceptUsers()
  // In the order of choosing, and 35 - 3 = 32.
  expect([exclusions.strListRemoveUser, exclusions.remaining]).toEqual(['U1002,U2001,U' + third!.username, 32])

  replies.GetAllUserReplyReport = serverDown
  await exclusions.getExceptUsers()
  expect([search.hasFailed, isShown(app, ExclusionDialog)]).toEqual([true, true])
  // Works without any rows, because `chosen` outlasts the failed search; 35 - 2 = 33 remain.
  exclusions.toggle(exclusions.chosen[0]!)
  exclusions.selectExceptUsers()
  expect([exclusions.strListRemoveUser, exclusions.remaining]).toEqual(['U2001,U' + third!.username, 33])
})
