/*
 * Puts one of two suggested rows through six replenishment screens and checks what the screens
 * offer while that put waits unsent. The tools table gives the screens one shape: a function that
 * builds the screen and returns it with its suggestion loader and a put that plays the worker's
 * steps. phone() starts an app with fixed server answers, loads the rows once and hands out load
 * and offered, which open a screen online or offline and read its list. The first two tests put
 * and then compare lists and queue; the third changes the signed-in user instead.
 */
import { expect, test } from 'vitest'
import type { App } from '@/app/App'
import type { Screen } from '@/app/Screen'
import { AddProductLocationInventory_AlphabetController } from '@/module/whs/replenishment/checkLetter/AddProductLocationInventory_AlphabetController'
import { AddProductLocationLightController } from '@/module/whs/replenishment/light/AddProductLocationLightController'
import { AddProductLocationControllerMultiple } from '@/module/whs/replenishment/multiple/AddProductLocationControllerMultiple'
import type { LineChoice } from '@/module/whs/replenishment/shared/line/LineChoice'
import type { SuggestionLoader } from '@/module/whs/replenishment/shared/start/SuggestionLoader'
import { AddProductLocationInventoryController } from '@/module/whs/replenishment/shelfCount/AddProductLocationInventoryController'
import { shelfCount } from '@/module/whs/replenishment/shelfCount/profiles'
import { AddProductLocationController } from '@/module/whs/replenishment/single/AddProductLocationController'
import { AddProductLocationInventory_StepByStepMainController } from '@/module/whs/replenishment/twoPerson/floor/AddProductLocationInventory_StepByStepMainController'
import { readTask, writeHandBack, type Outcome } from '@/module/whs/replenishment/twoPerson/handover/handoverQr'
import { settled } from '@tests/support/pass'
import { fillLocalStorage } from '@tests/support/storageFault'
import { workingApp } from '@tests/support/workingApp'
import { stepAt } from '@tests/whs/replenishment/stepAt'
import { suggestion } from '@tests/whs/replenishment/suggestion'

/**
 * The two rows differ in product and shelves, so a put of the first can be told from the second:
 * after it, a list of just Q means that P was struck out and Q was kept.
 */
const rows = [
  suggestion({ LOTID: 'P' }),
  suggestion({
    PRODUCTID: 'Q',
    FROMLOCATIONID: 4,
    FROMLOCATIONSYMBOL: 'R02-01-01',
    TOLOCATIONID: 3,
    TOLOCATIONSYMBOL: 'A01-02-01',
  }),
]
/**
 * The shelves that the multiple screen scans for the first row. That row names no shelves of its
 * own above, so these have to agree with what the suggestion helper fills in.
 */
const [from, to] = ['R01-01-01', 'A01-01-01']
/**
 * The cast skips the check whether the outcome succeeded, so a failed one shows up in the step
 * that uses the value.
 */
const valueOf = <Value>(outcome: Outcome<Value>) => (outcome as { value: Value }).value

/**
 * Shared by the three screens that work along a line of shelves. The order matters: area, then its
 * lines, then one of them. Q's target A01-02-01 also begins with A01, so choosing this line
 * doesn't single out P.
 */
function chooseLine(lines: LineChoice): void {
  lines.toggleSelection(10)
  lines.CreateLocationLine()
  lines.toggleSelectionLine('A01')
}

/** `put` moves all of the first row. */
type Tool = (app: App) => { screen: Screen; loader: SuggestionLoader; put(): Promise<void> }

/**
 * Checked with satisfies rather than annotated as a Record, so the keys keep their literal names
 * and Name becomes a union of exactly these six.
 */
