import { webService } from '@/services/servers/webServices'
import type { Photo, StatusBO } from '../evidence/records'
import { deliveryOperations } from './deliveryOperations'

/** In how long the driver will be back at the store. */
export interface TimeComeStore {
  HourComeStore: number
  MinuteComteStore: number
}

type QueuedStatus = StatusBO & Partial<TimeComeStore>

const statusQueue = 'Delivery_StatusBOList'
const photoQueue = 'Delivery_UpImageMore'
const returnTime = 'Cache_TimeComeStoreBO'

/** One kind of work that is posted in the background. */
interface Loop {
  /** Milliseconds between passes, once one has found the device offline. */
  offlineWait: number
  /** In the error log, for a pass that throws. */
  caption: string
  /** True when nothing is left to do. */
  pass(): Promise<boolean>
}

/**
 * The portal's operations, and the loops that post what waits on the device. Each call of a loop starts a chain of its
 * own, first after `wait` milliseconds, which outlives the page and never gives up.
 */
export class DeliveryService extends webService(deliveryOperations) {
  /** Keeps the time and tells the portal of it as soon as it can be reached. */
  announceReturn(time: TimeComeStore): void {
    this.app.$localstorage.setObject(returnTime, time)
    this.PosTimeComeHome(3000)
  }

  PosTimeComeHome(wait: number): void {
    this.#repeat(wait, {
      // Short: once the network is back, the driver soon leaves for the online half to send the photos.
      offlineWait: 3000,
      caption: 'Lỗi khi cập nhật thời gian về siêu thị.',
      pass: async () => {
        const time = this.app.$localstorage.getObject<TimeComeStore>(returnTime)
        if (!time) throw new Error('no time is stored')
        return this.#postReturn(time)
      },
    })
  }

  /** One record a pass; a refused one holds up those behind it, which build on its status. */
  PosStatusToServer(wait: number): void {
    const { $localstorage } = this.app
    const queued = () => $localstorage.getObject<QueuedStatus[]>(statusQueue) ?? []
    this.#repeat(wait, {
      offlineWait: 5000,
      caption: 'Lỗi khi cập nhật trạng thái.',
      pass: async () => {
        const [record] = queued()
        if (!record) return true
        if (hasReturnTime(record) && !(await this.#postReturn(record))) return false
        if (!(await this.#postStatus(record))) return false
        $localstorage.setObject(
          statusQueue,
          queued().filter(({ ID }) => ID.trim() !== record.ID.trim()),
        )
        return false
      },
    })
  }

  UpImageMore(wait: number): void {
    const { $localstorage } = this.app
    this.#repeat(wait, {
      offlineWait: 5000,
      caption: 'Lỗi khi up hình thêm - UpImageMore.',
      pass: async () => {
        const left: Photo[] = []
        for (const photo of $localstorage.getObject<Photo[]>(photoQueue) ?? [])
          if (!(await this.#postPhoto(photo))) left.push(photo)
        if (left.length > 0) $localstorage.setObject(photoQueue, left)
        else $localstorage.remove(photoQueue)
        return left.length === 0
      },
    })
  }

  /** The error log owns its queue, and keeps what the server hasn't got. */
  AddErrorToDB(wait: number): void {
    this.app.errorLog.AddErrorToDB(wait)
  }

  async #postReturn({ HourComeStore: intHour, MinuteComteStore: intMinute }: TimeComeStore): Promise<boolean> {
    const strUserName = this.app.root.user?.username
    return (await this.InsertUserAvailable({ intHour, intMinute, strUserName })) === 'succeed'
  }

  async #postStatus(record: StatusBO): Promise<boolean> {
    const strUsername = this.app.root.user?.UserName
    const objStatusBO = { ...record, DeliveryAddress: record.DeliveryAddress ?? '' }
    return (await this.UpdateStatusAndUploadImage({ strUsername, objStatusBO })) === 'succeed'
  }

  async #postPhoto(photo: Photo): Promise<boolean> {
    const answer = await this.UploadImage({
      strImageData: photo.ImageData,
      lDeliveryID: photo.DeliveryID,
      strUserName: this.app.root.user?.username,
      strFileName: photo.Filename,
      intTypeID: photo.TypeID,
      dtmShotTime: photo.ShotTime,
    })
    return answer === 'succeed'
  }

  #repeat(wait: number, loop: Loop): void {
    this.app.life.after(wait, async () => {
      if (!this.app.root.IsOnline) return this.#repeat(loop.offlineWait, loop)
      try {
        if (await loop.pass()) return
      } catch (error) {
        this.app.errorLog.AddErrorLocal(loop.caption, String(error), '')
      }
      this.#repeat(wait, loop)
    })
  }
}

function hasReturnTime(record: QueuedStatus): record is StatusBO & TimeComeStore {
  return record.HourComeStore !== undefined && record.MinuteComteStore !== undefined
}
