import type { MailRecord } from './mailRecords'

/** A mail on its way from being read to being answered. */
export interface PassedMail {
  Command: 'reply' | 'replyAll' | 'forward'
  objMail: MailRecord
}

/** What the mail pages leave for each other while the app runs. */
export class MailMemory {
  /** Position of the folder that was shown last; at first the inbox. */
  emailFilterIndex = 2
  /** How many pages of it were shown. */
  emailCurrentPage = 1
  /** Gone once the compose page is left. */
  emailPassedObj: PassedMail | null = null
}
