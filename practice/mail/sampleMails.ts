/*
 * Puts the first mails into the mailboxes, from the oldest to the newest, so that reading,
 * replying and sorting have something to work on. Most go to 1001: weekly mails already read, one
 * in spam and a reply that quotes an earlier question. The notice comes last and goes to everyone
 * but its sender. The mail guide quotes these numbers.
 */
import { quotedBlock } from '@/module/email/compose/quotedBlock'
import type { World } from '../World'
import { Mailboxes } from './Mailboxes'
import { recordOf } from './recordOf'
import { Staff } from './Staff'

const hours = 3_600_000

/** Fills the mailbox of 1001; the others get the notice that goes to everyone. */
export function sampleMails(world: World): void {
  const boxes = world.use(Mailboxes)
  const { members, seasonal } = world.use(Staff)
  const ago = (length: number) => Date.now() - length * hours

  for (let week = 1; week <= 21; week++) {
    const contents = `<p>Tuần ${week}: ca sáng từ <b>06:00</b>, ca chiều từ <b>14:00</b>.</p>`
    // A week has 168 hours, so week 1 lies 21 × 168 = 3528 hours back and week 21 lies 168.
    const mail = boxes.add(
      { from: '1002', title: `Lịch ca tuần ${week}`, contents, writtenAt: ago((22 - week) * 168) },
      ['1001'],
    )
    // Read an hour after it was written, which leaves the later mails in the inbox as the new
    // ones.
    mail.copies[0]!.readAt = mail.writtenAt + hours
  }

  const contents = '<p>Mua ngay hôm nay.</p>'
  boxes.add({ from: '20102', title: 'Bán xe máy cũ', contents, writtenAt: ago(50) }, ['1001']).copies[0]!.place = 'spam'

  const question = {
    from: '1001',
    title: 'Thùng xanh còn ở siêu thị',
    contents: '<p>Siêu thị còn giữ bao nhiêu thùng xanh?</p>',
    writtenAt: ago(30),
  }
  // The question as its recipient 2001 sees it, because the reply quotes it from that side. It has
  // to be added first to have a record.
  const asked = recordOf(world, boxes.add(question, ['2001']), '2001')
  const answer = '<p>Còn 12 thùng, mai xe ghé lấy nhé.</p>' + quotedBlock('Re', asked, ['Lê Minh Khoa'])
  boxes.add({ from: '2001', title: 'Re: ' + question.title, contents: answer, writtenAt: ago(26) }, ['1001'])

  const plan = new TextEncoder().encode('Khu A: 08:00\nKhu B: 14:00\n')
  const notice = {
    from: '1002',
    title: 'Thông báo <i>kiểm kê</i> cuối tháng',
    contents:
      '<p>Kho kiểm kê vào thứ Bảy. Kế hoạch ở tệp đính kèm.</p><p>Cần hỗ trợ, gọi <a href="tel:0900001002">0900 001 002</a>.</p>',
    files: [{ name: 'Kế hoạch kiểm kê.txt', storedName: boxes.store(plan, 'txt') }],
    writtenAt: ago(1),
  }
  // Leaves out the sender, who would otherwise receive the notice as well.
  const everyone = [...members, ...seasonal]
    .map(({ username }) => username)
    .filter((username) => username !== notice.from)
  // Half an hour after the notice was written, one copy counts as read, so the recipients show
  // both states.
  boxes.add(notice, everyone).copies[1]!.readAt = ago(0.5)
}
