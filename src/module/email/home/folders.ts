/*
 * Turns an entry of the folder menu into what the mail service needs: the filter for its list, the
 * matching count, and whether a deletion there is final. Some folders are told apart by title,
 * others by number, so a change to the server's menu touches these rules.
 */
import type { EmailService } from '../shared/EmailService'
import type { MailFilter } from '../shared/mailOperations'
import type { MailFolder } from '../shared/mailRecords'

/** Positions in the menu. */
export const trashIndex = 6
export const approvalIndex = 7

/**
 * Compared in lower case, so `Đã gửi` from the menu matches.
 */
export function isSentFolder({ Title }: MailFolder): boolean {
  return Title.toLowerCase() === 'đã gửi'
}

/** What is deleted here does not go to the trash. */
export function deletesForGood({ IsDraf, Title }: MailFolder): boolean {
  // A folder whose `IsDraf` is -1 deletes for good just when it is the trash; any other value does
  // so whatever the title.
  return Number(IsDraf) !== -1 || Title.toLowerCase() === 'thùng rác'
}

export function filterOf({ Issend, IsDraf, Isnew, SearchOption, Isresponce, GroupID, isSpam }: MailFolder): MailFilter {
  return {
    Issend,
    IsDraf,
    Isnew,
    SearchOption,
    Isresponce,
    keyword: '',
    dayFrom: '',
    dayTo: '',
    GroupID,
    IsSpam: isSpam,
  }
}

export function countFolder(service: EmailService, folder: MailFolder): ReturnType<EmailService['countEmail']> {
  const strUsername = service.user
  // Goes by `index`, a different field from the `Index` that the list page remembers.
  switch (folder.index) {
    case 4:
      return service.countSpamEmail({ strUsername })
    case 5:
      return service.countMailDraft({ strUsername })
    case 7:
      return service.countApprovedMail({
        strTextSearch: '',
        intStatus: 0,
        dtmFro: '',
        dtmTo: '',
        strUserLogin: strUsername,
      })
    default:
      return service.countEmail({ strUsername, ...filterOf(folder) })
  }
}
