/*
 * Drives the voice picking screen from scanned orders to goods that leave, against a simulated
 * server world, a fake device and simulated time. The helper `picker` builds the screen for one
 * profile and scans the orders; the tests then walk through areas, count, scan boxes, and list the
 * goods for a standby location or a waiting line. Results are read from four places: alerts and
 * speech of the device, the messages queued as steps, the requests that reached the server, and
 * the packages in the simulated world. Queued picks have to be pushed before a new walk or an
 * output list can build on them. Answers and codes for the device are queued before the call that
 * uses them.
 */
import { describe, expect, test } from 'vitest'
import type { SuggestedLine } from '@/module/whs/data/picking/operations/output'
import SyncDialog from '@/module/whs/shared/gates/SyncDialog.vue'
import { total } from '@/module/whs/shared/units/quantities'
import { Packages } from '@practice/greenBoxPicking/Packages'
import { WaitingLines } from '@practice/greenBoxPicking/WaitingLines'
import { Dispatch, specialOrders } from '@practice/qualityCheck/Dispatch'
import { answer, isShown } from '@tests/support/dialogs'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, pass, settled } from '@tests/support/pass'
import { pickWhole } from '@tests/support/picking/pickedOrder'
import { voicePicker } from '@tests/support/picking/voicePicker'
import { lostAnswer } from '@tests/support/practiceApp'
import { diskFull } from '@tests/support/storageFault'
import type { Servers } from '@tests/support/testApp'
import LineAreaDialog from '../shared/output/LineAreaDialog.vue'
import { ExchangeChangeQuantity } from '../shared/run/stopWithPacks'
import { GreenBoxVoiceController } from './GreenBoxVoiceController'
import { boxedOrders, divisionOrders, wholesale, type GreenBoxProfile } from './profiles'

const box = 'TXL0000001'

/** With these orders scanned, each by the end of its code. */
async function picker(
  profile: GreenBoxProfile,
  orders: string[],
  kind: 'greenBox' | 'testLine' = 'greenBox',
  instead?: Servers,
) {
  // `instead` may answer a request in place of the practice server; where it returns undefined,
  // the practice server answers as usual.
  const made = await voicePicker((app) => new GreenBoxVoiceController(app.forPage(), profile), { kind, instead })
  const { app, screen, device } = made
  app.root.OSId = 2
  // The orders are scanned one after another, as their sequence matters: the first one decides how
  // the goods leave.
  for (const order of orders) await screen.GetAllocatedProductGroupByParentLocation('SC2612000' + order)
  // The code has to be in the device's queue before `ScanBox` runs. The comma expression then
  // hands back the promise of the scan, so that callers can await it.
  const scanBox = () => (device.codes.push(box), screen.boxes.ScanBox())
  return {
    ...made,
    ...screen.wayOut,
    leave: screen.wayOut.leave,
    app,
    scanBox,
    /** So many of each unit, the largest first. */
    count(...packs: number[]) {
      // Writes straight into the units of the present stop, so there must be one, with at least as
      // many units as numbers given. `count(0, 2)` means no cartons and two of the next smaller
      // unit. The stop is then passed on as changed.
      const stop = screen.run.infoProduct!
      packs.forEach((quantity, index) => (stop.listExchangeQuantityUnit[index]!.QUANTITY = quantity))
      ExchangeChangeQuantity(stop)
    },
    /** Picks all of the first area, and loads what can leave. */
    async toOutput() {
      await made.goPicking()
      // A loose rest is refused as long as no box is open, and the stop would then stay where it
      // is. Without this scan the loop below would never end for such goods.
      if (profile.scansBoxes) await scanBox()
      while (screen.run.infoProduct) await made.take()
      // The output list comes from the server, which has to know the picks first.
      await made.push()
      await screen.wayOut.output.OutputProducts()
    },
    storedBoxes: () => app.$localstorage.getTwice('lstBox'),
  }
}

