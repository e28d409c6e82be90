/*
 * Answers the calls that read mail: folder counts, pages of a list, single mails, recipients and
 * attachments. The mailboxes choose the mails, and `recordOf` then writes them as the asking user
 * sees them. Reading changes one thing: opening a mail marks that user's copy as read, which later
 * lists and recipient pages show.
 */
import type { Hono } from 'hono'
import type { Recipient } from '@/module/email/shared/mailRecords'
import { serverDate } from '../common/serverDate'
import type { World } from '../World'
import { customFolders, folderMenu } from './folders'
import { copyOf, Mailboxes, othersOf, type Copy } from './Mailboxes'
import { mailService } from './mailService'
import { recordOf } from './recordOf'
import { isNamed, Staff } from './Staff'

export const portalPath = '/portal'

/** Folders, lists, single mails, their recipients and their attachments. */
export function readingRoutes(routes: Hono, world: World): void {
  const answers = mailService(routes)
  const boxes = world.use(Mailboxes)
  const staff = world.use(Staff)
  // Takes the number from the menu itself, so the two agree. The title has to be one of the
  // menu's, since a missing folder is not handled.
  const countOf = (user: string, title: string) =>
    folderMenu(boxes, user).find(({ Title }) => Title === title)!.NumberReport

  answers('GetReportMenuByUser', ({ strUsername }) => folderMenu(boxes, strUsername))
  answers('getUserGroup', () => customFolders)
  answers('countEmail', (fields) => boxes.listed(fields.strUsername, fields).length)
  answers('countSpamEmail', ({ strUsername }) => countOf(strUsername, 'Thư rác'))
  answers('countMailDraft', ({ strUsername }) => countOf(strUsername, 'Thư nháp'))
  // Pages by id instead of by page number: -1 starts at the top, and 40 with 10 rows gives the
  // first ten listed mails with an id below 40. The cut comes last, or a page could lose rows to
  // the id filter.
  answers('loadListEmail', ({ strUsername, LastIDReport, intTopRows, ...filter }) =>
    boxes
      .listed(strUsername, filter)
      .filter(({ id }) => LastIDReport === -1 || id < LastIDReport)
      .slice(0, intTopRows)
      .map((mail) => recordOf(world, mail, strUsername)),
  )
  answers('getEmailDetail', ({ intIDReport, strUsername }) => {
    const mail = boxes.readable(intIDReport, strUsername)
    const copy = copyOf(mail, strUsername)
    // Keeps the time of the first reading. It is set before the record is written, so the answer
    // already says the mail is not new. A reader without a copy, such as the sender, leaves no
    // mark.
    if (copy) copy.readAt ??= Date.now()
    return mail ? [recordOf(world, mail, strUsername)] : []
  })

  answers('GetReportApprovedList', ({ strUserLogin }) =>
    boxes.waitingFor(strUserLogin).map((mail) => recordOf(world, mail, strUserLogin)),
  )
  // Written from the approver's side, and empty for a mail that never asked for approval.
  answers('GetDetailReoprtApproved', ({ intIDReport }) => {
    const mail = boxes.byId(intIDReport)
    return mail?.approval ? [recordOf(world, mail, mail.approval.approver)] : []
  })

  answers('getListUserReceiveEmail', (page) => recipientsPage(boxes.byId(page.IDReport)?.copies ?? [], page))
  // The people a reply to all would reach. Only their names are passed on, so `ReadTime` is null
  // for them.
  answers('getListUserReplyReport', (page) => {
    const mail = boxes.readable(page.IDReport, page.strUserName)
    const others = mail ? othersOf(mail, page.strUserName) : []
    return recipientsPage(
      others.map((username) => ({ username })),
      page,
    )
  })

  routes.get(portalPath + '/QOMB_Data/Attachments/Reports/:path{.+}', (c) => {
    // Stored names use backslashes, so 'a/b.txt' in the address is looked up as 'a\b.txt'.
    const content = boxes.files.get(c.req.param('path')!.replaceAll('/', '\\'))
    return content ? c.body(content, 200, { 'Content-Length': String(content.length) }) : c.text('Not found', 404)
  })

  function recipientsPage(
    copies: Pick<Copy, 'username' | 'readAt'>[],
    { strSearchText, intPageIndex, intPageSize }: { strSearchText: string; intPageIndex: number; intPageSize: number },
  ): Recipient[] {
    // The search runs before the cut, so pages count matches only. Pages start at 1: page 2 of
    // size 10 takes matches 11 to 20.
    return copies
      .map(({ username, readAt }) => {
        const { Fullname, PositionName } = staff.person(username)
        return { username, Fullname, PositionName, ReadTime: readAt ? serverDate(readAt) : null }
      })
      .filter((person) => isNamed(person, strSearchText))
      .slice((intPageIndex - 1) * intPageSize, intPageIndex * intPageSize)
  }
}
