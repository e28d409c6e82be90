import type { App } from '@/app/App'
import type { MenuRight } from '@/app/MenuRight'
import { Cache_ImposibledMenu, Cache_Menu } from '@/app/storageKeys'
import { PersonalRecords } from './PersonalRecords'

/** What the user may open and do, as the server told it last. */
export class KeptMenus {
  readonly #records: PersonalRecords

  constructor(app: App) {
    this.#records = app.use(PersonalRecords)
  }

  /** Menus and rights of the acting user. */
  get rows(): MenuRight[] {
    return this.#records.getObject(Cache_Menu) ?? []
  }

  /** The menu by which the user acts as another person, and comes back. */
  get impersonation(): MenuRight | null {
    return this.#records.getObject(Cache_ImposibledMenu)
  }

  keep(rows: MenuRight[], impersonation?: MenuRight): void {
    this.#records.setObject(Cache_Menu, rows)
    if (impersonation) this.#records.setObject(Cache_ImposibledMenu, impersonation)
  }

  /** Another person acts. */
  forgetRows(): void {
    this.#records.remove(Cache_Menu)
  }

  forgetImpersonation(): void {
    this.#records.remove(Cache_ImposibledMenu)
  }
}
