import { dateTimeFormat } from '@/lib/dates'
import { escapeHtml } from '@/lib/text'
import type { MailRecord } from '../shared/mailRecords'
import { onOneLine } from './mailText'

/**
 * The answered mail as it stands below the answer. `listReceive`: the names of its first recipients. Every program that
 * shows these mails folds the quotation by these classes and marks.
 */
export function quotedBlock(CommandTile: 'Re' | 'Fwd', mail: MailRecord, listReceive: string[]): string {
  const total = Math.trunc(mail.TotalReceive) || 0
  const sender = [mail.username, mail.Fullname, mail.DepartmentName].join(' - ')
  const recipients = listReceive.join('; ') + (total > listReceive.length ? ';...' : '')
  const lines = [
    '<hr />',
    `<div>${CommandTile}: <b>${mail.Title ?? ''}</b></div>`,
    `<div><b>Người gửi</b>: ${escapeHtml(sender)}</div>`,
    `<div><b>Ngày gửi</b>: ${dateTimeFormat(mail.CreatedDate)}</div>`,
    `<div><b>Người nhận</b> (${total}): ${escapeHtml(recipients)}</div>`,
    '<hr />',
    '<div data-review="true">',
    '<div class="n-rp-col"><div data-col="true" title="Xem thêm nội dung"></div></div>',
    `<div class="n-rp-expand" data-expend="true" style="display: none;">${mail.Contents ?? ''}</div>`,
    '</div>',
  ]
  return onOneLine(lines.join(''))
}
