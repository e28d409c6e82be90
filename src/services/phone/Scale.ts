import type { App } from '@/app/App'
import { isUnreachable } from '@/device/httpDevices'
import { StoreBox, type LinuxPrinter } from './StoreBox'

/** A scale of a store, as the logistics API lists it. */
export interface ScaleDevice {
  DEVICECONFIGID: number
  DEVICECONFIGNAME: string
  DEVICECONFIGCATEGORY: string
  /** Its address on the store's network. */
  CONNECTIONADDRESS: string
}

/** What came of one reading. */
export type Reading = (
  | { outcome: 'weight'; kilograms: number }
  /** There is nothing to ask: the store has no print box, or no scale was chosen. */
  | { outcome: 'noBox' }
  | { outcome: 'noScale' }
  /** refused: the scale answered why not. failed: nobody answered. senderFailed: the sender of iOS did not get through. */
  | { outcome: 'refused' | 'failed' | 'senderFailed'; message: string }
) & {
  /** The scale shows less than nothing. */
  isMinus?: boolean
}

/** Local-storage keys of the store's print box and of the chosen scale, each with the row itself. */
export const FirstLinuxPrint = 'FirstLinuxPrint'
export const DiGiIP = 'DiGiIP'

/** Numbers by which the box knows the kinds of scales. Those below 2 are read through the sales software of a computer. */
const scaleTypes: Record<string, number> = {
  SCALESNOTTAG: 0,
  SCALESHAVETAG: 1,
  SCALESHAVETAG_LOSS: 1,
  SCALES_LOSS_CAS: 2,
  CAS_SCALE_LABEL: 2,
  CAS_ONLY_SCALE: 3,
  SCALES_DIGI3: 4,
  SCALES_DIGI4: 5,
}
const warehouseScales = ['SCALES_DIGI3', 'SCALES_DIGI4']

const emptyScale = 'Vui lòng đặt sản phẩm lên cân hoặc chọn lại cân!'
const unsteadyScale = 'Dữ liệu cân không ổn định, vui lòng thử lại!'
const unreachableScale = 'Không kết nối được với cân, vui lòng chọn lại cân!'
const unusableAnswer = 'Không thể lấy trọng lượng từ cân, Vui lòng chọn đúng cân bạn đang sử dụng!'

interface ScaleReply {
  /** 0: a reading was made. */
  responseCode?: number | string
  responseMessage?: string | null
  /** In grams. */
  weight?: number | string | null
  /** Why the sender of iOS did not get through. */
  Message?: string | null
}

/** The chosen scale of the store, read through its print box. */
export class Scale {
  constructor(readonly app: App) {}

  get hasBox(): boolean {
    return this.#box !== null
  }

  keepBox(box: LinuxPrinter): void {
    this.app.$localstorage.setObject(FirstLinuxPrint, box)
  }

  get chosen(): ScaleDevice | null {
    return this.app.$localstorage.getObject<ScaleDevice>(DiGiIP)
  }

  choose(scale: ScaleDevice): void {
    this.app.$localstorage.setObject(DiGiIP, scale)
  }

  async read({ acceptZero = false } = {}): Promise<Reading> {
    const box = this.#box
    if (!box) return { outcome: 'noBox' }
    const scale = this.chosen
    if (!scale) return { outcome: 'noScale' }
    const scaleType = scaleTypes[scale.DEVICECONFIGCATEGORY]
    const request = { apiSecretKey: this.app.settings.scaleServiceKey, scaleIp: scale.CONNECTIONADDRESS, scaleType }
    let reply: unknown
    try {
      reply = await this.app.use(StoreBox).post(box, 'scale', request)
    } catch (error) {
      return { outcome: 'failed', message: unreadText(error, scaleType) }
    }
    return this.#judge(reply ?? {}, scale.DEVICECONFIGCATEGORY, acceptZero)
  }

  get #box(): LinuxPrinter | null {
    return this.app.$localstorage.getObject<LinuxPrinter>(FirstLinuxPrint)
  }

  #judge(reply: ScaleReply, category: string, acceptZero: boolean): Reading {
    const { responseCode, weight } = reply
    const reason = reply.responseMessage ?? ''
    const isMinus =
      responseCode === -1 && reason === 'java.net.ConnectException: Connection refused (Connection refused)'
    const refused = (message: string): Reading => ({ outcome: 'refused', message, isMinus })
    if (this.app.root.OSId === 1 && reply.Message?.trim()) {
      const message =
        'Không thể lấy trọng lượng từ cân. \n 1. Đảm bảo máy chính đang được mở .\n' +
        ` 2. Vui lòng chọn đúng cân bạn đang sử dụng.\n(${reply.Message})`
      return { outcome: 'senderFailed', message, isMinus }
    }
    const isWarehouseScale = warehouseScales.includes(category)
    if (isWarehouseScale ? String(responseCode) !== '0' : responseCode !== 0) {
      if (isWarehouseScale) {
        if (reason.includes('ZeroWeightException') && !acceptZero) return refused(emptyScale)
        if (reason.includes('NotStableException')) return refused(unsteadyScale)
        if (reason.includes('SocketTimeoutException')) return refused(unreachableScale)
      }
      this.app.errorLog.AddErrorLocal('Lỗi lấy dữ liệu cân. Không đúng định dạng', JSON.stringify(reply), '')
      return refused(reason || unusableAnswer)
    }
    const grams = weight === null || weight === '' ? Number.NaN : Number(weight)
    if (Number.isNaN(grams)) return refused(unsteadyScale)
    if (grams < 0 || (grams === 0 && !acceptZero)) return refused(emptyScale)
    return { outcome: 'weight', kilograms: grams / 1000, isMinus }
  }
}

function unreadText(error: unknown, scaleType: number | undefined): string {
  if (scaleType !== undefined && scaleType < 2) {
    return isUnreachable(error)
      ? 'Không kết nối được cân. Vui lòng mở máy chính và mở phần mềm bán hàng !'
      : 'Không thể lấy trọng lượng từ cân. \n 1. Đảm bảo phần mềm bán hàng đang được mở .\n' +
          ' 2. Vui lòng chọn đúng cân bạn đang sử dụng.'
  }
  return isUnreachable(error) ? 'Không kết nối được cân. Vui lòng thử lại!' : unusableAnswer
}
