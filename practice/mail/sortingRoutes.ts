/*
 * Changes what a user has done with a mail: handled, moved or deleted. Nearly all of it goes
 * through `change`, which touches only that user's copy, so the other recipients keep theirs. Only
 * drafts are removed from the mailboxes outright.
 */
import type { Hono } from 'hono'
import type { World } from '../World'
import { copyOf, Mailboxes, type Copy } from './Mailboxes'
import { mailService } from './mailService'

/** Marking, moving and deleting. */
export function sortingRoutes(routes: Hono, world: World): void {
  const answers = mailService(routes)
  const boxes = world.use(Mailboxes)

  answers('setEmailIsResponce', ({ IDReport, user }) => (change(IDReport, user, { isHandled: true }) ? 1 : 0))
  answers('move2Inbox', ({ strReportID, strUsername }) =>
    change(strReportID, strUsername, { place: 'inbox' }) ? 'True' : '',
  )
  answers('moveFolder', ({ ReportID, GroupID, strUsername }) =>
    change(ReportID, strUsername, { place: GroupID }) ? 'True' : '',
  )
  // The ids come as text such as "12,15". `filter` visits each of them, where `some` would stop at
  // the first success. One deleted mail is enough for a true answer.
  answers('deleteEmails', ({ strListReportID, strUser, isDeleteDraft }) => {
    const deleted = strListReportID.split(',').filter((id) => {
      // Only the user's own draft is removed; any other id in such a call has its copy marked
      // 'gone', past the trash.
      const draft = isDeleteDraft ? boxes.draft(id, strUser) : undefined
      boxes.remove(draft)
      return draft || change(id, strUser, { place: isDeleteDraft ? 'gone' : 'trash' })
    })
    return deleted.length > 0
  })
  answers('EmptyReportTrash', ({ strUsername }) => {
    // The mails stay in the list and only copies change, so the loop can run over it directly.
    for (const mail of boxes.mails)
      if (copyOf(mail, strUsername)?.place === 'trash') change(mail.id, strUsername, { place: 'gone' })
    return 'True'
  })

  /** False when the user has no copy of that mail. */
  function change(id: number | string, user: string, changes: Partial<Copy>): boolean {
    const copy = copyOf(boxes.byId(id), user)
    if (copy) Object.assign(copy, changes)
    return Boolean(copy)
  }
}
