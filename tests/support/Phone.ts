import { mkdirSync, writeFileSync } from 'node:fs'
import type { Browser, Page } from 'playwright-core'
import type { Row } from '@/device/database/database'
import type { PageFunctions } from '@/services/session/PageFunctions'
import type { startServer } from '@practice/server'
import type { World } from '@practice/World'
import { Hands, patience } from './Hands'
import { keepFilesLater } from './keepFilesLater'
import { becomeOldestBrowser } from './oldestBrowser'
import { installPageClock } from './pageClock'
import { installPageDatabase } from './pageDatabase'
import { installPageVoice } from './pageVoice'
import { refusals } from './refusals'
import { diskFull, queuesWork } from './storageFault'
import { unsentWork } from './unsentWork'

type Server = Awaited<ReturnType<typeof startServer>>

const phoneScreen = { width: 360, height: 740 }
export const handheldScreen = { width: 320, height: 533 }

/** The browser reports this of a server's markup while the app cleans it, before anything is shown. */
export const cleanedMarkup = /inline (style|event handler) (because it )?violates/

interface SignIn {
  user?: string
  /** Absent: the user's own. */
  store?: number
  /** What the user is handed over to, a route name such as "whs"; an empty list lets the app decide; absent: home. */
  module?: string | []
}

/** The built app on a device of its own, with a camera, a position and a voice, in front of the practice servers. */
export class Phone extends Hands {
  /** What went wrong on the page without stopping the test. */
  readonly problems: string[] = []
  /** Every text that the app has spoken. */
  readonly spoken: string[] = []
  readonly address: string
  /** The built app as the server hands it out, by file name; changed, it is a newer release. */
  readonly files: Server['files']
  readonly #expected: RegExp[] = [
    /ERR_INTERNET_DISCONNECTED/,
    // A page that is left cuts off its download of the database engine, whose loader says so.
    /wasm streaming compile failed: TypeError: (Failed to fetch|WebAssembly compilation aborted)/,
    /falling back to ArrayBuffer instantiation|both async and sync fetching of the wasm failed/,
  ]

  static async open(browser: Browser, server: Server, world: World): Promise<Phone> {
    const context = await browser.newContext({
      viewport: phoneScreen,
      hasTouch: true,
      isMobile: true,
      locale: 'vi-VN',
      permissions: ['camera', 'geolocation'],
      geolocation: { latitude: 10.8, longitude: 106.7 },
    })
    context.setDefaultTimeout(patience)
    await context.addInitScript(becomeOldestBrowser)
    // The clock comes after the database's stand-in, whose answers it has to see, and takes no notice of what is put off.
    await context.addInitScript(
      [installPageVoice, installPageDatabase, installPageClock, keepFilesLater].map((f) => `(${f})()`).join(';'),
    )
    const phone = new Phone(await context.newPage(), server, world)
    await context.exposeFunction('recordSpoken', (text: string) => void phone.spoken.push(text))
    return phone
  }

  private constructor(
    page: Page,
    { address, files }: Server,
    /** What the practice servers know; change it before the app asks. */
    readonly world: World,
  ) {
    super(page)
    this.address = address
    this.files = files
    const context = page.context()
    context.on('console', (message) => {
      if (message.type() === 'error') this.#report(`${message.text()} (${message.location().url})`)
    })
    context.on('weberror', (error) => this.#report(String(error.error().stack)))
    context.on('request', (request) => {
      const url = request.url()
      if (!url.startsWith(address) && !/^(data|blob):/.test(url)) this.#report('request to ' + url)
    })
  }

  /** Problems of this kind belong to the test. */
  expectProblem(pattern: RegExp): void {
    this.#expected.push(pattern)
  }

  /** Signs in as the online half does and opens the app. */
  async signIn({ user = '1001', store, module }: SignIn = {}): Promise<void> {
    const session = this.world.signIn(this.world.users.get(user)!, store)
    const given = [session, module].map((value) => JSON.stringify(value) ?? 'undefined').join()
    await this.page.goto(this.address + '/online')
    await this.page.evaluate(`import('/online/session.js').then(({ keepSession }) => keepSession(${given}))`)
    await this.page.goto(this.address)
    // Before its first page the app doesn't follow the address.
    await this.page.locator('main').first().waitFor({ state: 'attached' })
  }

  /** Signs in to the warehouse tools, and opens the one of this name. */
  async startTool(name: string, who: Omit<SignIn, 'module'> = {}): Promise<void> {
    await this.signIn({ ...who, module: 'whs' })
    await this.openTool(name)
  }

  /** From the menu of the warehouse tools. */
  async openTool(name: string): Promise<void> {
    const menu = this.page.getByLabel('Tìm chức năng')
    await this.see(menu)
    await this.press(name)
    await this.seeNo(menu)
    await this.seeNo(this.page.locator('.cover'))
  }

  /** Taps a notification that leads to this address. */
  async openNotification(url: string): Promise<void> {
    await this.page.evaluate(
      (url) => (window as unknown as PageFunctions).onNotification({ event: 'message', payload: { url } }),
      url,
    )
  }

  /** As when the app is killed and opened again. */
  async reload(): Promise<void> {
    await this.page.reload()
  }

  /** Not before the app's own files are on the device, so that it can be opened again. */
  async loseNetwork(): Promise<void> {
    await this.page.evaluate(() => {
      window.dispatchEvent(new Event('keepfiles'))
      return navigator.serviceWorker.ready.then(() => {})
    })
    await this.page.context().setOffline(true)
  }

  findNetwork(): Promise<void> {
    return this.page.context().setOffline(false)
  }

  /** Keeps what the page asks for there waiting. Gives what lets it go, also when it wasn't asked for until then. */
  async holdBack(address: string | RegExp): Promise<() => void> {
    let letGo = () => {}
    const waiting = new Promise<void>((resolve) => (letGo = resolve))
    await this.page.route(address, (route) => waiting.then(() => route.continue()))
    return letGo
  }

  /** The next write whose statements or values match fails with `diskFull`. A reload forgets it. */
  async failStorageOnce(pattern = queuesWork): Promise<void> {
    await this.page.evaluate((fault) => void (pageDatabase.fault = fault), { pattern, failure: diskFull })
  }

  /** To the last character. */
  async fillLocalStorage(): Promise<void> {
    await this.page.evaluate(() => {
      for (let [size, count] = [2 ** 22, 0]; size >= 1;) {
        try {
          localStorage.setItem(`other ${count++}`, 'x'.repeat(size))
        } catch {
          size /= 2
        }
      }
    })
  }

  /** Reads the database that the app has open. */
  async select(sql: string): Promise<Row[]> {
    await this.until(() => this.page.evaluate(() => pageDatabase.opened), 'an open database')
    return this.page.evaluate((sql) => pageDatabase.select(sql), sql)
  }

  /** Waits until the queue is empty: the server has all that was stored so far, and nothing will be sent again. */
  async sent(): Promise<void> {
    const waiting = unsentWork[this.page.url().includes('/deliverynevra') ? 'DeliveryApp.db' : 'OfflineApp.db']
    await this.until(async () => (await this.select(waiting)).length === 0, 'an empty queue').catch((error: Error) => {
      error.message += `; the server refused: ${JSON.stringify(refusals(this.world))}`
      throw error
    })
  }

  /** Waits until the app has spoken this. */
  hear(text: string | RegExp): Promise<void> {
    const matches = (spoken: string) => (typeof text === 'string' ? spoken.includes(text) : text.test(spoken))
    return this.until(() => this.spoken.some(matches), `the voice to say ${text}`)
  }

  /** Pictures of the page as it is, on a handheld and on a phone: `.cache/shots/NAME-320.png` and `NAME-360.png`. */
  async screenshots(name: string): Promise<void> {
    for (const screen of [handheldScreen, phoneScreen]) {
      await this.page.setViewportSize(screen)
      await this.page.screenshot({ path: `.cache/shots/${name}-${screen.width}.png`, animations: 'disabled' })
    }
  }

  /** Keeps a picture and the text of the page for whoever looks into a failure. */
  async keepTrace(test: string): Promise<void> {
    const file = '.cache/roads/' + test.replace(/[^\p{L}\p{N}]+/gu, '-')
    mkdirSync('.cache/roads', { recursive: true })
    await this.page.screenshot({ path: file + '.png' })
    writeFileSync(file + '.txt', [this.page.url(), await this.page.innerText('body'), ...this.spoken].join('\n\n'))
    console.error(`The page as it was: ${file}.png, ${file}.txt`)
  }

  close(): Promise<void> {
    return this.page.context().close()
  }

  #report(problem: string): void {
    if (!this.#expected.some((pattern) => pattern.test(problem))) this.problems.push(problem)
  }
}
