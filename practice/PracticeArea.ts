import type { Hono } from 'hono'
import type { MenuRight } from '@/app/MenuRight'
import type { MenuItem } from '@/app/RootState'
import type { Settings } from '@/app/settings'
import type { Person } from './common/people'
import type { Bookings } from './common/ReceivedWork'
import type { Guide } from './guide/Guide'
import type { World } from './World'

/** All that the practice servers do for one subject. It takes part once it stands in `areas.ts`. */
export interface PracticeArea {
  /** Adds its shelves, products, stock, orders and people to the world, before anything is served. */
  prepare?(world: World): void
  /** Where two areas know one operation, the lower one in the list is asked first and may answer `pass`. */
  routes?(routes: Hono, world: World): void
  /** Every area that names a procedure books its steps, in the order of the list. One that none names is refused. */
  books?(world: World): Bookings
  /** For steps that the other areas would book wrongly: true says that this one was booked here, and here alone. */
  booksInstead?(world: World): Bookings<boolean>
  warehouseMenu?: MenuItem[]
  /** Its rows of the side bar for that person. */
  erpMenu?(person: Person, world: World): MenuRight[]
  /** Further settings of the app; `origin` is the address of these servers. */
  settings?(origin: string, world: World): SomeSettings
  /**
   * Browser scripts by the step of the online half that they stand for, "qcoutput" for "/online/#/qcoutput/P1". Each
   * exports `show(element, session, subject)`.
   */
  onlineSteps?: Record<string, URL>
  /** Its pages under `/practice`, one for each tool, as the world stands now. */
  guides?(world: World): Guide[]
}

export type SomeSettings = Partial<Omit<Settings, 'servers'>> & { servers?: Partial<Settings['servers']> }
