import type { App } from '@/app/App'
import { newGuid } from '@/lib/newGuid'
import { EvidenceStore } from './evidence/EvidenceStore'
import { extraPhotoRecord, newRecord, newShot, photoTypeOf, type Photo, type StatusBO } from './evidence/records'
import { DeliveryService, type TimeComeStore } from './portal/DeliveryService'
import { Status, type DeliveryRow, type StatusRow, type Successor } from './portal/rows'
import { successorIn } from './StatusLists'
import { StoredDeliveries } from './StoredDeliveries'

/** A status with what the driver added to it. */
export interface StatusReport {
  /** A text when it was chosen among the other statuses. */
  StatusID: number | string
  statusName: string
  Note: string
  /** Empty unless the delivery is postponed. */
  DeliveryTime: string
  photos: Photo[]
  backAtStore: TimeComeStore | null
}

/** What of one report is on the device already, so that trying again writes only the rest. */
export interface Written {
  /** By `Filename`. */
  photos: Set<string>
  status: boolean
  /** Each record keeps its `ID` over all tries. By `Filename`; that of the status under 'status'. */
  ids: Map<string, string>
}

/**
 * Records what a driver did: first the evidence, then the row of the stored list, so that no row shows a status that
 * has no record. False: the evidence could not be written.
 */
export class StatusRecorder {
  constructor(readonly app: App) {}

  /** Moves an order on to its next status. */
  async nextStep(order: DeliveryRow, picture: Blob, statuses: StatusRow[] | null): Promise<boolean> {
    const { NEXTSTATUSID: status } = order
    const ImageBO = await this.#evidence.MoveOrCopyFile(picture, newShot(order.DELIVERYID, photoTypeOf(status)))
    if (!ImageBO || !(await this.#evidence.CreateFile(newRecord({ ...keyOf(order), StatusID: status, ImageBO }))))
      return false
    this.app.use(StoredDeliveries).change(order, {
      STATUSID: status,
      STATUSNAME: order.NEXTSTATUSNAME,
      DELIVERYUSERNOTE: '',
      ...(statuses ? successorIn(statuses, status) : usualSuccessor(status)),
    })
    return true
  }

  /** One record a photo. The first carries the status and is written last: a report that is given up changes none. */
  async report(
    order: DeliveryRow,
    report: StatusReport,
    statuses: StatusRow[] | null,
    written: Written,
  ): Promise<boolean> {
    const { StatusID, Note, DeliveryTime, backAtStore } = report
    for (const record of unwrittenRecords(order, report, written)) {
      if (!(await this.#evidence.CreateFile(record))) return false
      if (record.ImageBO?.Filename) written.photos.add(record.ImageBO.Filename)
    }
    written.status = true
    this.app.use(StoredDeliveries).change(order, {
      STATUSID: Number(StatusID),
      STATUSNAME: report.statusName,
      DELIVERYUSERNOTE: Note,
      ...(DeliveryTime && { DELIVERYTIME: DeliveryTime }),
      ...successorIn(statuses ?? [], Number(StatusID)),
    })
    if (backAtStore) this.app.use(DeliveryService).announceReturn(backAtStore)
    return true
  }

  /** A further photo of a finished order. */
  async extraPhoto(code: string, DeliveryID: number, TypeID: number, picture: Blob): Promise<boolean> {
    const photo = await this.#evidence.MoveOrCopyFile(picture, newShot(DeliveryID, TypeID, true))
    return photo !== null && this.#evidence.CreateFile(extraPhotoRecord(code, photo))
  }

  get #evidence() {
    return this.app.use(EvidenceStore)
  }
}

/** What a report still has to write, as its form is now. The status comes last, with the first of these photos. */
function unwrittenRecords(order: DeliveryRow, report: StatusReport, { photos, status, ids }: Written): StatusBO[] {
  const { StatusID, Note, DeliveryTime } = report
  const record = (name: string, step: Pick<StatusBO, 'StatusID' | 'ImageBO'>) => {
    if (!ids.has(name)) ids.set(name, newGuid())
    return newRecord({ ...keyOf(order), Note, DeliveryTime, ...step }, ids.get(name))
  }
  const unwritten = report.photos.filter(({ Filename }) => !photos.has(Filename))
  const withStatus = status ? [] : [record('status', { StatusID, ImageBO: unwritten[0] })]
  const further = status ? unwritten : unwritten.slice(1)
  return [...further.map((ImageBO) => record(ImageBO.Filename, { StatusID: 0, ImageBO })), ...withStatus]
}

function keyOf({ SALEORDERID, DELIVERYID, DELIVERYADDRESS }: DeliveryRow) {
  return { SaleOrderID: SALEORDERID, DeliveryID: DELIVERYID, DeliveryAddress: DELIVERYADDRESS ?? '' }
}

/** For a device that has never got the portal's statuses. */
function usualSuccessor(status: number): Successor {
  const then = (NEXTSTATUSID: number, NEXTSTATUSNAME: string) => ({ NEXTSTATUSID, NEXTSTATUSNAME, ISFINAL: 0 })
  if (status === Status.setOff) return then(Status.arrived, 'Tới nhà khách')
  if (status === Status.arrived) return then(Status.delivered, 'Đã giao xong')
  return then(Status.setOff, 'Bắt đầu đi giao')
}
