import type { App } from '@/app/App'

/** Ends a message on the link. */
const carriageReturn = 13

/**
 * Text messages over the USB serial link. Each object knows only whether it opened the link itself; the link is one
 * for the whole phone.
 */
export class zorviOTG {
  readonly #app: App
  readonly data = { isConnect: false, status: '' }
  /** Characters since the last whole message. */
  #pending = ''

  constructor(app: App) {
    this.#app = app
  }

  /**
   * Opens the link, anew when it is open. Every message that arrives goes to `listenRead`. `readFailed` hears of a
   * link that breaks later. Both hear nothing once the page is left; the link stays open.
   */
  async connect(listenRead: (message: string) => void, readFailed: (error: unknown) => void = () => {}): Promise<true> {
    const { usbSerial } = this.#app.device
    await usbSerial.requestPermission()
    this.data.status = 'Yêu cầu kết nối thành công'
    // Half a message of a link that broke must not spoil the first of the new one.
    this.#pending = ''
    const { life } = this.#app
    await usbSerial.open(
      9600,
      (bytes) => life.ended || this.#read(bytes, listenRead),
      (error) => life.ended || readFailed(error),
    )
    this.data.isConnect = true
    this.data.status = 'Mở kết nối thành công'
    return true
  }

  async disconnect(): Promise<unknown> {
    const answer = await this.#app.device.usbSerial.close()
    this.data.isConnect = false
    this.data.status = 'Hủy kết nối thành công'
    return answer
  }

  async writeData(text: string): Promise<true> {
    if (!this.data.isConnect) throw 'Chưa kết nối thiết bị'
    await this.#app.device.usbSerial.write(text)
    this.data.status = 'Đã gởi dữ liệu'
    return true
  }

  /** One character for each byte. A message may come in any number of pieces, and a piece may hold several. */
  #read(bytes: Uint8Array | ArrayBuffer, listenRead: (message: string) => void): void {
    for (const byte of new Uint8Array(bytes)) {
      if (byte !== carriageReturn) {
        this.#pending += String.fromCharCode(byte)
        continue
      }
      const message = this.#pending
      this.#pending = ''
      listenRead(message)
    }
  }
}
