import { mkdirSync, writeFileSync } from 'node:fs'
import { chromium, type BrowserContext, type Page } from 'playwright-core'
import { afterAll, test as base, inject } from 'vitest'
import { startServer } from '@practice/server'
import { World } from '@practice/World'

const browser = chromium.connect(inject('chromium'))
afterAll(async () => (await browser).close())

/**
 * A test with a phone: the built app on a screen of its own, with practice servers of its own. It also fails when
 * the page reports an error or asks a host that the settings don't name. The tests of a file run side by side,
 * since they mostly wait: for the page, and for the app's own timers.
 *
 *     test('picks an order', async ({ phone }) => {
 *       await phone.signIn({ module: 'whs' })
 *       await phone.page.getByText('TRANG CHỦ').waitFor()
 *     })
 */
export const test = base.extend<{ phone: Phone }>({
  phone: async ({ task }, use) => {
    const phone = await openPhone()
    await use(phone)
    if (task.result?.state === 'fail' || phone.problems.length > 0) await phone.keepTrace(task.name)
    await phone.close()
    if (phone.problems.length > 0) throw new Error('The page had problems:\n' + phone.problems.join('\n'))
  },
}).concurrent

/** The same phone for a benchmark, which closes it itself. */
export async function openPhone(world = new World()): Promise<Phone> {
  const server = await startServer({ world })
  const context = await (
    await browser
  ).newContext({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true, locale: 'vi-VN' })
  context.setDefaultTimeout(30_000)
  return new Phone(await context.newPage(), server.address, world, server.files, server.close)
}

class Phone {
  /** What went wrong on the page without stopping the test. */
  problems: string[] = []
  readonly #context: BrowserContext
  readonly #expected: RegExp[] = [/ERR_INTERNET_DISCONNECTED/]

  constructor(
    readonly page: Page,
    readonly address: string,
    /** What the practice servers know; change it before the app asks. */
    readonly world: World,
    /** The built app as the server hands it out, by file name; changed, it is a newer release. */
    readonly files: Map<string, Uint8Array<ArrayBuffer>>,
    readonly closeServer: () => Promise<unknown>,
  ) {
    this.#context = page.context()
    this.#context.on(
      'console',
      (message) => void (message.type() === 'error' && this.#report(`${message.text()} (${message.location().url})`)),
    )
    this.#context.on('weberror', (error) => this.#report(String(error.error().stack)))
    this.#context.on('request', (request) => {
      const url = request.url()
      if (!url.startsWith(address) && !/^(data|blob):/.test(url)) this.#report('request to ' + url)
    })
  }

  #report(problem: string): void {
    if (!this.#expected.some((pattern) => pattern.test(problem))) this.problems.push(problem)
  }

  async close(): Promise<void> {
    await this.#context.close()
    await this.closeServer()
  }

  /** Problems of this kind belong to the test. */
  expectProblem(pattern: RegExp): void {
    this.#expected.push(pattern)
  }

  /**
   * Signs in as the online half does and opens the app. `module`: what it hands the user over to, a route name
   * such as "whs"; an empty list lets the app decide; without one the home page stays.
   */
  async signIn({
    user = '1001',
    store,
    module,
  }: { user?: string; store?: number; module?: string | [] } = {}): Promise<void> {
    const session = this.world.signIn(this.world.users.get(user)!, store)
    await this.page.goto(this.address + '/online')
    await this.page.evaluate(
      `import('/online/session.js').then(({ keepSession }) => keepSession(${JSON.stringify(session)}, ${JSON.stringify(module)}))`,
    )
    await this.page.goto(this.address)
  }

  loseNetwork(): Promise<void> {
    return this.#context.setOffline(true)
  }

  findNetwork(): Promise<void> {
    return this.#context.setOffline(false)
  }

  /** Keeps a picture and the text of the page for whoever looks into a failure. */
  async keepTrace(test: string): Promise<void> {
    const file = '.cache/roads/' + test.replace(/[^\p{L}\p{N}]+/gu, '-')
    mkdirSync('.cache/roads', { recursive: true })
    await this.page.screenshot({ path: file + '.png' })
    writeFileSync(file + '.txt', `${this.page.url()}\n\n${await this.page.innerText('body')}`)
    console.error(`The page as it was: ${file}.png, ${file}.txt`)
  }
}
