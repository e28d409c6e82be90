import type { TransferError } from '@/device/storage/fileTransfer'
import type { Failed } from '@/services/servers/failed'
import { AuthString } from '@/services/servers/handshake/AuthString'
import { servicePaths } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import { attachmentPath } from './attachmentFiles'
import { mailOperations } from './mailOperations'
import type { MailListRow } from './mailRecords'

/** So many of the waiting mails are listed; behind them there may be more. */
export const mostWaiting = 100

/** The staff's internal mail. */
export class EmailService extends webService(mailOperations) {
  /** Whose mail it is: the person impersonated, if there is one. */
  get user(): string {
    return this.app.root.user?.username ?? ''
  }

  /** The mails that wait for the user's approval, `mostWaiting` at most. */
  waitingMails(): Promise<MailListRow[] | Failed> {
    return this.GetReportApprovedList({
      strTextSearch: '',
      intStatus: 0,
      strLastId: 0,
      intNumRows: mostWaiting,
      dtmFro: '',
      dtmTo: '',
      strUserLogin: this.user,
    })
  }

  /** Fetches an attachment through the mail service, not from the portal's file store, and tells how that went. */
  async DownloadAttachFile(fields: { strAttachGuid: string; strAttachDisplay: string }): Promise<void> {
    const { app } = this
    const source = app.config.UrlVersion + servicePaths.staffWork + 'DownloadAttachFile'
    try {
      const auth = await app.use(AuthString).fields()
      if (!auth) return
      const path = attachmentPath(fields.strAttachDisplay, app.root.IsIOS)
      const posted = JSON.stringify({ ...auth, ...fields })
      await app.device.fileTransfer.download({ source, folder: 'root', path, posted })
      app.alert('You just got a file download dialog or ribbon for this URL :' + source, 'success')
    } catch (error) {
      const page = (error as Partial<TransferError>).body ?? ''
      app.alert(
        `Your file download just failed for this URL:${source}\r\nHere was the resulting error HTML: \r\n${page}`,
      )
    }
  }
}
