/*
 * Takes a mail from draft to delivery: saving, uploading files, sending, replying to all and
 * approving. New mails and replies meet in `send`, which checks everything before it changes the
 * mailboxes, so a refused mail leaves its draft in place. Files are uploaded beforehand and named
 * in the mail by their stored names. A mail with an approver waits until `ReportApproved` decides.
 */
import type { Hono } from 'hono'
import type { OutgoingMail } from '@/module/email/shared/mailOperations'
import type { World } from '../World'
import { Mailboxes, othersOf } from './Mailboxes'
import { mailService } from './mailService'
import { isNamed, Staff } from './Staff'

const needsApprover = -2

/** Drafts, uploads, sending and approval. */
export function writingRoutes(routes: Hono, world: World): void {
  const answers = mailService(routes)
  const boxes = world.use(Mailboxes)
  const staff = world.use(Staff)

  // Saving again under the returned id updates the same draft; an id that is no draft of this user
  // starts a new one.
  answers('DrafReport', ({ ReportID, strTitle: title, strContent: contents, strUsername: from }) => {
    if (boxes.refuses) return 0
    const draft = boxes.draft(ReportID, from) ?? boxes.add({ from, title, contents, status: 'draft' })
    return Object.assign(draft, { title, contents }).id
  })
  answers('SendBase64', ({ base64Data, fileExtention }) =>
    boxes.refuses ? null : boxes.store(Buffer.from(base64Data, 'base64'), fileExtention),
  )
  answers('deleteFile', ({ fileName }) => (boxes.files.delete(fileName) ? 1 : 0))

  answers('SendReport', (mail) => send(mail, mail.strListReceive, []))
  answers('ReplyAll', (mail) => {
    // Without an answered mail it is a new one, or a draft, that now has its approver.
    const answered = boxes.readable(mail.intReportID, mail.strUserLogin)
    // The removed people come as codes too, so they are resolved to user names before the
    // comparison below.
    const removed = staff.addressed(mail.strListRemoveUser)
    // Those already on the mail go to `send` apart from the added codes, so only a newly added
    // department asks for an approver.
    const others = answered?.status === 'sent' ? othersOf(answered, mail.strUserLogin) : []
    return send(
      mail,
      mail.strListAddUser,
      others.filter((username) => !removed.includes(username)),
    )
  })

  answers('getListApproveder', ({ strKeyWordSearch }) =>
    staff.approvers
      .filter((person) => isNamed(person, strKeyWordSearch))
      .map(({ username, Fullname }) => ({ username, Fullname })),
  )
  answers('ReportApproved', ({ intIDReport, intStatus }) => {
    const mail = boxes.byId(intIDReport)
    // A mail is decided once: after that it no longer waits, and a second decision gets 0.
    if (mail?.status !== 'waiting') return 0
    mail.status = intStatus === 1 ? 'sent' : 'refused'
    return 1
  })

  /** `codes`: whom the sender chose. A department among them needs an approver. */
  function send(mail: OutgoingMail, codes: string, further: string[]): number {
    const { strUserLogin: from, strUserApp: approver, dtmApproveDate: date } = mail
    const to = [...further, ...staff.addressed(codes)]
    const names = mail.strListFile.split(':')
    // Names and stored names pair up by position. ':a:b' splits into '', 'a' and 'b', so the empty
    // part is dropped only after pairing; dropping it earlier would shift the names by one.
    const files = mail.listFileGuid
      .split(':')
      .map((storedName, index) => ({ storedName, name: names[index] ?? '' }))
      .filter(({ storedName }) => storedName !== '')
    const isWhole = files.every(({ storedName, name }) => name && boxes.files.has(storedName))
    // The date has to have the form of two, two and four digits, even when nobody is asked to
    // approve. A mail without files passes the file check.
    if (boxes.refuses || to.length === 0 || !isWhole || !/^\d\d\/\d\d\/\d{4}$/.test(date)) return 0
    // Looks for a code that begins with D: "2001,D5" needs a known approver, "2001" does not.
    if (/(^|,)D/.test(codes) && !staff.approvers.some(({ username }) => username === approver)) return needsApprover
    // The draft goes only now that the mail is accepted, or it would stand beside the sent one.
    boxes.remove(boxes.draft(mail.intReportID, from))
    // Naming an approver is enough to make the mail wait, with or without a department.
    const approval = approver ? ({ status: 'waiting', approval: { approver, date } } as const) : {}
    return boxes.add({ from, title: mail.strTitle, contents: mail.strContent, files, ...approval }, to).id
  }
}
