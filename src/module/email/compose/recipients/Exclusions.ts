import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { failed } from '@/services/servers/failed'
import { EmailService } from '../../shared/EmailService'
import type { MailPerson, MailRecord } from '../../shared/mailRecords'
import { recordingFailure } from '../../shared/stepFailures'
import ExclusionDialog from './ExclusionDialog.vue'

type Candidate = MailPerson & { isTicked: boolean }

/** Who of a mail's people is left out of an answer to all. */
export class Exclusions extends Part {
  /** User names. */
  excluded: string[] = []
  /** Without a text it finds everyone. */
  readonly search: DebouncedSearch<Candidate> = new DebouncedSearch({ minimum: 0, find: (text) => this.#find(text) })
  readonly #mail: MailRecord

  constructor(app: App, mail: MailRecord) {
    super(app)
    this.#mail = mail
    app.life.atEnd(this.search.close)
  }

  get strListRemoveUser(): string {
    return this.excluded.map((username) => 'U' + username).join(',')
  }

  /** How many still get the answer. */
  get remaining(): number {
    return Math.trunc(this.#mail.TotalReceive) - this.excluded.length
  }

  getExceptUsers(): Promise<void> {
    this.app.questions.show(ExclusionDialog, { exclusions: this })
    this.search.text = ''
    this.search.rows = this.#ticked(this.search.rows ?? [])
    return this.search.search()
  }

  searchExceptUser(): void {
    if (this.search.text.trim()) this.search.typed()
    else this.search.close()
  }

  /** Only the list that is shown counts: whoever a search hides is excluded no more. */
  selectExceptUsers(): void {
    this.excluded = (this.search.rows ?? []).filter(({ isTicked }) => isTicked).map(({ username }) => username)
  }

  async #find(strSearchText: string): Promise<Candidate[] | null> {
    const service = this.app.use(EmailService)
    const { IDReport } = this.#mail
    const caption = strSearchText
      ? 'Lỗi lấy danh sách người duyệt mail - tìm kiếm - NewEmailController.searchExceptUser()'
      : 'Lỗi lấy danh sách người duyệt mail - NewEmailController.getExceptUsers()'
    const ask = async () => {
      const intPageSize = strSearchText ? 30 : 1000
      const page = { strSearchText, intPageIndex: 1, intPageSize, IDReport, strUserName: service.user }
      const people = await service.getListUserReplyReport(page)
      return people === failed ? undefined : this.#ticked(people)
    }
    const parameters = `intIDReport: ${IDReport} | strUsername: ${service.user}`
    return (await recordingFailure(this.app, caption, ask, parameters)) ?? this.search.rows
  }

  #ticked(people: MailPerson[]): Candidate[] {
    const isExcluded = (name: string) => this.excluded.some((other) => other === name || Number(other) === Number(name))
    return people.map(({ username, Fullname }) => ({ username, Fullname, isTicked: isExcluded(username) }))
  }
}
