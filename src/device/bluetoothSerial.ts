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
