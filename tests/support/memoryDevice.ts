import type { BluetoothSerial } from '@/device/bluetoothSerial'
import type { Album } from '@/device/camera/album'
import type { CodeType, Scanner } from '@/device/camera/scanner'
import type { Device } from '@/device/Device'
import type { DeviceEvent } from '@/device/deviceEvents'
import type { HttpDevices } from '@/device/httpDevices'
import type { Maps } from '@/device/maps'
import type { Position } from '@/device/position'
import type { Recognition } from '@/device/recognition'
import type { Serial } from '@/device/serial'
import { FileError } from '@/device/storage/files'
import { browserFileTransfer } from '@/device/storage/fileTransfer'
import type { KeyValueStore } from '@/device/storage/keyValueStore'
import { memoryDatabases } from './memoryDatabases'

export function memoryStore(content: Record<string, string> = {}): KeyValueStore & { content: Record<string, string> } {
  return {
    content,
    getItem: (key) => (Object.hasOwn(content, key) ? content[key]! : null),
    setItem: (key, value) => void (content[key] = value),
    removeItem: (key) => void delete content[key],
  }
}

/** A phone in memory. What it was asked to show, open and run stands in its lists. */
export class MemoryDevice implements Device {
  localStorage = memoryStore()
  protectedStorage = memoryStore()
  record = { platform: 'Android', model: 'test', uuid: 'test-device', version: '14' }

  /** Texts of the alerts shown. */
  alerts: string[] = []
  /** Texts of the questions asked. */
  questions: string[] = []
  toasts: string[] = []
  /** Answers the next questions, in order; then every question gets "Đồng ý". */
  answers: number[] = []
  dialogs = {
    alert: async ({ message }: { message: string }) => void this.alerts.push(message),
    confirm: async ({ message }: { message: string }) => {
      this.questions.push(message)
      return this.answers.shift() ?? 1
    },
    toast: (text: string) => void this.toasts.push(text),
  }

  networkType = 'wifi'
  network = { type: () => this.networkType }

  version: string | Error = '2.9.10'
  appVersion = {
    read: async () => {
      if (this.version instanceof Error) throw this.version
      return this.version
    },
  }

  databases = memoryDatabases()

  /** Contents by "folder/path". */
  content = new Map<string, string | Blob>()
  files = {
    read: async (folder: string, path: string) => {
      const content = this.#file(folder, path)
      return content instanceof File ? content : new File([content], path)
    },
    write: async (folder: string, path: string, content: string | Blob) =>
      void this.content.set(`${folder}/${path}`, content),
    remove: async (folder: string, path: string) => {
      this.#file(folder, path)
      this.content.delete(`${folder}/${path}`)
    },
    exists: async (folder: string, path: string) => this.content.has(`${folder}/${path}`),
    list: async (folder: string, path: string) =>
      [...this.content.keys()]
        .filter((key) => key.startsWith(`${folder}/${path}/`))
        .map((key) => key.slice(`${folder}/${path}/`.length)),
    move: async (folder: string, from: string, to: string) => {
      this.content.set(`${folder}/${to}`, this.#file(folder, from))
      this.content.delete(`${folder}/${from}`)
    },
  }
  fileOpener = {
    open: async (folder: string, path: string, mediaType: string) => {
      this.#file(folder, path)
      this.visits.push(`${mediaType} ${folder}/${path}`)
      return `file:///${folder}/${path}`
    },
  }
  /** How downloads leave; `testApp` sends them to its servers. */
  fetch: typeof fetch = () => Promise.reject(new Error('no servers'))
  fileTransfer = browserFileTransfer(this.files, (...request) => this.fetch(...request))
  #file(folder: string, path: string) {
    const content = this.content.get(`${folder}/${path}`)
    if (content === undefined) throw new FileError(1, `no file ${path}`)
    return content
  }