describe('a stop', () => {
  test('has its loose rest beside the cartons, which needs a box; cartons alone need none and leave no rest', async () => {
    const { screen, device, goPicking, take, count, steps } = await picker(boxedOrders, ['301'])
    await goPicking()
    // One carton and two loose units. As a carton counts as 12 in the message below, the stop asks
    // for 14.
    expect(screen.run.infoProduct!.listExchangeQuantityUnit.map(({ QUANTITY }) => QUANTITY)).toEqual([1, 2])
    await take()
    // The refused take leaves an alert and no message, and the stop stays, so that the count can
    // be changed and taken again.
    expect([device.alerts, await steps()]).toEqual([[expect.stringContaining('Vui lòng quét thùng xanh')], []])
    // With the loose units set to zero no box is needed. The next stop is already another product:
    // the two loose units that were left aren't asked for again, unlike the rest of a short pick
    // of loose goods.
    count(1, 0)
    await take()
    expect([screen.run.infoProduct!.ProductName, await steps()]).toMatchObject([
      'Sữa chua nha đam',
      [[{ V_QUANTITY: 12 }, { V_PICKEDQUANTITY: 12 }, { I_PACKAGETYPE: 0, I_QUANTITY: 1, I_CREATEDUSER: '1001' }]],
    ])
  })

  test.each([
    ['into scanned boxes leaves a second order of the same delivery for the next walk', boxedOrders, 5],
    ['of division orders serves both', divisionOrders, 10],
  ])('%s', async (_, profile, quantity) => {
    // Both orders want 5 of the product behind the first stop. Scanned boxes give a stop for one
    // order, thus 5; division orders share one stop, thus 5 + 5 = 10.
    const { screen, goPicking } = await picker(profile, ['401', '402'])
    await goPicking()
    await screen.skipStop()
    expect(screen.run.infoProduct!.Quantity).toBe(quantity)
  })

  test('of division orders shows what all of them get, of which each is told its part of the package; it has no rest', async () => {
    const { screen, device, goPicking, take, count, steps } = await picker(divisionOrders, ['401', '402'])
    await goPicking()
    await screen.skipStop()
    expect(total(screen.run.infoProduct!.listExchangeQuantityUnit)).toBe(10)
    // Half a unit is below the least quantity of 1, so this take only brings the alert that is
    // expected at the end, and queues nothing.
    count(0, 0.5)
    await take()
    // 7 of the 10 are shared out in the sequence of the orders: the first gets its full 5, the
    // second the 2 that remain.
    count(0, 7)
    await take()
    // Leaves time for a further request to be spoken. Completion is announced just once although 3
    // units are missing, which shows that no rest is asked for.
    await pass(9_000)
    // There is one message for each order. The first step of both is passed over; the second tells
    // the order's share, the third its part of the package.
    const [[, first, packed], [, second, again]] = (await steps()) as [object[], object[]]
    expect([first, second, packed]).toMatchObject([
      { V_PICKEDQUANTITY: 5 },
      { V_PICKEDQUANTITY: 2 },
      { I_QUANTITY: 5, I_PACKAGENUMBER: expect.stringMatching(/^[\da-f-]{36}$/) },
    ])
    // Spreading `packed` demands the same package number for both orders, so the goods stay one
    // package. Only the order and its quantity may differ.
    expect(again).toEqual({ ...packed, I_VOUCHERCONCERN: 'SC2612000402', I_QUANTITY: 2 })
    expect([device.alerts, device.spoken.filter((text) => text.startsWith('Đã hoàn tất')).length]).toEqual([
      ['Số lượng thực lấy không được nhỏ hơn 1.'],
      1,
    ])
  })

  test('of wholesale is never in cartons, and an answer of cartons alone leaves nothing to pick', async () => {
    const { screen, device, goPicking, take, scanBox, push } = await picker(wholesale, ['501'])
    await goPicking()
    expect(screen.run.lstRequestProduct.map(({ ProductName }) => ProductName)).toEqual(['Bánh quy bơ'])
    await scanBox()
    await take()
    await push()
    // The only listed product has been picked, so what the server still offers is in cartons. That
    // has to end in the alert and not in a walk without stops.
    await goPicking()
    expect(device.alerts).toEqual(['Không còn sản phẩm nào cần đi lấy trong những khu vực đang chọn.'])
  })
})

