import { effectScope, markRaw } from 'vue'
import type { Device } from '@/device/Device'
import type { Tone } from '@/device/dialogs/dialogs'
import { Busy } from './Busy'
import { Configuration } from './Configuration'
import { ErrorLogService } from './ErrorLogService'
import { Http } from './Http'
import { Life } from './Life'
import { LoadingBar } from './LoadingBar'
import { LocalStorage } from './LocalStorage'
import { OverflowingStore } from './OverflowingStore'
import type { Pages } from './pages'
import { Popups } from './Popups'
import { Questions } from './Questions'
import { RoomForWork } from './RoomForWork'
import { RootState } from './RootState'
import { SecretsApart } from './SecretsApart'
import type { Settings } from './settings'

export interface AppParts {
  device: Device
  settings: Settings
  pages: Pages
  /** How requests leave; the browser's own unless a test gives another. */
  fetch?: typeof fetch
}

/** Everything that a screen may use. Built once at start and passed on; no module keeps state of its own. */
export class App {
  readonly device: Device
  readonly settings: Settings
  readonly pages: Pages
  readonly fetch: typeof fetch
  readonly config: Configuration
  readonly root = new RootState()
  readonly popups = new Popups()
  readonly working = new Busy()
  readonly loadingBar = new LoadingBar()
  /** Never refuses a write: what a phone has no room for is known until the app closes. */
  readonly $localstorage: LocalStorage
  /** For the few texts that must not be lost with the app: a write without room throws. */
  readonly savedStorage: LocalStorage
  readonly http = new Http(this)
  readonly errorLog: ErrorLogService
  /** How long this app is in use: a page's own ends with the page. Parts of a screen take their timers from it. */
  readonly life = new Life()
  readonly questions = new Questions(this.life)
  readonly #services = new Map<unknown, unknown>()

  constructor({ device, settings, pages, fetch = globalThis.fetch.bind(globalThis) }: AppParts) {
    markRaw(this)
    this.device = device
    this.settings = settings
    this.pages = pages
    this.fetch = fetch
    this.config = new Configuration(settings)
    const stored = new RoomForWork(this, new SecretsApart(device.localStorage, device.protectedStorage))
    this.$localstorage = new LocalStorage(new OverflowingStore(stored))
    this.savedStorage = new LocalStorage(stored)
    this.errorLog = new ErrorLogService(this)
  }

  /** The app's one instance of a service, made when it is first asked for. What it watches doesn't end with the page that asked. */
  use<Service>(Service: new (app: App) => Service): Service {
    if (!this.#services.has(Service))
      this.#services.set(Service, markRaw(effectScope(true).run(() => new Service(this)) as object))
    return this.#services.get(Service) as Service
  }

  /** Tells the worker something, as a refusal or failure unless `tone` says otherwise. Does not wait for the answer. */
  alert(message: string, tone?: Tone): void {
    void this.tell(message, tone)
  }

  /** The same for a step that comes after the reading. */
  tell(message: string, tone: Tone = 'refusal'): Promise<void> {
    return this.device.dialogs.alert({ title: 'Thông báo', message: String(message), button: 'OK', tone })
  }

  /** Asks the worker; true for "Đồng ý", false for anything else. */
  async confirm(message: string): Promise<boolean> {
    return (await this.choose(message)) === true
  }

  /** For a question whose "Bỏ qua" does something too: null when the worker has closed it without an answer. */
  async choose(message: string): Promise<boolean | null> {
    const buttons = ['Đồng ý', 'Bỏ qua']
    const pressed = await this.device.dialogs.confirm({ title: 'Thông báo', message, buttons })
    return pressed === 1 || (pressed === 2 ? false : null)
  }

  /** Covers the page until `work` has ended, on every way out, or `life` has. `text` says what is waited for. */
  async busy<T>(work: Promise<T> | (() => Promise<T>), text?: string, life = this.life): Promise<T> {
    const end = this.working.begin(text)
    const takeBack = life.atEnd(end)
    try {
      return await (typeof work === 'function' ? work() : work)
    } finally {
      end()
      takeBack()
    }
  }

  /**
   * The app as one page sees it. What the page waits for, its cover and its dialogs end with the page,
   * so no late answer acts on the page that follows.
   */
  forPage(): PageApp {
    const life = new Life()
    const own: Partial<PageApp> = {
      life,
      leave: () => life.end(),
      device: new Proxy(this.device, { get: (device, capability) => life.bind(Reflect.get(device, capability)) }),
      http: life.bind(this.http),
      use: (Service) => life.bind(this.use(Service) as object) as never,
      tell: (message, tone) => life.hold(this.tell(message, tone)),
      confirm: (message) => life.hold(this.confirm(message)),
      choose: (message) => life.hold(this.choose(message)),
      busy: (work, text) => this.busy(work, text, life),
      questions: new Questions(life, this.questions.open),
    }
    return new Proxy(this as unknown as PageApp, {
      get: (app, key) => {
        if (Object.hasOwn(own, key)) return own[key as keyof PageApp]
        const value: unknown = Reflect.get(app, key, app)
        return typeof value === 'function' ? value.bind(app) : value
      },
    })
  }
}

/** What `forPage` gives. A screen doesn't compile with the app itself, whose `life` it would end. */
export interface PageApp extends App {
  /** The page is left. */
  leave(): void
}
