import { expect, vi } from 'vitest'
import { App } from '@/app/App'
import { Life } from '@/app/Life'
import type { Databases } from '@/device/database/database'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { startEngine } from '@/module/offlineapp/engine/startEngine'
import type { SentMessage } from '@/module/offlineapp/OfflineBusinessApi'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import type { WorkMessage, WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import { detail, message, shelfMove } from '@/module/whs/data/pushMessages'
import { DatabaseRecovery } from '@/module/whs/shared/gates/DatabaseRecovery'
import { StartupService } from '@/services/session/StartupService'
import { routes } from '@/shell/routes'
import { createBackend } from '@practice/backend'
import type { Fault } from '@practice/common/ReceivedWork'
import { World } from '@practice/World'
import { MemoryDevice } from './memoryDevice'

const address = 'http://practice.test'
const hour = 3_600_000
/** From a start to the end of the first pull: a dozen requests one after another, each of up to eight seconds. */
const slowestStart = 100_000

/**
 * A phone of the warehouse on a bad day, with the real app, its real databases and the practice servers. Only time is
 * fake, so the test needs fake timers. `random` gives numbers from 0 to 1, the same ones for the same day.
 */
export class UnluckyPhone {
  readonly world = new World()
  readonly #servers = createBackend(this.world)
  readonly #random: () => number
  #device = new MemoryDevice()
  readonly #databases = this.#device.databases
  #app!: App
  #page = new Life()
  /** Ends the answers of everything that the page before a reload had asked for. */
  #reloaded = () => {}
  /** How each request under way is lost. */
  readonly #underWay = new Set<() => void>()
  /** Every request with its time: the same for the same day. */
  readonly trace: string[] = []
  /** The latest time that the phone's clock has shown. */
  #latest = 0
  /** What the phone should never do. */
  readonly #faults: string[] = []
  #atWork = 0
  /** Nothing can be written to the databases. */
  diskFull = false
  /** All that pages queued, in order; what was queued together stands together. */
  readonly #work: { messages: WorkMessage[]; stored: boolean | 'unknown' }[] = []

  constructor(random: () => number) {
    this.#random = random
    const session = this.world.signIn(this.world.users.get('1001')!)
    this.#device.content.set('data/userdata/user.txt', JSON.stringify(session))
    this.#device.dialogs.confirm = async () => (random() < 0.8 ? 1 : 2)
  }

  /** Starts the app anew, as after a crash: nothing of the old one goes on. */
  async reload(): Promise<void> {
    this.#reloaded()
    const life = new Life()
    this.#reloaded = () => life.end()
    const old = this.#device
    this.#device = Object.assign(new MemoryDevice(), {
      localStorage: old.localStorage,
      protectedStorage: old.protectedStorage,
      content: old.content,
      dialogs: old.dialogs,
      networkType: old.networkType,
      databases: this.#endingWith(life, this.#databases),
    })
    this.#device.services['InternetChecker.CheckInternet'] = () => (this.#device.networkType === 'none' ? 'FAIL' : 'OK')
    const settings = await (await this.#servers.request(address + '/settings.json')).json()
    // Its requests would take random numbers from the work, and days of two releases couldn't be compared.
    delete settings.uploadErrorLog
    const pushes = { open: 0 }
    const pages = { open: () => {}, replace: () => {}, back: () => {}, mayLeave: async () => true }
    this.#app = new App({
      device: this.#device,
      settings,
      pages,
      fetch: (url, init) => whileAlive(life, () => this.#fetch(String(url), init ?? {}, pushes)),
    })
    this.#app.use(StartupService).InitStartup()
    this.open('/whs')
    this.#device.fire('ready')
  }

  open(path: string): void {
    this.#page.end()
    this.#page = new Life()
    this.#app.root.currentpath = path
    startEngine(this.#app, this.#page, routes.find((route) => route.path === path)!.database!)
  }

  setNetwork(on: boolean): void {
    this.#device.networkType = on ? 'wifi' : 'none'
    this.#device.fire(on ? 'online' : 'offline')
    if (!on) for (const lose of this.#underWay) lose()
  }

  /** The clock is put right, or loses its time with the battery. */
  moveClock(hours: number): void {
    this.#latest = Math.max(this.#latest, Date.now())
    vi.setSystemTime(Date.now() + hours * hour)
  }

  expect(fault: Fault): void {
    this.world.received.faults.push(fault)
  }

  /** Ten messages at a time, or one. */
  sendByList(on: boolean): void {
    this.#app.root.UserPushMessageByList = this.#app.root.StorePushMessageByList = on ? ',-1,' : ''
  }

  recover(): void {
    void this.#app.use(DatabaseRecovery).offer({ question: '?', noAnswer: 'silent' })
  }

  /** Moves goods from reserve to shelf and queues that: `count` actions, stored together. */
  work(count: number): void {
    const work = {
      messages: Array.from({ length: count }, () => this.#replenishment()),
      stored: 'unknown' as boolean | 'unknown',
    }
    this.#work.push(work)
    this.#app
      .use(OfflineAppService)
      .PushMessageMulti(work.messages)
      .then(
        () => (work.stored = true),
        () => (work.stored = false),
      )
  }

  /** Timer by timer: fake time stands still while anything takes real time, so the machine's speed decides nothing. */
  async pass(ms: number): Promise<void> {
    let isOver = false
    setTimeout(() => (isOver = true), ms)
    for (;;) {
      for (let quiet = 0; quiet < 3; quiet = this.#atWork ? 0 : quiet + 1) await new Promise(setImmediate)
      if (isOver) return
      vi.advanceTimersToNextTimer()
    }
  }

  async #real<T>(work: Promise<T>): Promise<T> {
    this.#atWork++
    return work.finally(() => this.#atWork--)
  }

  /** Back on good Wi-Fi, long enough for everything that can be sent. */
  async comeToRest(): Promise<void> {
    this.world.received.faults.length = 0
    this.diskFull = false
    this.setNetwork(true)
    await this.reload()
    await this.pass(slowestStart)
    // What was refused three times is tried again some hours after it was queued, by the clock as it stood then.
    vi.setSystemTime(Math.max(this.#latest, Date.now()) + 8 * hour)
    for (let tries = 0; tries < 100 && (await this.#app.use(OfflineAppService).CheckPushData()) > 0; tries++)
      await this.pass(5_000)
    await this.reload()
    await this.pass(slowestStart)
  }

  /** Every action was booked once, whole and in its turn, or waits for people; and the phone's data is that of the server. */
  async check(): Promise<void> {
    expect(this.#faults).toEqual([])
    expect(await this.#app.use(OfflineAppService).CheckPushData(), 'messages that could be sent').toBe(0)
    const { messages } = this.world.received
    const booked = messages.filter(({ refusal }) => refusal === undefined).map(({ message }) => message)
    for (const { messages: queued, stored } of this.#work) {
      const copies = await Promise.all(queued.map((work) => this.#copies(work, booked)))
      // When the app died while it stored them, they are there all the same or not at all.
      const expected = stored === 'unknown' ? copies.some((found) => found.length > 0) : stored
      expect(copies, queued.map(({ message }) => message.ID).join()).toEqual(
        queued.map(({ messagedetail }) => (expected ? [steps(messagedetail)] : [])),
      )
    }
    const refused = new Set(
      messages.filter(({ refusal }) => refusal !== undefined).map(({ message }) => message.messagePush.ID),
    )
    const inTurn = booked.map(({ messagePush }) => messagePush.ID).filter((id) => !refused.has(id))
    expect(inTurn).toEqual(
      this.#work
        .flatMap(({ messages: queued }) => queued.map(({ message }) => message.ID))
        .filter((id) => inTurn.includes(id)),
    )
    const { data } = await this.#app
      .use(SQLiteHelperService)
      .warehouse.select(
        'SELECT LOCATIONID, PRODUCTID, BATCHNO, QUANTITY FROM WHS_LOCATION_INSTOCK ORDER BY 1, 2, 3',
        [],
      )
    expect(data).toEqual(
      this.world.warehouse.stock
        .map(({ location, product, batch, quantity }) => ({
          LOCATIONID: location.id,
          PRODUCTID: product.id,
          BATCHNO: batch,
          QUANTITY: quantity,
        }))
        .sort(
          (one, other) =>
            one.LOCATIONID - other.LOCATIONID ||
            one.PRODUCTID.localeCompare(other.PRODUCTID) ||
            one.BATCHNO.localeCompare(other.BATCHNO),
        ),
    )
  }

  /** The steps of a queued action, once for each place where it is: booked by the server, waiting on the phone. */
  async #copies({ message: { ID } }: WorkMessage, booked: SentMessage[]) {
    const waiting = await this.#app.use(OfflineAppService).GetPushData(ID)
    const found = booked
      .filter(({ messagePush }) => messagePush.ID === ID)
      .map(({ messagePushDetails }) => messagePushDetails)
    return [...found, ...(waiting ? [waiting.details] : [])].map(steps)
  }

  #replenishment(): WorkMessage {
    const reserve = this.world.warehouse.stock.filter(({ location }) => location.area.symbol === 'R/1488')
    const from = reserve[Math.floor(this.#random() * reserve.length)]!
    const to = this.world.warehouse.stock.find(
      ({ location, product }) => product === from.product && location.area.kind === 'pick',
    )!
    const move = (quantity: number) =>
      detail(
        'WHS.WHS_PAPRODUCT_CHANGELOCATION',
        'Châm hàng',
        shelfMove({
          V_EXPIREDDATE: from.expires,
          V_PRODUCTID: from.product.id,
          V_QUANTITY: quantity,
          V_SUGGESTEDLOCATIONID: from.location.id,
          V_SUGGESTEDQUANTITY: quantity,
          V_PUTAWAYUSER: 1001,
          V_FROMLOCATIONID: from.location.id,
          v_TOLOCATIONID: to.location.id,
          V_ROOTPRODUCTID: from.product.id,
          V_INVENTORYSTATUSID: 1,
          V_SUPPORTUSERIDLIST: ',',
          V_ACTIONTYPE: 8,
          V_REASON: 0,
        }),
      )
    return message(
      'Châm hàng',
      Array.from({ length: 1 + Math.floor(this.#random() * 3) }, () => move(1)),
    )
  }

  /** What a database has begun is finished, but nobody hears of it after the end, and nothing more is begun. */
  #endingWith(life: Life, databases: Databases): Databases {
    const whileOpen = <T>(work: () => Promise<T>) => whileAlive(life, () => this.#real(work()))
    const written = <T>(write: () => Promise<T>) =>
      whileOpen(() => (this.diskFull ? Promise.reject(new Error('database or disk is full')) : write()))
    return {
      exists: (name) => whileOpen(() => databases.exists(name)),
      open: async (name, key) => {
        const database = await whileOpen(() => databases.open(name, key))
        return {
          run: (statement) =>
            statement.sql.startsWith('SELECT')
              ? whileOpen(() => database.run(statement))
              : written(() => database.run(statement)),
          batch: (statements) => written(() => database.batch(statements)),
          batchIf: (condition, statements) => written(() => database.batchIf(condition, statements)),
          tryBatch: (statements) => written(() => database.tryBatch(statements)),
        }
      },
      replace: (name, content, keep) => written(() => databases.replace(name, content, keep)),
      whenTaken: () => {},
    }
  }

  /** Requests and answers take their time, and are lost with the network or when the app gives up. */
  async #fetch(url: string, init: RequestInit, pushes: { open: number }): Promise<Response> {
    if (this.#device.networkType === 'none') throw new TypeError('no network')
    const push = url.includes('/PushData')
    if (push && ++pushes.open > 1) this.#faults.push('two pushes at the same time')
    this.trace.push(`${Date.now()} ${new URL(url).pathname}`)
    // Not `AbortSignal.any`: Node may collect such a signal before it fires.
    const givenUp = new AbortController()
    const lose = () => givenUp.abort()
    const lost = new Promise<never>((_, reject) => (givenUp.signal.onabort = () => reject(new TypeError('no answer'))))
    this.#underWay.add(lose)
    init.signal?.addEventListener('abort', lose)
    try {
      return await Promise.race([this.#answer(url, init, givenUp.signal), lost])
    } finally {
      this.#underWay.delete(lose)
      if (push) pushes.open--
    }
  }

  async #answer(url: string, { method, headers, body }: RequestInit, givenUp: AbortSignal): Promise<Response> {
    const travel = () => new Promise((arrive) => setTimeout(arrive, this.#random() ** 4 * 4_000))
    await travel()
    // What nobody waits for any more arrives all the same, or never.
    if (givenUp.aborted && this.#random() < 0.5) return new Promise(() => {})
    const slow = url.includes('/PushData') && this.world.received.faults[0] === 'slow'
    const answer = this.#servers.request(url, { method, headers, body }) as Promise<Response>
    const reply = await (slow ? answer : this.#real(answer))
    await travel()
    return reply
  }
}

/** An app that has died asks for nothing and hears nothing. */
function whileAlive<T>(life: Life, work: () => Promise<T>): Promise<T> {
  return life.ended ? new Promise(() => {}) : life.hold(work())
}

/** The steps of a message without what the queue adds. */
function steps(details: WorkMessageDetail[]) {
  return details.map(({ ID, ACTION, STORENAME, PARAM, PARAM_OUT, EXEC_TYPE }) => ({
    ID,
    ACTION,
    STORENAME,
    PARAM,
    PARAM_OUT,
    EXEC_TYPE,
  }))
}