const tools = {
  single(app) {
    const screen = new AddProductLocationController(app.forPage())
    async function put() {
      screen.areas.toggleSelection(10)
      screen.GetProductSelectedLocation()
      for (let scans = 0; scans < 3; scans++) screen.scans.pass()
      await screen.Accept()
    }
    return { screen, loader: screen.loader, put }
  },
  multiple(app) {
    const screen = new AddProductLocationControllerMultiple(app.forPage())
    async function put() {
      screen.areas.toggleSelection(10)
      screen.GetProductSelectedLocation()
      // This screen has two halves: the source shelf is scanned and the pick finished before
      // StartAddProduct, and after that the target shelf is scanned and the put accepted.
      await screen.stop.scan(from)
      screen.stop.scans.pass()
      await screen.ProductPickFinal()
      await screen.StartAddProduct()
      await screen.stop.scan(to)
      screen.stop.scans.pass()
      await screen.Accept()
    }
    return { screen, loader: screen.loader, put }
  },
  light(app) {
    const screen = new AddProductLocationLightController(app.forPage())
    async function put() {
      await screen.toggleSelection('')
      screen.RightChoiceLOTID()
      await screen.Accept(1)
    }
    return { screen, loader: screen.loader, put }
  },
  shelfCount(app) {
    const screen = new AddProductLocationInventoryController(app.forPage(), shelfCount)
    async function put() {
      chooseLine(screen.lines)
      screen.GetProductSelectedLocationLine()
      await screen.scanProduct('P')
      screen.BeginAddProduct()
      stepAt(screen, 'put').entry.prove()
      await screen.Accept()
    }
    return { screen, loader: screen.lines.loader, put }
  },
  checkLetter(app) {
    const screen = new AddProductLocationInventory_AlphabetController(app.forPage())
    async function put() {
      chooseLine(screen.lines)
      screen.GetProductSelectedLocationLine()
      await screen.BeginAddProduct()
      stepAt(screen, 'put').put.prove()
      await screen.Accept()
    }
    return { screen, loader: screen.lines.loader, put }
  },
  floor(app) {
    const screen = new AddProductLocationInventory_StepByStepMainController(app.forPage())
    async function put() {
      chooseLine(screen.lines)
      await screen.GetProductSelectedLocationLine()
      const { code } = stepAt(screen, 'task')
      // The test plays the second person: it reads the task out of the code that the screen shows,
      // writes the hand-back for it and feeds that to the screen as a scan. Without this the put
      // step isn't reached.
      await screen.ScanQRPicking(valueOf(writeHandBack(valueOf(readTask(code)), [], { UserName: '7' })))
      stepAt(screen, 'put').put.prove()
      await screen.Accept()
    }
    return { screen, loader: screen.lines.loader, put }
  },
} satisfies Record<string, Tool>

type Name = keyof typeof tools

/** The rows have been loaded once on the screen that saves them. What is put doesn't reach the server. */
async function phone() {
  const made = await workingApp({
    instead(url) {
      // The first match decides, and an address that matches none gets no answer from here. The
      // 502 makes sending fail, which is what keeps a put in the queue.
      if (url.includes('PushData')) return new Response('', { status: 502 })
      // Encoded three times: the body is a JSON string, which holds an object, whose ListObj is
      // JSON text again. The reader has to parse as many times to get at the rows.
      if (url.includes('CheckMinStock')) return Response.json(JSON.stringify({ ListObj: JSON.stringify(rows) }))
      if (url.includes('ByLocationID')) return Response.json({ dtReturn: [] })
      if (url.includes('SuggestAddProduct')) return Response.json(url.includes('Remain') ? [] : rows)
    },
  })
  let last: Screen | undefined
  async function load(name: Name, IsOnline: boolean) {
    // The previous screen is left before the connection changes and the next one is built, so two
    // screens don't work on the same app at once.
    last?.leave()
    made.app.root.IsOnline = IsOnline
    const visit = tools[name](made.app)
    last = visit.screen
    await settled(visit.loader.initialise())
    return visit
  }
  const offered = async (name: Name, IsOnline: boolean) =>
    (await load(name, IsOnline)).loader.lstProduct.map(({ PRODUCTID }) => PRODUCTID)
  // Has to come before the tests go offline: it is this online visit that leaves saved rows for a
  // later offline one.
  await load('single', true)
  return { ...made, load, offered }
}

const names = Object.keys(tools) as Name[]

test.each(names)('a put on %s that is not sent yet is offered by no screen again, and stays queued', async (name) => {
  const { device, load, offered, queued } = await phone()
  await settled((await load(name, true)).put())
  const waiting = await queued()
  // The alerts serve as the failure message, so a put that the screen refused tells why.
  expect(waiting, device.alerts.join()).toHaveLength(1)

  for (const other of names) {
    expect(await offered(other, true), `${other}, online`).toEqual([])
    // Offline the saved rows are used without the one that was put, except on multiple, which
    // offers nothing offline.
    expect(await offered(other, false), `${other}, offline`).toEqual(other === 'multiple' ? [] : ['Q'])
  }
  // Twelve visits later, six of them online, the queue must be the same: loading suggestions may
  // neither drop nor alter a waiting put.
  expect(await queued()).toEqual(waiting)
})

test.each(names)('a put on %s is queued also by a phone without room to remember suggestions', async (name) => {
  const { device, load, offered, queued } = await phone()
  // Filled after phone() has saved the rows and before the put. The offline list below can
  // therefore still come from storage, while the put has to be queued and struck out without new
  // room there.
  fillLocalStorage(device)
  await settled((await load(name, true)).put())
  expect(await queued(), device.alerts.join()).toHaveLength(1)
  expect([await offered('single', true), await offered('single', false)]).toEqual([[], ['Q']])
})

test('saved rows serve the next user of their store, and nobody in another', async () => {
  const { app, world, offered } = await phone()
  app.root.globals = world.signIn(world.users.get('1002')!)
  // Nothing was put here, so both rows are expected. The space in 'P ' belongs to the first row's
  // PRODUCTID, which is not its LOTID 'P'.
  expect(await offered('single', false)).toEqual(['P ', 'Q'])
  app.root.globals = world.signIn(world.users.get('1301')!)
  expect(await offered('single', false)).toEqual([])
})
