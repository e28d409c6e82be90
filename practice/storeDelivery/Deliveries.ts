import type { StatusBO } from '@/module/delivery/shared/evidence/records'
import type { DeliveryRow } from '@/module/delivery/shared/portal/rows'
import type { Notification } from '@/module/notification/shared/NotificationService'
import type { World } from '../World'
import { codeOf, driver, manager, sampleDeliveries, staff, store, type Delivery } from './sampleDeliveries'
import { statusOf } from './statuses'

/** An evidence record as it arrived. */
export interface Evidence {
  user: string
  record: StatusBO
  /** The JPEG as Base64. */
  picture?: string
}

/** The portal's deliveries of one store, and the evidence that it has got for them. */
export class Deliveries {
  all = sampleDeliveries()
  evidence: Evidence[] = []
  /** When the drivers said they would be back. */
  returns: { user: string; hours: number; minutes: number }[] = []
  /** By user. The manager's opens the manager's view. */
  notifications = new Map([
    [driver, [notification(1401, 'Bạn có đơn giao mới', codeOf(2), '')]],
    [manager, [notification(1402, 'Đơn chưa có người giao', codeOf(1), '/1')]],
  ])
  /** The lists and details aren't answered. */
  isDown = false
  readonly #world: World

  constructor(world: World) {
    this.#world = world
    for (const { UserName, FullName } of staff) {
      const rights = UserName === manager ? [{ ProjectID: 1, FunctionIDs: ',MA_Delivery_Manager,' }] : []
      world.users.set(UserName, { UserName, FullName, password: '1', StoreID: store, rights })
    }
  }

  find(code: unknown): Delivery | undefined {
    return this.all.find((delivery) => delivery.code === String(code).trim())
  }

  row(delivery: Delivery): DeliveryRow {
    return {
      ...statusOf(delivery.status)!,
      ISEXISTS: 1,
      // The portal's column has a fixed width.
      SALEORDERID: delivery.code.padEnd(20),
      DELIVERYID: delivery.id,
      DELIVERYTIME: portalDate(delivery.time),
      DELIVERYADDRESS: delivery.address,
      PRODUCTNAME: delivery.goods,
      ERPOUTPUTSTOREID: delivery.outputStore,
      ERPOUTPUTSTORENAME: this.#world.stores.get(delivery.outputStore)!.name,
      USERDELIVERY: staff
        .filter(({ UserName }) => delivery.drivers.includes(UserName))
        .map(({ UserName, FullName, phone }) => `${UserName}-${FullName}-${phone};`)
        .join(''),
      STAFFUSER: '2001-Lê Minh Khoa-0902001001;',
      CONTACTNAME: delivery.customer,
      CONTACTPHONE: delivery.phone,
      TOTALAMOUNT: delivery.amount,
      TOTALPAID: delivery.paid,
      DELIVERYUSERNOTE: delivery.driverNote,
      ERPNOTE: 'Gọi khách trước khi đi',
      COORDINATORNOTE: null,
    }
  }

  /** Two drivers may record steps of one order: one that arrives after a later one is only history. */
  setStatus(delivery: Delivery, status: number, user: string, at = new Date()): void {
    if (delivery.history.every((step) => step.at <= at)) delivery.status = status
    delivery.history.push({ at, status, user })
  }

  /** "succeed", or why the record is refused. A code that the portal doesn't know is kept for someone to look into. */
  book(evidence: Evidence): string {
    const { record, user, picture } = evidence
    if (this.evidence.some((known) => known.record.ID === record.ID)) return 'succeed'
    if (record.ImageBO?.Filename && !picture?.startsWith('/9j/')) return 'Hình không phải JPEG'
    const status = Number(record.StatusID)
    const delivery = this.find(record.SaleOrderID)
    if (delivery && status > 0) {
      if (!statusOf(status)) return 'Trạng thái không hợp lệ'
      this.setStatus(delivery, status, user, new Date(record.UpdatedDate))
      delivery.driverNote = record.Note ?? ''
      const [hour, minute, day, month, year] = (record.DeliveryTime ?? '').split(/\D/).map(Number)
      if (year) delivery.time = new Date(year, month! - 1, day, hour, minute)
    }
    this.evidence.push(evidence)
    return 'succeed'
  }
}

export function portalDate(date: Date): string {
  return `/Date(${date.getTime()}+0700)/`
}

function notification(NotifyID: number, Title: string, code: string, view: string): Notification {
  return {
    NotifyID,
    Title,
    Message: `Đơn ${code}`,
    IsReceive: false,
    RedirectURL: `#/delivery/${code}/${NotifyID}${view}`,
  }
}