test('what a short pick leaves is asked for as more, in every repeat; once it was skipped, the next walk asks as ever', async () => {
  const { screen, device, goPicking, take, count, scanBox, push } = await picker(boxedOrders, ['301', '302'])
  // `splice(0)` empties the log of speech, so every call returns only what was said since the one
  // before.
  const asked = () => device.spoken.splice(0).filter((text) => text.includes('. Lấy'))
  await goPicking()
  await scanBox()
  screen.run.SpeechRecognitionLocation()
  // Asked for are one carton and two bottles. Taking just the two bottles leaves the carton, which
  // is asked for with "thêm"; the second take then accepts it as suggested.
  count(0, 2)
  await take()
  await take()
  expect(asked()).toEqual(['dầu gội bồ kết 650 gram. Lấy1 Thùng 2 Chai', 'dầu gội bồ kết 650 gram. Lấy thêm 1 Thùng'])
  screen.run.SpeechRecognitionLocation()
  // Of 8, taking 4 leaves 4, and taking 3 of those leaves 1.
  for (const taken of [4, 3]) {
    count(0, taken)
    await take()
  }
  // With no answer in this time the request is spoken once more, which is why `more(1)` is
  // expected twice. The repeat has to keep its "thêm".
  await pass(4_000)
  const more = (quantity: number) => `sữa chua nha đam. Lấy thêm ${quantity} Hũ`
  expect(asked()).toEqual(['sữa chua nha đam. Lấy8 Hũ', more(4), more(1), more(1)])
  await push()
  // Skipping drops the rest from this walk. The 7 that were taken have been pushed, so the new
  // walk finds 8 - 7 = 1 and asks for it without "thêm", as for a fresh stop.
  await screen.skipStop()
  await goPicking()
  screen.run.SpeechRecognitionLocation()
  expect(asked()).toEqual(['sữa chua nha đam. Lấy1 Hũ'])
})

test.each([boxedOrders, wholesale])(
  'what was counted into a box is booked once when that is called full: $title',
  async (profile) => {
    const { screen, world, device, goPicking, take, count, scanBox, push, failStorageOnce } = await picker(profile, [
      '301',
      '302',
    ])
    const { run, boxes } = screen
    const state = () => [run.infoProduct!.Quantity, boxes.boxnumberID]
    await goPicking()
    await scanBox()
    while (run.infoProduct!.ProductName !== 'Sữa chua nha đam') await take()
    // Kept now, as the stop is gone by the time the parcels are looked up.
    const { ProductID } = run.infoProduct!
    run.SpeechRecognitionLocation()
    count(0, 6)
    // The first question is answered with 2, which changes nothing. The second gets a 1, but
    // storage fails while the count is being booked: the quantity has to stay 8 and the old box
    // open, so that nothing is half done.
    device.answers = [2, 1]
    await boxes.ScanBox()
    failStorageOnce()
    await boxes.ScanBox()
    expect([state(), device.alerts]).toEqual([[8, box], [expect.stringContaining(diskFull)]])

    device.answers = [1, 1]
    device.codes.push('TXL0000002')
    // Two presses at once must book the 6 a single time: 8 - 6 = 2 are left. Booked twice, the
    // quantity would be wrong and the parcels below would double.
    await Promise.all([boxes.ScanBox(), boxes.ScanBox()])
    expect(state()).toEqual([2, 'TXL0000002'])
    // All that is left is asked for, as nobody has counted yet.
    device.answers = [1]
    await boxes.ScanBox('TXL0000003')
    expect(state()).toEqual([2, 'TXL0000003'])
    await take()
    await push()
    const boxed = world.use(Packages).parcels.filter(({ productId }) => productId === ProductID)
    // The 6 in the first box fill the first order with 5 and give the second 1; the last 2 go into
    // the third box. The second box was called full while empty, so it has no parcel.
    expect(boxed.map(({ number, order, quantity }) => [number, order.slice(-3), quantity])).toEqual([
      [box, '301', 5],
      [box, '302', 1],
      ['TXL0000003', '302', 2],
    ])
  },
)

