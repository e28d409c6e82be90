import type { App } from '@/app/App'
import { Cache_DeliveryList } from '@/app/storageKeys'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { codeOf, isSameOrder, type DeliveryRow, type OrderDetail } from './portal/rows'

const lastUpdate = 'Delivery_LastUpdate'

/** The driver's deliveries as the portal last gave them, with what was changed on the device since. */
export class StoredDeliveries {
  readonly #records: PersonalRecords

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  all(): DeliveryRow[] {
    const rows = this.#records.getObject<DeliveryRow[]>(this.#key(Cache_DeliveryList))
    return Array.isArray(rows) ? rows : []
  }

  /** When the portal last gave the list. */
  updatedAt(): Date | null {
    const text = this.#records.getObject<string>(this.#key(lastUpdate))
    return text ? new Date(text) : null
  }

  find(code: string): DeliveryRow | undefined {
    return this.all().findLast(({ SALEORDERID }) => isSameOrder(SALEORDERID, code))
  }

  /** For a list that has just come from the portal. */
  replace(rows: DeliveryRow[]): void {
    this.#keep(rows)
    this.#records.setObject(this.#key(lastUpdate), new Date())
  }

  /** For a part of the list. What it lacks stays, and so does the age of the whole. */
  update(rows: DeliveryRow[]): void {
    const isNewer = ({ SALEORDERID }: DeliveryRow) => rows.some((row) => isSameOrder(row.SALEORDERID, SALEORDERID))
    this.#keep([...rows.filter(codeOf), ...this.all().filter((row) => !isNewer(row))])
  }

  append(order: OrderDetail): void {
    this.#keep([...this.all(), order])
  }

  /** Changes no other field: the row may have got newer ones than `order` has. One that the list lacks is kept whole. */
  change(order: DeliveryRow, fields: Partial<DeliveryRow>): void {
    if (!this.find(order.SALEORDERID)) return this.append({ ...order, ...fields })
    this.#keep(this.all().map((row) => (isSameOrder(row.SALEORDERID, order.SALEORDERID) ? { ...row, ...fields } : row)))
  }

  #keep(rows: OrderDetail[]): void {
    this.#records.setObject(this.#key(Cache_DeliveryList), rows)
  }

  /** Who acts as another driver works with that driver's deliveries, and finds their own again afterwards. */
  #key(key: string): string {
    const { Imposibled, user } = this.app.root
    return Imposibled ? `${key} as ${user?.username}` : key
  }
}
