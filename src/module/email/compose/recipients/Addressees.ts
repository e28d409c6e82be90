import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { addressedDepartments, DepartmentChoice } from '@/controls/search/DepartmentChoice'
import { UserService, type UserRecord } from '@/services/servers/UserService'
import type { MailPerson } from '../../shared/mailRecords'
import { recordingFailure } from '../../shared/stepFailures'

export interface Chip {
  /** "U" and a user name, or "D" and a department id. */
  id: string
  text: string
  /** The sender who is answered: no tap removes it. */
  isFixed?: true
}

/** The people and departments that a mail is addressed to. */
export class Addressees extends Part {
  chips: Chip[]
  readonly departments: DepartmentChoice
  readonly suggestions = new DebouncedSearch<UserRecord>({
    minimum: 1,
    find: (strSearchString) =>
      this.app
        .use(UserService)
        .searchUser({ strSearchString, intDepartmentID: '', strStoreList: '', PageNumber: 1, RowspPage: 10 }),
  })

  constructor(app: App, answered: MailPerson | undefined) {
    super(app)
    this.chips = answered ? [{ id: 'U' + answered.username, text: answered.Fullname, isFixed: true }] : []
    this.departments = new DepartmentChoice(app, addressedDepartments)
    this.departments.clear()
  }

  /** As the server takes them. */
  get ids(): string {
    return this.chips.map(({ id }) => id).join(',')
  }

  selectUser({ Username, Fullname }: UserRecord): void {
    const id = 'U' + Username
    if (!this.chips.some((chip) => chip.id === id)) this.chips.push({ id, text: `${Username} - ${Fullname}` })
    this.suggestions.clear()
  }

  /** Not at once: the tap that took the focus must still find its button in place. */
  leftBox(): void {
    this.app.life.after(100, this.suggestions.close)
  }

  remove({ id }: Chip): void {
    this.chips = this.chips.filter((chip) => chip.id !== id)
  }

  /** The departments that are ticked in their dialog take the place of all chips, those of people too. */
  getCheckVals(): Promise<void> {
    const caption = 'Lỗi khi lấy danh sách phòng ban được chọn - NewEmailController.getCheckVals()'
    return recordingFailure(this.app, caption, async () => {
      const chosen = await this.departments.ask()
      if (chosen) this.chips = chosen.map(({ id, name }) => ({ id: 'D' + id, text: name }))
    })
  }
}