test.each([
  ['that scans boxes forgets them', boxedOrders, null, null],
  ['that scans none leaves them alone', divisionOrders, [{ boxnumberID: box, statusid: 0 }], box],
])('when an order is removed, a tool %s', async (_, profile, stored, open) => {
  const { screen, scanBox, storedBoxes } = await picker(profile, ['301', '302'])
  await scanBox()
  // One order stays, yet a profile that scans boxes drops both the stored list and the open box.
  // For division orders both outlive the removal.
  await screen.ClearAllByVoucherConcern('SC2612000301')
  expect([screen.job.codes, storedBoxes(), screen.boxes.boxnumberID]).toEqual([['SC2612000302'], stored, open])
})

test('a box that the device forgot with an output list can still be reported full', async () => {
  const { screen, output, scanBox, storedBoxes, device } = await picker(boxedOrders, ['301'])
  await scanBox()
  await output.OutputProducts()
  // Asking for the list is enough to empty the stored boxes; nothing was picked here. The box on
  // the screen can still be replaced by the next one.
  expect(storedBoxes()).toBeNull()
  device.codes.push('TXL0000002')
  await screen.boxes.ScanBox()
  expect(screen.boxes.boxnumberID).toBe('TXL0000002')
})

test.each([
  ['stays when another order leaves the same way', ['301', '302'], true],
  ['for a voucher goes when the orders that are left need a standby move', ['303', '302'], false],
])('after the first order is removed, the output list %s', async (_, orders, stays) => {
  const { screen, output, toOutput } = await picker(boxedOrders, orders)
  await toOutput()
  expect(output.listOutputProduct).toContainEqual(expect.objectContaining({ DevisionCode: 'SC2612000302' }))
  // The remaining orders go by standby move in both cases. A list that was loaded for that way is
  // kept and adjusted; one loaded for a voucher is cleared, as its lines name no packages.
  await screen.ClearAllByVoucherConcern('SC2612000' + orders[0])
  expect([output.kind, output.isLoaded]).toEqual(['packageDelivery', stays])
})

test.each([
  ['into scanned boxes goes, and the areas take its place', boxedOrders, false],
  ['of division orders does so too', divisionOrders, false],
  ['of wholesale stays beside them', wholesale, true],
])('when "ĐI LẤY HÀNG" finds no area ticked, an output list %s', async (_, profile, stays) => {
  const { screen, device, output, standby, toOutput, push } = await picker(profile, ['302'])
  const goPicking = () => screen.GetAllocatedProductByParentLocationID()
  await toOutput()
  await standby.GetLocationBySymbol('S01-01-01')
  await goPicking()
  expect([device.alerts, output.isLoaded]).toEqual([['Vui lòng chọn vị trí đi lấy hàng.'], stays])
  // Two of the three profiles have lost their list by now, so it is loaded anew. The standby
  // location from above still holds and isn't scanned again.
  await output.OutputProducts()
  device.answers = [1]
  await standby.ChangeLocationToStandbyLocation()
  await push()
  // Noted before the next press, to prove that pressing without a list doesn't undo what is known
  // about the goods having left.
  const left = output.hasLeft
  // Without a list, the press changes nothing.
  await goPicking()
  expect([left, output.hasLeft]).toEqual([true, true])
})

