/*
 * Drives a walk through the shelves with made-up pick lines and checks what the picker faces after
 * each step. `start` builds a run with the real key and stop functions, and a test overrides just
 * the rules it is about. From there the steps follow a picker: prove the shelf, prove the product,
 * leave the stop. The last test moves the clock to see when an old stop's page is opened anew.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import type { DeviceEvent } from '@/device/deviceEvents'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { pickLine } from '@tests/support/pickLine'
import { testApp } from '@tests/support/testApp'
import { PickRun, type PickRunRules } from './PickRun'
import { expiresWith, inWalkingOrder, pickable, stopKey, stopOf, type PickStop } from './stops'

const here = 'A01-01-01/1488'
const there = 'A02-01-01/1488'
/**
 * Places a line at a shelf; the id changes along with the symbol, as both belong to one shelf.
 */
const at = (LocationSymbol: string) => ({ LocationSymbol, LocationID: LocationSymbol === here ? 1 : 2 })

function start(lines: RequestProduct[], rules: Partial<PickRunRules<RequestProduct, PickStop>> = {}) {
  const { app, device } = testApp()
  const run = new PickRun(app, { key: stopKey, stop: stopOf, ...rules })
  run.start(lines)
  return { app, device, run }
}

test('only what is left to pick at a shelf that has it is walked to, shelf by shelf', () => {
  // Four of these lines each have a single cause to be left out: no stock, negative stock, no
  // shelf, or nothing left to pick. A9 comes before A10 because shelf numbers count by value, and
  // its two spellings stand together.
  const lines = [
    pickLine('later', 1, { LocationSymbol: 'B1-1-1/1488' }),
    pickLine('empty shelf', 1, { InstockQuantity: 0 }),
    pickLine('more taken than was there', 1, { InstockQuantity: -1 }),
    pickLine('no shelf', 1, { LocationID: 0 }),
    pickLine('picked', 3, { PickedQuantity: 3 }),
    pickLine('second', 1, { LocationSymbol: 'A10-1-1/1488' }),
    pickLine('first', 1, { LocationSymbol: 'A9-1-1/1488' }),
    pickLine('first too', 1, { LocationSymbol: '1488-a9-1-1' }),
  ]
  expect(
    inWalkingOrder(pickable(lines), 1488).map(({ VoucherConcernList }) => VoucherConcernList[0]!.VoucherConcern),
  ).toEqual(['first', 'first too', 'second', 'later'])
})

