/*
 * Searches mails by title, sender or recipient and lists the hits page by page. The text field may
 * change freely: a search takes its value when it starts, and `MailList` goes on with that filter
 * until the next search.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { EmailService } from '../shared/EmailService'
import { MailList } from '../shared/list/MailList'
import type { MailFilter } from '../shared/mailOperations'

/**
 * Also used for a search started before the user has chosen an option.
 */
export const byTitle = 2
export const searchOptions = [
  { option: byTitle, caption: 'Tiêu đề' },
  { option: 1, caption: 'Người gửi' },
  { option: 4, caption: 'Người nhận' },
]

/** Finds mails in all of the user's folders. */
export class SearchEmailController extends Screen {
  strTextSearch = ''
  /** Unset until the user chooses, so that the first tap searches whichever it chooses. */
  SearchOption: number | undefined = undefined
  readonly list = new MailList(this.app)

  constructor(app: PageApp) {
    super(app)
    this.root.showRootHeader = false
  }

  async chooseOption(option: number): Promise<void> {
    // Choosing the same option again sends nothing; `loadListEmail` repeats a search.
    if (option === this.SearchOption) return
    this.SearchOption = option
    await this.loadListEmail()
  }

  async loadListEmail(): Promise<void> {
    const service = this.app.use(EmailService)
    const filter: MailFilter = {
      Issend: -1,
      IsDraf: -1,
      Isnew: -1,
      SearchOption: this.SearchOption ?? byTitle,
      Isresponce: -1,
      keyword: this.strTextSearch.trim(),
      dayFrom: '',
      dayTo: '',
      GroupID: 0,
      IsSpam: -1,
    }
    // Counts with the very filter that was listed, so text typed meanwhile cannot make count and
    // rows disagree.
    const count = () => service.countEmail({ strUsername: service.user, ...filter })
    if (await this.list.load(filter, 1, count)) await this.list.count()
  }
}
