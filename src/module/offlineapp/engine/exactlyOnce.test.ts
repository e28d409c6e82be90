import { beforeAll, expect, test, vi } from 'vitest'
import { deliveryDatabase } from '@practice/sync/databases'
import { freeMemoryDatabases, memoryFolder } from '@tests/support/memoryDatabases'
import { UnluckyPhone } from '@tests/support/UnluckyPhone'

/**
 * Long random days of a phone, for as long as there is time: SYNC_SECONDS=600 npx vitest run exactlyOnce.
 * A day that fails prints its number; SYNC_DAY=number plays it alone.
 */
const seconds = Number(process.env.SYNC_SECONDS ?? 30)
const oneDay = process.env.SYNC_DAY
const first = oneDay ? Number(oneDay) : Math.floor(performance.timeOrigin % 1e9)

beforeAll(async () => {
  for (const level of ['error', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  // Loading SQLite takes real time, which would make the first day of a run differ from the same day later.
  await Promise.all([memoryFolder(), deliveryDatabase()])
})

test('a day plays the same way again', async () => {
  expect(await play(first)).toEqual(await play(first))
})

test(
  'every queued action reaches the server exactly once, whatever the day brings',
  { timeout: (seconds + 60) * 1000 },
  async () => {
    const end = performance.now() + seconds * 1000
    let day = first
    do await play(day++)
    while (!oneDay && performance.now() < end)
    console.log(`${day - first} days, the first was ${first}`)
  },
)

/** Gives the day's requests. */
async function play(day: number): Promise<string[]> {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date('2026-03-02T01:00:00Z') })
  try {
    return await playEvents(numbersOf(day))
  } catch (error) {
    throw new Error(`Day ${day} (SYNC_DAY=${day} plays it again): ${String(error)}`, { cause: error })
  } finally {
    vi.useRealTimers()
    freeMemoryDatabases()
  }
}

async function playEvents(random: () => number): Promise<string[]> {
  const phone = new UnluckyPhone(random)
  const upTo = (most: number) => Math.floor(random() * most)
  const events: [often: number, event: () => unknown][] = [
    [30, () => phone.work(1 + upTo(4))],
    [25, () => phone.pass(upTo(4_000))],
    [8, () => phone.pass(upTo(60_000))],
    [5, () => phone.setNetwork(false)],
    [10, () => phone.setNetwork(true)],
    [12, () => phone.expect((['refuse', 'loseRequest', 'loseAnswer', 'slow'] as const)[upTo(4)]!)],
    [5, () => phone.open('/pickingproduct')],
    [2, () => phone.open('/deliverynevra')],
    [4, () => phone.reload()],
    [0.5, () => phone.world.renewData()],
    [3, () => phone.recover()],
    [2, () => phone.sendByList(random() < 0.5)],
    [3, () => (phone.diskFull = random() < 0.3)],
    [2, () => phone.moveClock(upTo(7) - 3)],
  ]
  const all = events.reduce((sum, [often]) => sum + often, 0)
  await phone.reload()
  await phone.pass(5_000)
  for (let count = 50 + upTo(100); count > 0; count--) {
    let choice = random() * all
    await events.find(([often]) => (choice -= often) < 0)![1]()
  }
  await phone.comeToRest()
  await phone.check()
  return phone.trace
}

/** Random numbers from 0 to 1, always the same ones for a seed. */
function numbersOf(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}