describe('a stop', () => {
  const inCartons = {
    ExchangeQuantity: 2,
    BasicQuantity: 1,
    ExchangeQuantityUnitName: 'Thùng',
    ExchangeQuantityRateDisplay: '24 Gói/Thùng',
  }

  test('is made of all lines for one product in one unit at one shelf, wherever they stand', () => {
    const lines = [
      pickLine('SC1', 49, { ConvertQuantityUnit: inCartons }),
      pickLine('SC1', 3, { ProductID: 'P2' }),
      pickLine('SC2', 49, { ConvertQuantityUnit: inCartons }),
      pickLine('SC3', 5),
    ]
    const { run } = start(lines)
    // The two carton lines add up, 49 + 49 = 98 and 2 + 2 = 4 in the unit, although another
    // product stands between them. The line for the same product without that unit is a stop of
    // its own.
    expect(run.infoProduct).toMatchObject({
      Quantity: 98,
      TotalQuantity: 98,
      ConvertQuantityUnit: { ExchangeQuantity: 4, TotalBasicQuantity: 2 },
      lines: [lines[0], lines[2]],
    })
    // Adding up mustn't write into the lines: the first one keeps its own unit of 2.
    expect([lines[0]!.ConvertQuantityUnit, run.stopsLeft]).toEqual([inCartons, 3])
    run.next()
    expect([run.infoProduct!.ProductID, run.lstRequestProduct.length, run.stopsLeft]).toEqual(['P2', 2, 2])
  })

  test('begins with the proof of its shelf, unless the picker stands there, and takes no late proof of the one before', () => {
    const { run, device } = start([
      pickLine('SC1', 1),
      pickLine('SC1', 1, { ProductID: 'P2' }),
      pickLine('SC1', 1, { ProductID: 'P3', ...at(there) }),
    ])
    expect(run.awaited).toBe('shelf')
    // The full symbol with its store is refused, since a scan is compared with the shelf part
    // alone.
    run.scanLocation(here)
    expect([run.awaited, device.alerts]).toEqual(['shelf', ['Scan sai vị trí. Vui lòng scan lại vị trí A01-01-01']])
    run.scanLocation('A01-01-01')
    expect(run.awaited).toBe('product')
    run.proceed('quantity')
    // Keeps the stop that is about to be left, to answer for it too late. `proceed` compares it
    // with the current stop and leaves P2 awaiting its product.
    const left = run.infoProduct
    run.next()
    run.proceed('quantity', left)
    expect([run.infoProduct!.ProductID, run.awaited]).toEqual(['P2', 'product'])
    run.next()
    expect([run.infoProduct!.ProductID, run.awaited]).toEqual(['P3', 'shelf'])
    run.next()
    expect([run.infoProduct, run.awaited]).toEqual([null, 'shelf'])
  })

  test('of a new walk has its shelf proved again', () => {
    // Both walks use the same shelf, so the second would begin at the product if `start` didn't
    // forget the proof.
    const { run } = start([pickLine('SC1', 1)])
    run.atShelf()
    run.next()
    run.start([pickLine('SC2', 1)])
    expect(run.awaited).toBe('shelf')
  })

  test('is prompted for whatever comes next; a product at the same shelf waits a moment', () => {
    const prompts: string[] = []
    const { app, run } = start(
      [pickLine('SC1', 1), pickLine('SC1', 1, { ProductID: 'P2' }), pickLine('SC1', 1, { ProductID: 'P3' })],
      {
        prompt: ({ ProductID }, next) => prompts.push(`${ProductID} ${next}`),
        sameShelfCover: 2_000,
      },
    )
    run.atShelf()
    expect(app.working.count).toBe(0)
    // P2 stands at the proved shelf, so its product is prompted at once and the page is covered,
    // which counts as one piece of work.
    run.next()
    expect([prompts, app.working.count]).toEqual([['P1 shelf', 'P1 product', 'P2 product'], 1])
    // A silent leave forgets the shelf. P3 therefore awaits it again, although it is the same one,
    // and no prompt is added.
    run.next({ silent: true })
    expect([prompts.length, run.awaited]).toEqual([3, 'shelf'])
  })

  test('does without duplicates of its first line, but never without a part of a rest', () => {
    const later = { ExpiredDate: '2027-01-01' }
    // SC2 expires like SC1 and counts as its duplicate, so the stop holds 5 + 3 + 2 = 10. SC3 and
    // SC4 also expire alike, but as a rest both count: 3 + 2 = 5.
    const lines = [pickLine('SC1', 5), pickLine('SC2', 4), pickLine('SC3', 3, later), pickLine('SC4', 2, later)]
    const { run } = start(lines, { isDuplicate: expiresWith })
    expect(run.infoProduct!.Quantity).toBe(10)
    run.next({ rest: run.infoProduct!.lines.slice(1) })
    expect(run.infoProduct!.Quantity).toBe(5)
    // SC2 left along with the first stop, so nothing comes back for it.
    run.next()
    expect(run.infoProduct).toBeNull()
  })

  test('can be left with more lines than its own, or with a rest that comes first', () => {
    const { run } = start([
      pickLine('SC1', 5),
      pickLine('SC1', 1, { ConvertQuantityUnit: inCartons }),
      pickLine('SC1', 1, { ProductID: 'P2' }),
    ])
    run.atShelf()
    // The rest of 2 replaces the 5 and comes before the carton line. Its shelf is already proved.
    run.next({ rest: [pickLine('SC1', 2)] })
    expect([run.infoProduct!.Quantity, run.awaited]).toEqual([2, 'product'])
    // By product alone, the rest and the carton line go together; the usual key would have left
    // the cartons as the next stop.
    run.next({ leaves: ({ ProductID }) => ProductID === 'P1' })
    expect(run.infoProduct!.ProductID).toBe('P2')
  })
})

test('a phone that wakes or finds a network opens the page of an old stop anew', () => {
  // Just the date is faked, so real timers and promises run on.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { app, device, visited } = testApp()
  const page = app.forPage()
  const run = new PickRun<RequestProduct, PickStop>(page, { key: stopKey, stop: stopOf })
  Object.assign(app.root, { IsOnline: true, currentpath: '/pickingproduct' })
  // Moves the clock on, fires the event and empties the list of visited pages, so that each call
  // sees its own visits alone.
  const opens = (minutesLater: number, event: DeviceEvent) => {
    vi.setSystemTime(Date.now() + minutesLater * 60_000)
    device.fire(event)
    return visited.splice(0)
  }
  const anew = [expect.stringMatching(/^\/pickingproduct\?./)]

  // Without a stop there is nothing that could be old, however long the phone slept.
  expect(opens(180, 'resume')).toEqual([])
  run.start([pickLine('SC1', 1), pickLine('SC1', 1, { ProductID: 'P2' })])
  // The minutes add up: 110 after the stop was reached nothing happens, at 130 the page is opened
  // anew.
  expect([opens(110, 'resume'), opens(20, 'resume')]).toEqual([[], anew])
  // The next stop starts its own time, so another 110 minutes are again too few.
  run.next()
  expect(opens(110, 'resume')).toEqual([])
  app.root.IsOnline = false
  expect(opens(20, 'resume')).toEqual([])
  app.root.IsOnline = true
  // The stop was already old while offline; the returning network is enough to open it anew.
  expect(opens(0, 'online')).toEqual(anew)
  // A page that was left no longer listens, even though its stop is old.
  page.leave()
  expect([opens(0, 'resume'), opens(0, 'online')]).toEqual([[], []])
})
