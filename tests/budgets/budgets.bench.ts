/*
 * Measures picking, zone replenishment and the cart on a slowed phone, and holds each figure
 * against another from the same run. The tests open a long order, refill or cart, take medians of
 * repeated timings or count what visits leave behind, and add the results to one shared table.
 * That table is printed and judged after the last test, so a missed budget fails the run at its
 * end and not in the test that measured it.
 */
import { afterAll, test } from 'vitest'
import type { Phone } from '@tests/support/Phone'
import { BudgetTable } from './BudgetTable'
import { leftAfterVisits, type Visit } from './leftAfterVisits'
import { LongCart } from './LongCart'
import { LongPick } from './LongPick'
import { LongRefill } from './LongRefill'
import { medians } from './medians'
import { plainPage } from './plainPage'
import { timedPhone, timeTransaction } from './timedPhone'

// The budgets of the running app on a slow handheld, each held against another figure of the same run. The cart has only
// two of them: it waits for no scan, and its confirmation is a request, not a transaction.

const [few, many] = [500, 5_000]
/**
 * A steps run takes 23 rounds, each on a stop or suggestion of its own, which the 500 of the short
 * lists cover.
 */
const steps = { warmUp: 8, counted: 15 }
const loads = { warmUp: 1, counted: 3 }

const table = new BudgetTable()

afterAll(() => {
  // Printed before the throw, so the figures can be read also when a budget is missed.
  process.stdout.write(`\n${table}\n`)
  if (table.misses.length > 0) throw new Error('Over budget: ' + table.misses.join('; '))
})

/** Much of each step is the browser's own work. A plain page of the same size tells how long that takes here. */
function addSteps(screen: string, times: Record<'scan' | 'plain' | 'confirmation' | 'transaction', number>): void {
  table.add(`${screen}: scan to paint, plain page`, times.scan, times.plain, times.plain * 2)
  // With a transaction of 30 ms and a plain page of 50 ms, a confirmation may take 30 + 2 * 50 =
  // 130 ms.
  const limit = times.transaction + times.plain * 2
  table.add(`${screen}: confirmation, its transaction`, times.confirmation, times.transaction, limit)
}

async function addRows<Screen>(
  what: string,
  open: (rows: number) => Promise<Screen>,
  time: (screen: Screen) => Promise<number>,
) {
  const [short, long] = [await open(few), await open(many)]
  const times = await medians(loads, async () => ({ few: await time(short), many: await time(long) }))
  // Ten times the rows may take up to fifteen times as long: 200 ms for 500 rows allows 3000 ms
  // for 5,000.
  table.add(`${what}: ${many}, ${few}`, times.many, times.few, times.few * 15)
}

async function addVisits(screen: string, phone: Phone, page: Visit, home: Visit): Promise<void> {
  const early = await leftAfterVisits(phone, 10, page, home)
  // These 190 visits follow the first 10 on the same phone, which makes 200. The limit is the
  // early count itself, so a single node or listener more is a miss.
  const late = await leftAfterVisits(phone, 190, page, home)
  for (const kind of ['nodes', 'listeners'] as const)
    table.add(`${screen}: ${kind} after 200 visits, 10`, late[kind], early[kind], early[kind], '')
}

async function addToolVisits(screen: string, tool: string, shown: string): Promise<void> {
  const phone = await timedPhone()
  await phone.startTool(tool)
  // The tool is started once through the menus to learn its address, which the visits then go to
  // directly.
  const path = new URL(phone.page.url()).hash
  await phone.press(phone.page.getByLabel('Quay lại'))
  await phone.seeNo(shown)
  await addVisits(screen, phone, { path, shown }, { path: '/whs', shown: 'Lấy hàng theo lệnh chia' })
}

test('picking: steps', async () => {
  const [pick, scanPlain] = [await LongPick.open(few), await plainPage()]
  await pick.timeStart()
  // The practice servers would share the machine with the phone.
  await pick.phone.loseNetwork()
  // The fields are awaited in the order written: the scan leads to the confirmation, and that
  // starts the transaction. The confirmation also ends at the next shelf, where the next round
  // begins.
  const times = await medians(steps, async (stop) => ({
    plain: await scanPlain(pick.barcode(stop)),
    scan: await pick.timeScan(stop),
    confirmation: await pick.timeConfirmation(stop),
    transaction: await timeTransaction(pick.phone),
  }))
  addSteps('picking', times)
})

test('picking: rows', () =>
  addRows('picking: pick lines', LongPick.open, async (pick) => {
    const time = await pick.timeStart()
    await pick.leaveWalk()
    return time
  }))

test('picking: visits', () => addToolVisits('picking', 'Lấy hàng thùng xanh (chữ cái)', 'Scan mã lệnh chia'))

test('zones: steps', async () => {
  const [refill, scanPlain] = [await LongRefill.open(few), await plainPage()]
  const times = await medians(steps, async (turn) => {
    await refill.timeStart(turn)
    const round = {
      scan: await refill.timeScan(turn),
      plain: await scanPlain(refill.barcode(turn)),
      confirmation: await refill.timeConfirmation(turn),
      transaction: await timeTransaction(refill.phone),
    }
    // timeConfirmation() took the network away; this brings it back, sends the put and returns to
    // the areas, from which the next round starts. It stays outside the timed figures.
    await refill.send()
    return round
  })
  addSteps('zones', times)
})

test('zones: rows', () =>
  addRows('zones: suggestions', LongRefill.open, async (refill) => {
    // Suggestion 0 can be reused, as the product is left without a put.
    const time = await refill.timeStart(0)
    await refill.leaveProduct()
    return time
  }))

test('zones: visits', () => addToolVisits('zones', 'Châm hàng Alphabet mới', 'Bạn đang châm hàng cho kho'))

test('cart: rows', () => addRows('cart: lines', LongCart.open, (cart) => cart.timeOpening()))

test('cart: visits', async () => {
  // Ten lines are enough, since this looks for growth over visits and not over rows.
  const { phone } = await LongCart.open(10)
  await addVisits('cart', phone, { path: '/shoppingcart', shown: 'Quầy số' }, { path: '/', shown: 'Bảo hành tại nhà' })
})