describe('a standby move', () => {
  test.each([
    ['forgets its location at an unknown code', boxedOrders, 0],
    ['of division orders keeps it', divisionOrders, 3],
  ])('%s', async (_, profile, messages) => {
    const { standby, toOutput, steps } = await picker(profile, ['301'])
    await toOutput()
    const picked = (await steps()).length
    await standby.GetLocationBySymbol('S01-01-01')
    await standby.GetLocationBySymbol('S99')
    // The profile decides what the unknown code does. If the location is forgotten, neither press
    // queues anything; if it is kept, two presses at once queue the messages of a single move, 3
    // and not 6.
    await Promise.all([standby.ChangeLocationToStandbyLocation(), standby.ChangeLocationToStandbyLocation()])
    expect(await steps()).toHaveLength(picked + messages)
  })

  test('has no location after a scan without an answer, as the goods may stand there', async () => {
    // The first scan is served as usual and the second loses its answer. The location of the first
    // scan must be dropped as well, or the move would book the goods to a place where they may not
    // be.
    const answers = [undefined, lostAnswer]
    const { standby, toOutput, steps } = await picker(divisionOrders, ['301'], 'greenBox', (url) =>
      url.endsWith('/GetLocationBySymbolAppOffline') ? answers.shift() : undefined,
    )
    await toOutput()
    const picked = (await steps()).length
    await standby.GetLocationBySymbol('S01-01-01')
    await standby.GetLocationBySymbol('S01-01-02')
    await standby.ChangeLocationToStandbyLocation()
    expect(await steps()).toHaveLength(picked)
  })

  test.each([boxedOrders, divisionOrders, wholesale])(
    'of $title keeps its location for the next order',
    async (profile) => {
      const { screen, output, standby, toOutput, device } = await picker(profile, ['301'])
      await toOutput()
      await standby.GetLocationBySymbol('S01-01-01')
      output.outputLocation = 'S01-01-01'
      device.answers.push(1)
      await screen.ClearAll()
      await screen.GetAllocatedProductGroupByParentLocation('SC2612000302')
      // Clearing the orders empties the typed output location, while the scanned standby location
      // stays for the next order.
      expect([screen.job.codes, output.outputLocation]).toEqual([['SC2612000302'], ''])
      expect(standby.location).toMatchObject({ symbol: 'S01-01-01' })
    },
  )

  test.each([
    ['brings its list again', boxedOrders, 0],
    ['of wholesale asks again', wholesale, 1],
  ])('that comes too early %s', async (_, profile, messages) => {
    const { world, standby, toOutput, steps, storedBoxes, asked } = await picker(profile, ['302'])
    await toOutput()
    await standby.GetLocationBySymbol('S01-01-01')
    // The server hasn't caught up with the picks, so it doesn't execute the move.
    fallBehind(world)
    await standby.ChangeLocationToStandbyLocation()
    world.received.catchUp()
    // Counted after the refused move, so that only what the retry adds is measured.
    const before = (await steps()).length
    await nextTry()
    const lists = asked('GetAllocatedProductToChangeToStandbyLocation')
    // What is repeated depends on the profile. Boxed orders load the list a second time and send
    // no message, giving 0 and 2; wholesale sends its move again and keeps to one list, giving 1
    // and 1.
    expect([(await steps()).length - before, lists.length, storedBoxes()]).toEqual([messages, 2 - messages, null])
  })
})

test.each([
  ['a standby location', 'S01-01-01', 'greenBox'],
  ['a waiting line', 'EL01-01-01', 'testLine'],
] as const)('without their output location, goods are neither picked nor moved to %s', async (_, place, kind) => {
  const { screen, device, goPicking, toOutput, output, standby, line, leave, steps, asked } = await picker(
    { ...wholesale, leavesCartons: false },
    ['401'],
    kind,
  )
  await toOutput()
  if (kind === 'greenBox') await standby.GetLocationBySymbol(place)
  else output.outputLocation = line.LocationSymbol
  const before = (await steps()).length
  // Everything else that the move needs is in place, so only the missing output location can stop
  // it. Leaving and picking both check for it, hence the same alert twice.
  screen.job.OutputLocationID = undefined
  await leave()
  expect([(await steps()).length - before, asked('CreateOutputVoucher')]).toEqual([0, []])
  await goPicking()
  expect(screen.run.infoProduct).toBeNull()
  expect(device.alerts).toEqual(Array(2).fill('Không tìm thấy khu vực O1. Vui lòng xóa lệnh chia quét lại.'))
})

