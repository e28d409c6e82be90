import { Turns } from '@/lib/Turns'

/** The USB serial link. There is one for the whole phone. */
export interface Serial {
  /** Lets the app use the device at the other end; rejects when there is none or the worker refuses. */
  requestPermission(): Promise<unknown>
  /** Opens the link, anew when it is open. What comes in goes to `received`, in pieces of any length. */
  open(
    baudRate: number,
    received: (bytes: Uint8Array | ArrayBuffer) => void,
    failed: (error: unknown) => void,
  ): Promise<void>
  /** Texts leave in the order in which they were given. */
  write(text: string): Promise<void>
  close(): Promise<unknown>
}

/** As far as the app uses it; the language's own types don't know it yet. */
interface SerialPort {
  /** Null once the device is gone; a fresh one after each error that the link survives. */
  readonly readable: ReadableStream<Uint8Array> | null
  readonly writable: WritableStream<Uint8Array> | null
  open(options: { baudRate: number }): Promise<void>
  close(): Promise<void>
}

declare global {
  interface Navigator {
    readonly serial?: { getPorts(): Promise<SerialPort[]>; requestPort(): Promise<SerialPort> }
  }
}

export class BrowserSerial implements Serial {
  #allowed: SerialPort | null = null
  #open: SerialPort | null = null
  #reader: ReadableStreamDefaultReader<Uint8Array> | null = null
  #reading: Promise<void> = Promise.resolve()
  /** A port has one writer at a time. */
  readonly #writes = new Turns()

  async requestPermission(): Promise<void> {
    if (!navigator.serial) throw 'Thiết bị không hỗ trợ kết nối USB'
    const [known] = await navigator.serial.getPorts()
    this.#allowed = known ?? (await navigator.serial.requestPort())
  }

  async open(baudRate: number, received: (bytes: Uint8Array) => void, failed: (error: unknown) => void): Promise<void> {
    await this.close().catch(console.warn)
    const port = this.#allowed
    if (!port) throw 'Chưa kết nối thiết bị'
    await port.open({ baudRate })
    this.#open = port
    this.#reading = this.#read(port, received, failed)
  }

  write(text: string): Promise<void> {
    return this.#writes.take(() => this.#write(text))
  }

  async #write(text: string): Promise<void> {
    const writer = this.#open?.writable?.getWriter()
    if (!writer) throw 'Chưa kết nối thiết bị'
    try {
      await writer.write(new TextEncoder().encode(text))
    } finally {
      writer.releaseLock()
    }
  }

  async close(): Promise<void> {
    const port = this.#open
    this.#open = null
    await this.#reader?.cancel().catch(() => {})
    await this.#reading
    await port?.close()
  }

  async #read(
    port: SerialPort,
    received: (bytes: Uint8Array) => void,
    failed: (error: unknown) => void,
  ): Promise<void> {
    while (port.readable) {
      const reader = port.readable.getReader()
      this.#reader = reader
      try {
        for (let piece = await reader.read(); !piece.done; piece = await reader.read()) received(piece.value)
        return
      } catch (error) {
        if (port.readable) console.error(error)
        else failed(error)
      } finally {
        reader.releaseLock()
        this.#reader = null
      }
    }
  }
}
