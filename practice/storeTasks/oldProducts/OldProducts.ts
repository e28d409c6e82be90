/*
 * Builds the sample of returned devices and keeps their state while the exercise runs. Devices are
 * made from their index alone, which spreads models, states, warranties and photos over them. The
 * routes change the devices directly and then call moveOn, which derives the next state from the
 * number of photos.
 */
import { Status, type PhotoRow, type SavedAccessory } from '@/module/oldproduct/shared/records'

export interface Device {
  id: number
  name: string
  category: number
  /** Both padded, as the server's columns are. */
  code: string
  imei: string
  price: number
  warranty: string
  status: number
  /** 0: not saved yet. */
  scratches: number
  accessoryText: string
  accessories: SavedAccessory[]
  photos: PhotoRow[]
  /** Of the last rejection. */
  reason: string
}

export const siteId = 3
export const photoFolder = 'may-cu/Mobile'
export const accessories = ['Sạc', 'Cáp', 'Hộp'].map((ACCESSORIESNAME, index) => ({
  ACCESSORIESID: index + 1,
  ACCESSORIESNAME,
}))

const models = [
  { name: 'Điện thoại Sao Mai S9', category: 42, price: 4_590_500 },
  { name: 'Laptop Trường Sơn 14', category: 44, price: 11_290_000 },
  { name: 'Máy tính bảng Hạ Long 10', category: 522, price: 3_150_000 },
  { name: 'Tivi Cửu Long 43 inch', category: 1942, price: 6_400_000 },
  { name: 'Loa kéo Đồng Tháp', category: 1, price: 990_000 },
]

const { lacksInfo, awaitsReview, approved, inTransit, rejected, lacksPhotos } = Status
/** Twice each; all devices after them lack photos. */
const firstStatuses = [lacksInfo, awaitsReview, approved, inTransit, rejected].flatMap((status) => [status, status])

/** The shop's returned devices. */
export class OldProducts {
  readonly devices = Array.from({ length: 25 }, (_, index) => sampleDevice(index))
  readonly verdicts: { imei: string; isApproved: boolean; comment: string; faulty: number[]; user: string }[] = []
  /**
   * Above the ids of the sample photos, which end below 100, so the ids counted up from here are
   * new.
   */
  lastPhotoId = 1000

  byId(id: number | string): Device | undefined {
    return this.devices.find((device) => device.id === Number(id))
  }

  /**
   * Only the stored values are trimmed, so the caller must pass both codes without padding.
   * Devices five places apart share a product code; the IMEI tells them apart.
   */
  byCodes(code: string, imei: string): Device | undefined {
    return this.devices.find((device) => device.code.trim() === code && device.imei.trim() === imei)
  }

  /** After a change of its state or photos. One that is approved or on its way stays so. */
  moveOn(device: Device): void {
    // A device that lacked information or was rejected also moves: with four photos it awaits
    // review again, with three it lacks photos.
    if (device.status !== approved && device.status !== inTransit)
      device.status = device.photos.length < 4 ? lacksPhotos : awaitsReview
  }
}

function sampleDevice(index: number): Device {
  // Indexes 0 to 9 take the prepared states in pairs; from 10 on the lookup finds nothing and the
  // device lacks photos.
  const status = firstStatuses[index] ?? lacksPhotos
  const isKnown = status !== lacksInfo
  // Among devices that lack photos, index 10 gets slot 1, index 11 slots 1 and 3, and index 12
  // none. Without information there are no photos; the other states have all four.
  const slots = !isKnown ? [] : status === lacksPhotos ? [1, 3].slice(0, index % 3) : [1, 2, 3, 4]
  return {
    id: 2201 + index,
    ...models[index % models.length]!,
    code: `013149100${index % models.length}  `,
    imei: `${356220000000001 + index} `,
    warranty: index % 4 === 3 ? '' : `Còn ${(index % 9) + 3} tháng`,
    status,
    scratches: isKnown ? (index % 3) + 1 : 0,
    accessoryText: isKnown ? 'Sạc' : '',
    accessories: isKnown ? [{ ACCESSORIESID: 1, ISSELECT: 1, NOTE: null }] : [],
    photos: slots.map((slot) => ({
      IMAGEID: index * 4 + slot,
      DISPLAYORDER: slot,
      IMAGEMOBILE: `${2201 + index}-${slot}.jpg`,
    })),
    reason: status === rejected ? 'Máy thiếu phụ kiện' : '',
  }
}
