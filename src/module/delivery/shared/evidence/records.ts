import { clockTime, day, twoDigits } from '@/lib/dates'
import { newGuid } from '@/lib/newGuid'
import { Status } from '../portal/rows'

// The online half reads these records from the device: names, fields and their order are agreed with it.

/** One step of a delivery or a warranty visit. */
export interface StatusBO {
  /** 0: the status stays; -1: a serial number. A text when it was chosen among the other statuses. */
  StatusID: number | string
  /** 0 for a warranty visit. */
  SaleOrderID: string | 0
  /** 0 on the offline pages, which know an order by its code alone. */
  DeliveryID: number
  Note?: string
  DeliveryTime?: string
  DeliveryAddress?: string
  ID: string
  UpdatedDate: string
  ImageBO?: ImageBO
}

export type ImageBO = Photo | SerialNumber

export interface Photo {
  /** The JPEG as bare Base64, or the address of its file in the photo folder, or its path where files have none. */
  ImageData: string
  /** Degrees; -2 or 0 where the device knew no position. Only on the offline pages. */
  lat?: number | string
  lng?: number | string
  DeliveryID: number
  Filename: string
  ShotTime: string
  /** The stage: 1 to 3 of a delivery, 4 to 6 of a warranty visit. */
  TypeID: number
  /** Added after the delivery was finished. */
  IsAddMore: boolean
}

interface SerialNumber {
  ImageData?: string
  DeliveryID: 0
  Filename?: undefined
  TypeID: typeof serialNumber
}

/** Status and type of a serial number's record. */
export const serialNumber = -1

/** A step that is proved by photos. */
export interface Stage {
  heading: string
  StatusID: number
  TypeID: number
}

export const deliveryStages: Stage[] = [
  { heading: '1. Hình bắt đầu đi', StatusID: Status.setOff, TypeID: 1 },
  { heading: '2. Hình tới nhà khách', StatusID: Status.arrived, TypeID: 2 },
  { heading: '3. Hình hoàn tất', StatusID: Status.delivered, TypeID: 3 },
]

export function photoTypeOf(status: number): number {
  return deliveryStages.find(({ StatusID }) => StatusID === status)?.TypeID ?? 1
}

/** The photos or serial numbers of one type; stored types may be texts. */
export function GroupByImageType<Item extends { TypeID: number }>(items: Item[], type: number): Item[] {
  return items.filter(({ TypeID }) => Number(TypeID) === type)
}

/** A photo that is taken now, without its picture. */
export function newShot(DeliveryID: number, TypeID: number, IsAddMore = false): Omit<Photo, 'ImageData'> {
  const now = new Date()
  return { DeliveryID, Filename: `${newGuid()}_${stamp(now)}.jpg`, ShotTime: now.toISOString(), TypeID, IsAddMore }
}

export function newRecord(step: Omit<StatusBO, 'ID' | 'UpdatedDate'>, ID = newGuid()): StatusBO {
  const { StatusID, SaleOrderID, DeliveryID, ImageBO, ...more } = step
  const texts = { Note: '', DeliveryTime: '', DeliveryAddress: '', ...more }
  return { StatusID, SaleOrderID, DeliveryID, ...texts, ID, UpdatedDate: new Date().toISOString(), ImageBO }
}

export function extraPhotoRecord(SaleOrderID: string, ImageBO: Photo): StatusBO {
  const { DeliveryID } = ImageBO
  return { StatusID: 0, SaleOrderID, DeliveryID, ID: newGuid(), ImageBO, UpdatedDate: new Date().toISOString() }
}

export const evidencePrefix = 'statusbofile_'

/** A scanned code may hold anything; with a "/" the file would lie in a folder where nobody looks. */
export function fileNameOf({ StatusID, SaleOrderID, DeliveryID, UpdatedDate }: StatusBO): string {
  const code = String(SaleOrderID).replace(/[^\p{L}\d-]/gu, '-')
  return evidencePrefix + [StatusID, code, DeliveryID, stamp(new Date(UpdatedDate))].join('_')
}

/** "ddMMyyyyHHmmss", local. */
function stamp(date: Date): string {
  return (day(date) + clockTime(date)).replace(/\D/g, '') + twoDigits(date.getSeconds())
}