  #handlers: [DeviceEvent, () => void][] = []
  #ready = false
  events = {
    on: (event: DeviceEvent, handler: () => void) => {
      if (event === 'ready' && this.#ready) handler()
      else this.#handlers.push([event, handler])
      return () => void (this.#handlers = this.#handlers.filter(([, other]) => other !== handler))
    },
  }
  /** Lets a device event happen. */
  fire(event: DeviceEvent): void {
    if (event === 'ready') this.#ready = true
    for (const [name, handler] of [...this.#handlers]) if (name === event) handler()
  }

  /** Where the window was sent, inside and outside the app; "exit" when the app was closed. */
  visits: string[] = []
  webView = {
    leaveFor: (address: string) => void this.visits.push(address),
    openOutside: (address: string) => void this.visits.push(address),
    exit: () => void this.visits.push('exit'),
    hideSplashScreen: () => {},
    fitIPhone: () => {},
  }

  contentUpdates = {
    fetch: async (_manifest: string) =>
      ({ code: 2, description: 'newest' }) as { code: number; description: string } | null,
    install: async () => null as { code: number; description: string } | null,
  }

  /** Beeps, sounds and icon numbers of notifications. */
  notices: string[] = []
  push = {
    register: async (_options: Record<string, unknown>) => 'OK' as unknown,
    beep: (times: number) => void this.notices.push(`beep ${times}`),
    play: (sound: string) => void this.notices.push(`play ${sound}`),
    setBadge: (count: number) => void this.notices.push(`badge ${count}`),
    clear: () => void this.notices.push('cleared'),
  }

  maps: Maps = { walkingDistances: async () => null, walkingRoute: async () => null }

  /** Answers of the shell's services by "service.action"; a function is called with the arguments. */
  services: Record<string, unknown> = { 'InternetChecker.CheckInternet': 'OK' }
  native = {
    exec: async (service: string, action: string, args: unknown[]): Promise<unknown> => {
      const answer = this.services[`${service}.${action}`]
      if (answer === undefined) throw `no service ${service}`
      return typeof answer === 'function' ? answer(...args) : answer
    },
  }

  /** What the camera reads next, in order; null stands for a scanner that was closed, as does an empty list. */
  codes: (string | number | null)[] = []
  /** Kinds of codes that were asked for. */
  scans: (CodeType | undefined)[] = []
  scanner: Scanner = {
    scan: async (codeType) => {
      this.scans.push(codeType)
      return this.codes.shift() ?? null
    },
  }

  picture: Blob | null = new Blob(['picture'], { type: 'image/jpeg' })
  camera = { takePicture: async () => this.picture }
  /** What the worker chooses from the album next, in order; an empty list stands for an album that was closed. */
  albumChoices: { name: string; content: Blob | Promise<Blob> }[] = []
  album: Album = {
    choosePicture: async () => {
      const chosen = this.albumChoices.shift()
      return chosen ? { ...chosen, content: Promise.resolve(chosen.content) } : null
    },
  }

  /** Texts spoken. */
  spoken: string[] = []
  speech = {
    speak: async ({ text }: { text: string }) => void this.spoken.push(text),
    stop: async () => {},
  }
  recognition: Recognition = {
    isAvailable: async () => true,
    hasPermission: async () => true,
    requestPermission: async () => 'OK',
    startListening: async () => {},
    stopListening: async () => 'OK',
    makeSound: async () => 'OK',
    makeSoundNotification: async () => 'OK',
  }

  /** Texts written to the USB link. */
  written: string[] = []
  /** Lets bytes arrive on the open USB link. */
  receive: (bytes: Uint8Array | ArrayBuffer) => void = () => {}
  usbSerial: Serial = {
    requestPermission: async () => 'OK',
    open: async (_baudRate, received) => void (this.receive = received),
    write: async (text) => void this.written.push(text),
    close: async () => 'OK',
  }
  bluetoothSerial: BluetoothSerial = {
    present: true,
    list: async () => [],
    discoverUnpaired: async () => [],
    connect: async () => 'OK',
    disconnect: async () => 'OK',
    write: async () => 'OK',
    subscribe: async () => 'OK',
    unsubscribe: async () => 'OK',
    isEnabled: async () => true,
    enable: async () => 'OK',
  }

  position: Position = { getCurrentPosition: async () => ({ latitude: 10.8, longitude: 106.7 }) }

  /** Posts to boxes on the local network, and what they answer. */
  posts: { url: string; body: unknown; timeout: number }[] = []
  boxes: (url: string, body: unknown) => unknown = () => ({ responseCode: 0 })
  httpDevices: HttpDevices = {
    post: async (url, json, timeout) => {
      const body: unknown = JSON.parse(json)
      this.posts.push({ url, body, timeout })
      const answer = await this.boxes(url, body)
      return typeof answer === 'string' ? answer : JSON.stringify(answer)
    },
  }
}