describe('at a waiting line', () => {
  /** The server suggests the usual line, and this beside it. */
  async function suggested(beside: Partial<SuggestedLine>, order = '501') {
    const made = await picker(wholesale, [order], 'testLine')
    const lines = made.world.use(WaitingLines)
    // The original is bound before it is replaced. Calling `lines.suggest` inside the replacement
    // would call itself without end.
    const usual = lines.suggest.bind(lines)
    lines.suggest = (order) => ({ ...usual(order), ...beside })
    return made
  }

  test('goods are listed right after the walk through their area, which is then no more ticked than the others', async () => {
    const { screen, device, output, line, goPicking, scanBox, take, push, asked } = await picker(
      wholesale,
      ['501'],
      'testLine',
    )
    const { job, run } = screen
    const [near, far] = job.areas.lstParentLocation.map(({ LOCATIONID }) => LOCATIONID)
    const ticked = () => job.areas.lstParentLocation.filter(({ ISCHECK }) => ISCHECK)
    const tick = (id?: number) => {
      for (const area of job.areas.lstParentLocation) area.ISCHECK = area.LOCATIONID === id
    }
    // No area is ticked and none has been walked through, so the press ends in the alert. No
    // request goes out, which is why only three are expected further down.
    await output.OutputProducts()
    expect(device.alerts).toEqual(['Vui lòng chọn khu lấy hàng.'])
    await goPicking()
    await screen.skipStop()
    expect([run.infoProduct, ticked()]).toEqual([null, []])
    // Though nothing is ticked any more, the list is asked for the area of the walk that just
    // ended, even if its stop was skipped.
    await output.OutputProducts()

    // Only the far area is walked through now.
    tick(far)
    await screen.GetAllocatedProductByParentLocationID()
    expect(run.stopsLeft).toBe(1)
    await scanBox()
    await take()
    await push()
    expect(ticked()).toEqual([])
    await output.OutputProducts()
    expect([output.isLoaded, line.LocationSymbol]).toEqual([true, 'EL01-01-01'])
    // A ticked area takes precedence over the one walked through last, which was the far one.
    tick(near)
    await output.OutputProducts()
    expect(asked('GetOutputProducts2')).toMatchObject(
      [near, far, near].map((intPickingParentLocationID) => ({ intPickingParentLocationID })),
    )

    device.alerts.length = 0
    // A newly scanned order makes the screen forget the last area, so the picker has to choose
    // again.
    await screen.GetAllocatedProductGroupByParentLocation('SC2612000502')
    await output.OutputProducts()
    expect(device.alerts).toEqual(['Vui lòng chọn khu lấy hàng.'])
  })

  test('only the suggested one is right, also when the server names those of other floors', async () => {
    const upstairs = { LocationID: 7, LocationSymbol: 'EL01-01-02', GateSymbol: '5' }
    const { device, output, line, toOutput } = await suggested({ ListSuggestMultiFloor: [upstairs] })
    await toOutput()
    // The same line is checked twice: a wrong code must not be proved by being on the server's
    // list for other floors, and must not keep the right code from being proved afterwards.
    const proved = [upstairs.LocationSymbol, 'EL01-01-01'].map((code) => {
      output.outputLocation = code
      line.CheckLine()
      return line.isProved
    })
    expect([proved, device.alerts]).toEqual([[false, true], [expect.stringContaining('quét lại line chờ EL01-01-01')]])
  })

  /** Picked goods that get their line only in an area of the picker's choice. */
  async function awaitingArea(...answers: Servers[]) {
    const made = await picker(wholesale, [], 'testLine', (url, request) =>
      url.endsWith('/GetOutputProducts2') ? answers.shift()?.(url, request) : undefined,
    )
    // The goods are picked in the world and not by a walk, so there is no last area, and one has
    // to be ticked by hand below.
    pickWhole(made.world, specialOrders.twoFloors)
    await made.screen.GetAllocatedProductGroupByParentLocation(specialOrders.twoFloors)
    made.screen.job.areas.lstParentLocation[0]!.ISCHECK = true
    return { ...made, main: made.world.use(Dispatch).main }
  }
  const inAreas = (...areas: number[]) => areas.map((intParentLocationID) => ({ intParentLocationID }))
  const notReady = () => JSON.stringify({ IsError: false, NONEXEC: true })
  const asServed = () => undefined

  test('an area is asked for until one is chosen, and holds while the server catches up', async () => {
    const { app, device, output, line, leave, asked, main } = await awaitingArea(asServed, asServed, notReady)
    // Not awaited yet, as the call is waiting for the dialogs that the loop answers.
    const asking = output.OutputProducts()
    for (const area of [0, main.area.id]) await answer(app, LineAreaDialog, area)
    await asking
    await nextTry()
    // The first request names no area. Answering 0 chooses none and asks again; the real choice is
    // sent, meets a server that isn't ready, and is repeated with the same area without a new
    // dialog.
    expect(asked('GetOutputProducts2')).toMatchObject(inAreas(0, 0, main.area.id, main.area.id))
    expect([line.LocationID, device.alerts]).toEqual([main.id, []])
    output.outputLocation = main.symbol
    await leave()
    expect(asked('CreateOutputVoucher')).toMatchObject([{ ToLocationID: main.id }])
  })

  test('goods without a line aren’t listed, whether the question or the choice gets no answer', async () => {
    const SuggestLine = { IsChoseParentLocation: true, ListParentLocation: [{ LocationID: 170, LocationSymbol: 'IL' }] }
    const goods = { ListOutputProduct: [{}], ListPackage: [{}] }
    const withoutLine = () => JSON.stringify({ IsError: false, ...goods, SuggestLine })
    const answers = [asServed, withoutLine, asServed, withoutLine, () => lostAnswer]
    const { app, output, asked } = await awaitingArea(...answers)
    // The first round closes the dialog without a choice. The second one chooses, but the request
    // for that area gets no answer.
    for (const area of [undefined, 170]) {
      // The list may be asked for anew while one is on the page: a voucher was refused, as its goods had gone.
      await output.OutputProducts(170)
      expect(output.isLoaded).toBe(true)
      const asking = output.OutputProducts()
      await answer(app, LineAreaDialog, area)
      await asking
      // The list from before must not stay on the page, and its being gone must not count as goods
      // that have left.
      expect([output.isLoaded, output.hasLeft]).toEqual([false, false])
    }
    expect(asked('GetOutputProducts2')).toMatchObject(inAreas(170, 0, 170, 0, 170))
  })

  test.each([
    ['come with their line', '501', 'EL01-01-01'],
    ['go to a shop that opens', '502', ''],
  ])('goods that %s need no area, though the server offers some', async (_, order, symbol) => {
    // An area is needed only when the suggestion has no line and the shop isn't about to open.
    // Order 501 brings a line and 502 is for an opening shop, so the offered area is passed over.
    const ListParentLocation = [{ LocationID: 1, LocationSymbol: 'IL' }]
    const { app, output, line, toOutput } = await suggested({ IsChoseParentLocation: true, ListParentLocation }, order)
    await toOutput()
    expect([isShown(app, LineAreaDialog), output.isLoaded, line.LocationSymbol]).toEqual([false, true, symbol])
  })

  test('a product that is unticked keeps its package at the output location', async () => {
    const { world, output, line, leave, toOutput } = await picker(
      { ...wholesale, leavesCartons: false },
      ['401'],
      'testLine',
    )
    await toOutput()
    output.listOutputProduct[0]!.IsCheck = false
    output.outputLocation = line.LocationSymbol
    await leave()
    const packages = world.use(Packages)
    // `places` holds the packages that went to the line. The unticked product is the one in the
    // box, so the box is missing there while the other package has moved.
    expect(packages.parcels.map(({ number }) => [number === box, packages.places.has(packages.idOf(number))])).toEqual([
      [true, false],
      [false, true],
    ])
  })

  test('an order that is unticked keeps its box, though another one gets the same product', async () => {
    const { screen, world, device, output, line, leave, toOutput, goPicking, take, push } = await picker(
      wholesale,
      ['401', '402'],
      'testLine',
    )
    // The first walk fills the second box for order 401. The walk inside `toOutput` then picks for
    // 402 into the usual box, so the two orders get the same product in separate boxes.
    await goPicking()
    device.codes.push('TXL0000002')
    await screen.boxes.ScanBox()
    while (screen.run.infoProduct) await take()
    await push()
    await toOutput()
    // Ticked by order and not by product; choosing packages by product alone would take both boxes
    // along.
    for (const row of output.listOutputProduct) row.IsCheck = row.DevisionCode === 'SC2612000402'
    output.outputLocation = line.LocationSymbol
    await leave()
    const packages = world.use(Packages)
    const hasLeft = ['TXL0000002', box].map((number) => packages.places.has(packages.idOf(number)))
    expect(hasLeft).toEqual([false, true])
  })

  test('an order that is removed takes its packages along, and no others', async () => {
    const { screen, output, toOutput } = await picker(wholesale, ['301', '302'], 'testLine')
    await toOutput()
    const orders = () => [...new Set(output.lstPackageDetail.map(({ DevisionCode }) => DevisionCode))]
    const before = orders()
    // A package that names no order goes with its product.
    output.lstPackageDetail.push({ ...output.lstPackageDetail.at(-1)!, DevisionCode: null! })
    await screen.ClearAllByVoucherConcern('SC2612000301')
    expect([before, orders()]).toEqual([
      ['SC2612000301', 'SC2612000302'],
      ['SC2612000302', null],
    ])
  })

  test('goods go only to the opening line that the server has agreed to', async () => {
    const { device, output, line, leave, toOutput, asked } = await picker(wholesale, ['502'], 'testLine')
    await toOutput()
    // The first line isn't meant for an opening shop and is refused. The second is accepted and
    // agreed to. The third is declined by the answer 2, so its code stays typed while the agreed
    // line is still EL01-01-03; leaving is then refused and no voucher is requested.
    device.answers = [1, 1, 2]
    for (const code of ['EL01-01-02', 'EL01-01-03', 'EL01-01-01']) {
      output.outputLocation = code
      await line.InsertLine()
    }
    await leave()
    expect([device.alerts, line.LocationSymbol, asked('CreateOutputVoucher')]).toEqual([
      ['Siêu thị khai trương vui lòng quét Line chờ khai trương', 'Vui lòng nhập vị trí chờ lên xe.'],
      'EL01-01-03',
      [],
    ])
  })
})

