import { afterAll, bench, describe } from 'vitest'
import { World } from '@practice/World'
import { openPractice } from '@tests/support/browser'
import { Picker } from './Picker'

// What a picker waits for after "Xác nhận", beside the two transactions that it needs: booking the pick lines and queueing
// the message, on the same phone. The summary should stay below 3x.

/** One order for a hundred stops: every product lies on four shelves of its area. */
function longOrder(): World {
  const world = new World()
  const { warehouse } = world
  warehouse.stock = warehouse.products.flatMap((product) => {
    const shelves = warehouse.locations.filter(({ area }) => area.name === product.subgroup.maingroup.name)
    return shelves
      .slice(0, 4)
      .map((location) => ({ location, product, quantity: 5, expires: '2030-01-01', batch: 'L1' }))
  })
  world.orders = [
    {
      code: 'SC1',
      storeId: 501,
      lines: warehouse.products.map((product) => ({ product, requested: 20, picked: 0, output: 0 })),
    },
  ]
  return world
}

const practice = await openPractice(longOrder())
const phone = await practice.openPhone()
afterAll(() => phone.close().then(practice.close))
const { page, world } = phone

await phone.startTool('Lấy hàng theo lệnh chia')
await phone.scan('SC1', 'Scan mã lệnh chia')
const picker = new Picker(phone)
await picker.goPicking()
await page.getByPlaceholder('Scan vị trí').waitFor()
// Nothing is sent meanwhile.
await phone.loseNetwork()

/** Brings the picker to "Xác nhận". */
async function prove(): Promise<void> {
  if (await page.getByPlaceholder('Scan vị trí').isVisible()) await phone.scan(await picker.shelf())
  const name = (await page.getByText(/ - Mới$/).innerText()).replace(' - Mới', '')
  await phone.scan(world.warehouse.products.find((product) => product.name === name)!.id)
  await page.getByRole('button', { name: 'Xác nhận' }).waitFor()
}

/** Milliseconds from the press until the next stop is laid out. */
const confirm = `new Promise((resolve) => {
  const button = [...document.querySelectorAll('button')].find((one) => one.textContent === 'Xác nhận')
  const start = performance.now()
  new MutationObserver((_, observer) => {
    if (button.isConnected) return
    observer.disconnect()
    document.body.getBoundingClientRect()
    resolve(performance.now() - start)
  }).observe(document.body, { childList: true, subtree: true })
  button.click()
})`

/** Milliseconds for storing the last pick once more, as plain SQL. */
const store = `(async () => {
  const { ask } = pageDatabase
  const read = async (sql, ...values) => (await ask('run', 'OfflineApp.db', { sql, values })).rows
  const insert = (table, row) => ({
    sql: 'INSERT INTO ' + table + ' VALUES (' + Object.keys(row).map(() => '?') + ')',
    values: Object.values(row),
  })
  const [message] = await read('SELECT * FROM OFFLINE_SYNC_MESSAGEPUSH ORDER BY rowid DESC LIMIT 1')
  const details = await read('SELECT * FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL WHERE TRANID = ?', message.ID)
  const [line] = await read('SELECT * FROM WHS_ALLOCATEDPRODUCT_GET LIMIT 1')
  const ID = crypto.randomUUID()
  const rows = [
    insert('OFFLINE_SYNC_MESSAGEPUSH', { ...message, ID }),
    ...details.map((row) => insert('OFFLINE_SYNC_MESSAGEPUSHDETAIL', { ...row, ID: crypto.randomUUID(), TRANID: ID })),
  ]
  const start = performance.now()
  await ask('batch', 'OfflineApp.db', [
    {
      sql: 'UPDATE WHS_ALLOCATEDPRODUCT SET PICKEDQUANTITY = PICKEDQUANTITY + 1 WHERE ALLOCATEDPRODUCTID = ?',
      values: [line.ALLOCATEDPRODUCTID],
    },
    {
      sql: 'UPDATE WHS_ALLOCATEDPRODUCT_GET SET INSTOCKQUANTITY = INSTOCKQUANTITY - 1 WHERE ALLOCATEDPRODUCTID = ? AND LOCATIONID = ?',
      values: [line.ALLOCATEDPRODUCTID, line.LOCATIONID],
    },
  ])
  await ask('batch', 'OfflineApp.db', rows)
  return performance.now() - start
})()`

/** Only what the page measures counts, not the way to it. */
function onPage(measure: string, before = async () => {}) {
  let clock = 0
  return [
    async () => {
      await before()
      clock += await page.evaluate<number>(measure)
    },
    { now: () => clock, time: 0, iterations: 40, warmupTime: 0, warmupIterations: 5 },
  ] as const
}

describe('a confirmed pick', () => {
  bench('from "Xác nhận" to the next stop', ...onPage(confirm, prove))
  bench('its two transactions', ...onPage(store))
})
