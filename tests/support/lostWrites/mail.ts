/*
 * Cases of mail writes whose answer gets lost: sending, answering, saving a draft, removing an
 * attachment, deleting and approving. Where a case needs a mail, it is put into the practice
 * mailboxes or the app's memory before the controller is built, and `open` waits until the screen
 * has loaded it. The `work` of each case is a function, so that the same look can be taken before
 * and after a tap.
 */
import { networkText } from '@/app/failures'
import { ApproveEmailDetailController } from '@/module/email/approveDetail/ApproveEmailDetailController'
import { NewEmailController } from '@/module/email/compose/NewEmailController'
import { EmailDetailController } from '@/module/email/detail/EmailDetailController'
import { EmailHomeController } from '@/module/email/home/EmailHomeController'
import { MailMemory, type PassedMail } from '@/module/email/shared/MailMemory'
import { Mailboxes } from '@practice/mail/Mailboxes'
import { recordOf } from '@practice/mail/recordOf'
import { passUntil } from '../pass'
import type { workingApp } from '../workingApp'
import type { LostWrite } from './LostWrite'

type Phone = Awaited<ReturnType<typeof workingApp>>

/** A mail that was begun, as an answer if it has a `Command`. */
function composing({ app, world }: Phone, Command?: PassedMail['Command']) {
  const boxes = world.use(Mailboxes)
  // Must be there before the controller is made. The answered mail is the last in the mailboxes,
  // in the form that user 1001 gets.
  if (Command) app.use(MailMemory).emailPassedObj = { Command, objMail: recordOf(world, boxes.mails.at(-1)!, '1001') }
  const screen = new NewEmailController(app.forPage())
  screen.written.strTitle = 'Kệ hỏng'
  // One status for each stored mail with this title, so a mail that was stored twice gives two
  // entries instead of one.
  const written = () => boxes.mails.filter(({ title }) => title === 'Kệ hỏng').map(({ status }) => status)
  return { screen, boxes, written }
}

export const mailWrites: LostWrite[] = [
  {
    name: 'a new mail',
    operation: 'SendReport',
    // This case chooses an addressee itself; the answer and the draft below leave the addressees
    // as the screen has them.
    async open(phone) {
      const { screen, written } = composing(phone)
      screen.addressees.selectUser({ Username: '2001', Fullname: 'Lê Minh Khoa' })
      return { tap: () => screen.send(), work: written }
    },
    refusal: { d: 0 },
    told: [networkText, 'gửi email lỗi.'],
  },
  {
    name: 'an answer to all',
    operation: 'ReplyAll',
    async open(phone) {
      const { screen, written } = composing(phone, 'replyAll')
      return { tap: () => screen.send(), work: written }
    },
    refusal: { d: 0 },
    told: [networkText, 'gửi email lỗi.'],
  },
  {
    name: 'a draft',
    operation: 'DrafReport',
    async open(phone) {
      const { screen, written } = composing(phone)
      return { tap: () => screen.save2Draf(), work: written }
    },
    refusal: { d: '0' },
    told: [networkText, 'save lỗi'],
  },
  {
    name: 'an attachment that is taken out of a mail',
    operation: 'DeleteAttachFile',
    // The picture comes from the device's album and has to be attached before the tap, which only
    // removes it.
    async open(phone) {
      const { screen, boxes } = composing(phone)
      const { attachments } = screen
      phone.device.albumChoices.push({ name: 'a.jpg', content: new Blob(['a']) })
      await attachments.selectFile()
      const [picture] = attachments.pictures
      // `picture` was taken from the list beforehand, so a repeated tap names the same one even
      // when the list no longer has it.
      return { tap: () => attachments.remove(picture!), work: () => [attachments.pictures, boxes.files.size] }
    },
    told: [],
  },
  {
    name: 'a draft that is deleted for good',
    operation: 'DeleteReport',
    // The draft is in the mailbox before the screen opens by its id, and the wait makes sure that
    // there is a mail to delete.
    async open({ app, world, visited }) {
      const boxes = world.use(Mailboxes)
      const draft = boxes.add({ from: '1001', title: 'Nháp', contents: '', status: 'draft' })
      const screen = new EmailDetailController(app.forPage(), draft.id)
      await passUntil(() => screen.objEmail)
      // A page that was left takes no tap.
      const tap = async () => void (visited.length === 0 && (await screen.deleteEmail()))
      return { tap, work: () => [boxes.byId(draft.id), visited] }
    },
    told: [],
  },
  {
    name: 'ticked mails that are deleted for good',
    operation: 'DeleteReport',
    async open({ app, world }) {
      const boxes = world.use(Mailboxes)
      // Every copy of the last three mails goes to the trash before the screen loads, so the
      // folder chosen below has something in it.
      for (const { copies } of boxes.mails.slice(-3)) for (const copy of copies) copy.place = 'trash'
      const screen = new EmailHomeController(app.forPage())
      // The list that opens first has to be filled before the folder is changed.
      await passUntil(() => screen.list.TotalCount > 0)
      await screen.chooseFolder(screen.filterObj.find(({ Title }) => Title === 'Thùng rác')!)
      // At most two rows are ticked, so with three in the trash one stays, and a deletion that
      // took too much would show.
      const ids = screen.list.rows.slice(0, 2).map(({ IDReport }) => IDReport)
      screen.deleteIds = [...ids]
      return {
        tap: () => screen.deleteEmails(),
        work: () => [screen.deleteIds, screen.list.rows.length, screen.folder?.NumberReport],
      }
    },
    told: [],
  },
  {
    name: 'the approval of a mail',
    operation: 'ReportApproved',
    phone: { user: '1002' },
    // The approver is the user whom `phone` signs in, and the mail is still waiting. The tap comes
    // only once the screen shows its buttons.
    async open({ app, world, visited }) {
      const approval = { approver: '1002', date: '' }
      const mail = world.use(Mailboxes).add({ from: '2001', title: '', contents: '', status: 'waiting', approval })
      const screen = new ApproveEmailDetailController(app.forPage(), mail.id)
      await passUntil(() => screen.showButtons)
      return { tap: () => screen.decide(true), work: () => [mail.status, visited] }
    },
    told: [],
  },
]