test.each(['ĐỒNG BỘ NGAY', 'ĐI LẤY HÀNG'])(
  'a picked area shows as done after "%s", past a lost network',
  async (button) => {
    const { app, screen, device, goPicking, take, push } = await picker(divisionOrders, ['401'])
    const { areas } = screen.job
    await goPicking()
    app.root.IsOnline = false
    while (screen.run.infoProduct) await settled(take())
    expect(isShown(app, SyncDialog)).toBe(true)
    // While offline the area has already lost its tick, but its state is marked as outdated
    // because the server can't be asked yet.
    const meanwhile = [areas.isOutdated, areas.lstParentLocation[0]!.ISCHECK]
    app.root.IsOnline = true
    if (button === 'ĐỒNG BỘ NGAY') {
      screen.gate.SyncData()
      await push()
      await pass(3_000)
    } else {
      // Closing the dialog leaves the messages queued. Once they are pushed, the next press for
      // picking finds nothing left and brings the areas up to date as well.
      screen.gate.dismiss()
      await push()
      await goPicking()
      expect(device.alerts).toEqual(['Không còn sản phẩm nào cần đi lấy trong những khu vực đang chọn.'])
    }
    expect(areas.lstParentLocation[0]).toMatchObject({ ISDONE: true, ISCHECK: false })
    expect([meanwhile, areas.isOutdated]).toEqual([[true, false], false])
  },
)
