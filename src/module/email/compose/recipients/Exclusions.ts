/*
 * Keeps two lists of people: the one that counts for the answer and the one being ticked in the
 * dialog. Opening the dialog copies the first to the second, ticking changes only the second, and
 * confirming copies it back. What is sent and the remaining count read the confirmed list alone.
 */
import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { failed, type Failed } from '@/services/servers/failed'
import { EmailService } from '../../shared/EmailService'
import type { MailPerson, MailRecord } from '../../shared/mailRecords'
import { recordingFailure } from '../../shared/stepFailures'
import ExclusionDialog from './ExclusionDialog.vue'

/** Who of a mail's people is left out of an answer to all. */
export class Exclusions extends Part {
  excluded: MailPerson[] = []
  /** Those whom the dialog leaves out, also while a search hides them. They count from "Đồng ý" on. */
  chosen: MailPerson[] = []
  /** Without a text it finds everyone. */
  readonly search = new DebouncedSearch<MailPerson>({ minimum: 0, find: (text) => this.#find(text) })
  readonly #mail: MailRecord

  constructor(app: App, mail: MailRecord) {
    super(app)
    this.#mail = mail
    app.life.atEnd(this.search.close)
  }

  get strListRemoveUser(): string {
    // Excluding users an and binh gives "Uan,Ubinh"; excluding nobody gives an empty string.
    return this.excluded.map(({ username }) => 'U' + username).join(',')
  }

  /** How many still get the answer. */
  get remaining(): number {
    // Starts from the mail's total, not from the rows found: 12 recipients with 2 excluded leave
    // 10.
    return Math.trunc(this.#mail.TotalReceive) - this.excluded.length
  }

  getExceptUsers(): Promise<void> {
    this.app.questions.show(ExclusionDialog, { exclusions: this })
    // Ticks of a dialog that was left without confirming are dropped here.
    this.chosen = this.excluded
    this.search.text = ''
    return this.search.search()
  }

  searchExceptUser(): void {
    if (this.search.text.trim()) this.search.typed()
    else this.search.close()
  }

  isChosen({ username }: MailPerson): boolean {
    // Compared by user name, so a person stays chosen when a later search brings another object
    // for them.
    return this.chosen.some((person) => person.username === username)
  }

  toggle(person: MailPerson): void {
    const others = this.chosen.filter(({ username }) => username !== person.username)
    // Builds a new array, because after opening or confirming `chosen` and `excluded` are the same
    // one; changing it in place would exclude people before they are confirmed.
    this.chosen = this.isChosen(person) ? others : [...others, person]
  }

  selectExceptUsers(): void {
    this.excluded = this.chosen
  }

  async #find(strSearchText: string): Promise<MailPerson[] | Failed> {
    const service = this.app.use(EmailService)
    const { IDReport } = this.#mail
    const caption = strSearchText
      ? 'Lỗi lấy danh sách người duyệt mail - tìm kiếm - NewEmailController.searchExceptUser()'
      : 'Lỗi lấy danh sách người duyệt mail - NewEmailController.getExceptUsers()'
    // Only page 1 is requested, so this is also the most people one search asks for.
    const intPageSize = strSearchText ? 30 : 1000
    const page = { strSearchText, intPageIndex: 1, intPageSize, IDReport, strUserName: service.user }
    const ask = () => service.getListUserReplyReport(page)
    const parameters = `intIDReport: ${IDReport} | strUsername: ${service.user}`
    // A null or undefined outcome becomes `failed`; an empty list stays an empty list.
    return (await recordingFailure(this.app, caption, ask, parameters)) ?? failed
  }
}
