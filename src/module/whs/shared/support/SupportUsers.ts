import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { UserRow } from '@/services/servers/lookups'
import SupportUsersDialog from './SupportUsersDialog.vue'

export type Helper = Pick<UserRow, 'username' | 'fullname'>

/** User names framed by commas, as messages carry them: ",1001,1002,". */
export function framed(users: Pick<UserRow, 'username'>[]): string {
  return ',' + users.map(({ username }) => username + ',').join('')
}

/** Colleagues who help with the work and share its credit. */
export class SupportUsers extends Part {
  listUser: Helper[] = []
  /** Null before any were. */
  confirmed: Helper[] | null = null
  readonly #refusal: (user: UserRow) => string | undefined
  readonly #alsoConfirmedBy: 'adding' | undefined

  /**
   * `refusal`: why a colleague can't help, where not everybody can. "XÁC NHẬN" confirms the list as it stands;
   * `alsoConfirmedBy`: so does adding a colleague.
   */
  constructor(app: App, refusal: (user: UserRow) => string | undefined = () => undefined, alsoConfirmedBy?: 'adding') {
    super(app)
    this.#refusal = refusal
    this.#alsoConfirmedBy = alsoConfirmedBy
  }

  /** Those who were confirmed, framed; empty before. */
  get strUserSupListID(): string {
    return this.confirmed ? framed(this.confirmed) : ''
  }

  ShowListSupportUser(): void {
    this.app.questions.show(SupportUsersDialog, { users: this })
  }

  updateStaffUser(user: UserRow): void {
    const isListed = this.listUser.some(({ username }) => username === user.username)
    const refusal = this.#refusal(user) ?? (isListed ? 'User đã được chọn. Vui lòng chọn user khác.' : undefined)
    if (refusal) return this.app.alert(refusal)
    this.listUser.push({ username: user.username, fullname: user.fullname })
    if (this.#alsoConfirmedBy) this.confirmed = [...this.listUser]
  }

  /** For a colleague who has helped in fact: nobody asks whether they may. */
  include(user: Helper): void {
    if (!this.listUser.some(({ username }) => String(username).trim() === user.username.trim()))
      this.listUser.push(user)
  }

  CancelUser(username: string): void {
    this.listUser = this.listUser.filter((user) => user.username !== username)
    // Nobody left to confirm, and nobody left to credit.
    if (this.listUser.length === 0) this.confirmed = null
  }

  /** "XÁC NHẬN". False, and a text for the picker, while `typed` still names somebody who was not chosen. */
  SearchLocationSupportUserName(typed = ''): boolean {
    const name = typed.trim()
    if (name) {
      this.app.alert(`Chưa thêm "${name}". Vui lòng chọn người hỗ trợ trong danh sách hoặc xóa ô nhập.`)
      return false
    }
    this.confirmed = [...this.listUser]
    return true
  }

  /** "HỦY BỎ" */
  ClearAllSupportUser(): void {
    this.listUser = []
    this.confirmed = null
  }

  /** False, and a text for the picker, while the list is another than the confirmed one. */
  ConfirmSupportUser(): boolean {
    if (this.listUser.length === 0 || framed(this.listUser) === this.strUserSupListID) return true
    this.app.alert('Vui lòng xác nhận lại người hỗ trợ!')
    return false
  }
}
