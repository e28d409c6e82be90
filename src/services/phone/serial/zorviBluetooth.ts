/*
 * Guards the phone's Bluetooth serial plugin with a connection state of its own. Calls that need
 * no link go through `#service`, which demands the plugin; those that need one go through
 * `#connected`, which checks `isConnect` first. `connectDevice` therefore has to succeed before
 * anything is written or read, and `disconnect` makes room for the next device.
 */
import type { App } from '@/app/App'
import type { BluetoothDeviceRecord } from '@/device/bluetoothSerial'

const noService = 'Chưa khởi tạo bluetooth'
const noConnection = 'Không có kết nối với thiết bị.'

/** Text messages over Bluetooth, with one device at a time. */
export class zorviBluetooth {
  readonly #app: App
  readonly statusConnect: { isConnect: boolean; deviceConnect: Partial<BluetoothDeviceRecord> } = {
    isConnect: false,
    deviceConnect: {},
  }

  constructor(app: App) {
    this.#app = app
  }

  /**
   * `async` matters here: what `#service` throws reaches the caller as a rejection, not as an
   * exception at the call.
   */
  async getListPaired(): Promise<BluetoothDeviceRecord[]> {
    return this.#service().list()
  }

  async discoverUnpaired(): Promise<BluetoothDeviceRecord[]> {
    return this.#service().discoverUnpaired()
  }

  /** Every line that arrives goes to `listenData`; without it nothing is listened to until `readData`. */
  async connectDevice(
    device: Partial<BluetoothDeviceRecord> | null,
    listenData?: (message: string) => void,
  ): Promise<unknown> {
    // The texts are thrown as bare strings, so a caller gets the message itself and finds no
    // `message` property on it.
    if (!device?.address) throw 'Địa chỉ thiết bị không đúng định dạng'
    if (this.statusConnect.isConnect) throw 'Đã kết nối với một thiết bị'
    const service = this.#service()
    this.statusConnect.deviceConnect = device
    const answer = await service.connect(device.address)
    // Set only once the plugin has answered, so a refused connection can be tried again. It must
    // come before `readData`, which would otherwise reject with `noConnection`.
    this.statusConnect.isConnect = true
    if (listenData) await this.readData(listenData)
    return answer
  }

  async disconnect(): Promise<unknown> {
    // The state is cleared after the plugin's answer; when closing fails, the link still counts as
    // connected.
    const answer = await this.#connected().disconnect()
    this.statusConnect.isConnect = false
    this.statusConnect.deviceConnect = {}
    return answer
  }

  async writeData(text: string): Promise<unknown> {
    if (!text) throw 'Dữ liệu không rỗng'
    return this.#connected().write(text)
  }

  async readData(listenData: (message: string) => void): Promise<unknown> {
    return this.#connected().subscribe('\n', listenData)
  }

  async stopReadData(): Promise<unknown> {
    return this.#connected().unsubscribe()
  }

  /** Bluetooth is switched on. */
  async checkBluetooth(): Promise<boolean> {
    return this.#service().isEnabled()
  }

  async enableBluetooth(): Promise<unknown> {
    return this.#service().enable()
  }

  #service() {
    const { bluetoothSerial } = this.#app.device
    if (!bluetoothSerial.present) throw noService
    return bluetoothSerial
  }

  #connected() {
    if (!this.statusConnect.isConnect) throw noConnection
    return this.#service()
  }
}
