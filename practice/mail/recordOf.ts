/*
 * Turns a stored mail into the record that lists, details and approvals all send. Most fields come
 * from the mail and its sender, but whether it is new or handled comes from the copy of the user
 * who asks. A sender or approver without a copy gets false for both.
 */
import type { MailListRow, MailRecord } from '@/module/email/shared/mailRecords'
import { serverDate } from '../common/serverDate'
import { picturesPath } from '../deployment/pictures'
import type { World } from '../World'
import { copyOf, type Mail } from './Mailboxes'
import { mobileOf, Staff } from './Staff'

/** A mail as the service sends it to that user, alone or in a list. */
export function recordOf(world: World, mail: Mail, user: string): MailRecord & MailListRow {
  // The sender's details are looked up each time; the mail itself keeps only the user name.
  const { username, Fullname, department } = world.use(Staff).person(mail.from)
  const copy = copyOf(mail, user)
  return {
    IDReport: mail.id,
    Title: mail.title,
    Contents: mail.contents,
    username,
    Fullname,
    DepartmentName: department?.name ?? '',
    ImagePath: `${picturesPath}/staff/${username}.jpg`,
    Mobi: mobileOf(username),
    CreatedDate: serverDate(mail.writtenAt),
    UpdateTime: serverDate(mail.writtenAt),
    TotalReceive: mail.copies.length,
    IsNew: Boolean(copy && !copy.readAt),
    IsResponse: copy?.isHandled ?? false,
    IsDraft: mail.status === 'draft',
    AttachFile1: mail.files.map(({ storedName }) => ':' + storedName).join(''),
    AttachDisplay1: mail.files.map(({ name }) => ':' + name).join(''),
  }
}
