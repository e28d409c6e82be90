import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { failed } from '@/services/servers/failed'
import { UserService } from '@/services/servers/UserService'
import DepartmentTree from './DepartmentTree.vue'

/** Where a choice of departments is made and kept. */
export interface DepartmentPlace {
  dialog: string
  /** In local storage. */
  key: string
  /** Kept as "12:Kho,15:Giao hàng"; else as "12,15". */
  withNames: boolean
}

export const addressedDepartments: DepartmentPlace = {
  dialog: 'modalDeparmentTree',
  key: 'temp_department_selected',
  withNames: true,
}

export const searchedDepartments: DepartmentPlace = {
  dialog: 'modalDeparment',
  key: 'cache_department_selected',
  withNames: false,
}

export interface ChosenDepartment {
  id: string
  /** Empty where no names are kept. */
  name: string
}

/** The departments that are ticked in a `DepartmentTree`. They stay, also beyond the page, until they are cleared. */
export class DepartmentChoice extends Part {
  /** All that there are, as the server's HTML; empty until it has come. */
  tree = ''
  isLoading = false
  readonly #place: DepartmentPlace

  constructor(app: App, place: DepartmentPlace) {
    super(app)
    this.#place = place
  }

  get dialog(): string {
    return this.#place.dialog
  }

  /** As it is kept. */
  get text(): string {
    return this.app.$localstorage.get(this.#place.key) ?? ''
  }

  get departments(): ChosenDepartment[] {
    // A name may hold commas: only one before an id begins the next entry.
    const entries = this.text.split(this.#place.withNames ? /,(?=\d+:)/ : ',').filter(Boolean)
    return entries.map((entry) => {
      const [id = '', name = ''] = entry.split(':')
      return { id, name }
    })
  }

  /** What is ticked at "Đồng ý", none at "Bỏ chọn"; undefined when the dialog was only closed. */
  ask(): Promise<ChosenDepartment[] | undefined> {
    if (!this.tree) void this.load()
    return this.app.questions.ask(DepartmentTree, { choice: this })
  }

  keep(departments: ChosenDepartment[]): void {
    const { key, withNames } = this.#place
    this.app.$localstorage.set(key, departments.map(({ id, name }) => (withNames ? `${id}:${name}` : id)).join(','))
  }

  clear(): void {
    this.keep([])
  }

  async load(): Promise<void> {
    if (this.isLoading) return
    this.isLoading = true
    const tree = await this.app.use(UserService).getDepartment({})
    if (tree !== failed) this.tree = tree ?? ''
    this.isLoading = false
  }
}
