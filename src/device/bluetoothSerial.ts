export interface BluetoothDeviceRecord {
  address: string
  name?: string
}

/** A serial link over Bluetooth, to one device at a time. */
export interface BluetoothSerial {
  /** The phone offers such links at all. */
  present: boolean
  list(): Promise<BluetoothDeviceRecord[]>
  discoverUnpaired(): Promise<BluetoothDeviceRecord[]>
  connect(address: string): Promise<unknown>
  disconnect(): Promise<unknown>
  write(text: string): Promise<unknown>
  /** Every message that ends with `delimiter` goes to `received`; a second subscription replaces the first. */
  subscribe(delimiter: string, received: (message: string) => void): Promise<unknown>
  unsubscribe(): Promise<unknown>
  isEnabled(): Promise<boolean>
  enable(): Promise<unknown>
}

/** The serial service that most modules offer, with what is written to it and what it tells. */
const uart = {
  service: '6e400001-b5a3-f393-e0a9-e50e24dcca9e',
  written: '6e400002-b5a3-f393-e0a9-e50e24dcca9e',
  told: '6e400003-b5a3-f393-e0a9-e50e24dcca9e',
}

/** As far as the app uses it; the language's own types don't know it yet. */
interface Characteristic extends EventTarget {
  readonly value?: DataView
  writeValue(bytes: BufferSource): Promise<void>
  startNotifications(): Promise<unknown>
  stopNotifications(): Promise<unknown>
}
interface BluetoothDevice {
  readonly id: string
  readonly name?: string
  readonly gatt: {
    connect(): Promise<{
      getPrimaryService(id: string): Promise<{ getCharacteristic(id: string): Promise<Characteristic> }>
    }>
    disconnect(): void
  }
}

declare global {
  interface Navigator {
    readonly bluetooth?: {
      getAvailability(): Promise<boolean>
      getDevices?(): Promise<BluetoothDevice[]>
      requestDevice(wanted: { filters: { services: string[] }[] }): Promise<BluetoothDevice>
    }
  }
}

export class BrowserBluetoothSerial implements BluetoothSerial {
  readonly present = navigator.bluetooth !== undefined
  /** Found so far, by address. */
  readonly #devices = new Map<string, BluetoothDevice>()
  #link: { device: BluetoothDevice; written: Characteristic; told: Characteristic } | null = null
  #subscription = new AbortController()

  async list(): Promise<BluetoothDeviceRecord[]> {
    return this.#found((await navigator.bluetooth!.getDevices?.()) ?? [])
  }

  /** The browser itself lets the worker choose one device. */
  async discoverUnpaired(): Promise<BluetoothDeviceRecord[]> {
    return this.#found([await navigator.bluetooth!.requestDevice({ filters: [{ services: [uart.service] }] })])
  }

  async connect(address: string): Promise<string> {
    const device = this.#devices.get(address)
    if (!device) throw 'Không tìm thấy thiết bị'
    const service = await (await device.gatt.connect()).getPrimaryService(uart.service)
    this.#link = {
      device,
      written: await service.getCharacteristic(uart.written),
      told: await service.getCharacteristic(uart.told),
    }
    return 'OK'
  }

  async disconnect(): Promise<string> {
    this.#subscription.abort()
    this.#link?.device.gatt.disconnect()
    this.#link = null
    return 'OK'
  }

  async write(text: string): Promise<string> {
    await this.#linked().written.writeValue(new TextEncoder().encode(text))
    return 'OK'
  }

  async subscribe(delimiter: string, received: (message: string) => void): Promise<string> {
    const { told } = this.#linked()
    this.#subscription.abort()
    this.#subscription = new AbortController()
    const decoder = new TextDecoder()
    let pending = ''
    const read = () => {
      const messages = (pending + decoder.decode(told.value, { stream: true })).split(delimiter)
      pending = messages.pop()!
      messages.forEach((message) => received(message + delimiter))
    }
    told.addEventListener('characteristicvaluechanged', read, { signal: this.#subscription.signal })
    await told.startNotifications()
    return 'OK'
  }

  async unsubscribe(): Promise<string> {
    this.#subscription.abort()
    await this.#linked().told.stopNotifications()
    return 'OK'
  }

  isEnabled(): Promise<boolean> {
    return navigator.bluetooth!.getAvailability()
  }

  /** A page can't switch it on. */
  async enable(): Promise<never> {
    throw 'Vui lòng bật Bluetooth trong CÀI ĐẶT (SETTING)'
  }

  #found(devices: BluetoothDevice[]): BluetoothDeviceRecord[] {
    for (const device of devices) this.#devices.set(device.id, device)
    return devices.map(({ id, name }) => ({ address: id, name }))
  }

  #linked() {
    if (!this.#link) throw 'Không có kết nối với thiết bị.'
    return this.#link
  }
}
