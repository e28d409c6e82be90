/*
 * Plays whole walks against a practice server to pin down when a green box is open, measured,
 * full, sealed or asked about. letterPicker sets up the world, ScanBox opens a box or calls the
 * open one full, confirm books what was counted into it, and the tests read the outcome from
 * run.stop, boxes, seals and the recorded alerts, questions and steps. Booked steps wait in a
 * queue, so a test that looks at the server, or at what a later visit learns from it, calls push
 * first. The same 20 bags serve many tests: the first confirm books 12 of them, 36 kg, and leaves
 * 8.
 */
import { describe, expect, test, vi } from 'vitest'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { LetterStore } from '@practice/letterPicking/LetterStore'
import type { World } from '@practice/World'
import { answer, isShown } from '@tests/support/dialogs'
import { pass, settled } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { fillLocalStorage } from '@tests/support/storageFault'
import ChangeReasonsDialog from '../../shared/reasons/ChangeReasonsDialog.vue'
import { byTap, type Profile } from '../profiles'

const [first, second] = ['TXL1600001', 'TXL1600002']
const [order, otherOrder] = ['SC2616000101', 'SC2616000102']

/** Before 20 bags of 3 kg, in a store that seals its boxes. */
async function atDetergent(prepare?: (world: World) => void) {
  // The seal setting is made before the test's own prepare runs, so a test can still overwrite it.
  // The picker comes back in front of the goods with no box scanned yet.
  const picker = await letterPicker({
    prepare(world) {
      world.storeSettings.strActiveSealPackageStore = ',-1,'
      prepare?.(world)
    },
  })
  await picker.goPicking(order)
  return picker
}
/**
 * Replaces the whole info of the store, not just its BrandID. Tests pass it as a prepare, or call
 * it inside one.
 */
const outputsEachBox = (world: World) => void (world.stores.get(1488)!.info = { BrandID: 8 })
/**
 * Sets the weight that a box may hold, in kilograms. The setting is JSON text, as the store
 * settings carry it, and without this call a box holds 50: 36 kg then count as 72 %.
 */
const holding = (WEIGHT: number) => (world: World) => {
  world.storeSettings.objPropertiesPackage = JSON.stringify({ WEIGHT, VOLUME: 1 })
}

// 12 bags weigh 36 kg, which is 90 % of 40, so the question comes up. Answer 2 says that there is
// room: a second step reports it, the box stays open and no seals are asked for.
test('a box above 80 % stays open when the picker says that it has room, which is reported', async () => {
  const { filling, confirm, device, run, steps, seals } = await atDetergent(holding(40))
  await filling.ScanBox(first)
  device.answers.push(2)
  await confirm()
  await vi.waitFor(async () => expect(await steps()).toHaveLength(2))
  expect((await steps())[1]![0]!.values).toMatchObject({
    I_CATEGORYID: 54,
    I_CONTENT: `1001 - ${first}-${order}- NV xác nhận thùng còn có thể chứa hàng `,
  })
  expect([filling.boxnumberID, run.stop.Quantity, seals.objActiveSealPackage]).toEqual([first, 8, null])
})

// The same 90 %, but the question is closed with answer 0. Nothing marks the absence of a report,
// so the test waits a second before it finds that the step of the pick is still the only one.
test('closing the question about a box above 80 % says nothing of its room, and leaves it open', async () => {
  const { filling, confirm, device, steps } = await atDetergent(holding(40))
  await filling.ScanBox(first)
  device.answers.push(0)
  await confirm()
  await vi.waitFor(() => expect(device.questions).toHaveLength(1))
  await pass(1_000)
  expect([(await steps()).length, filling.boxnumberID]).toEqual([1, first])
})

// With 5 kg one bag of 3 kg fits and the 2 kg left take no other, so the box is closed and handed
// over for sealing. With 2 kg not even the first bag fits: the box never opens, nothing is
// confirmed, and there is nothing to seal.
test.for([
  ['takes not one more', 5, 'không thể bỏ thêm dù chỉ 1 Túi Nước giặt 3 kg. Vui lòng niêm seal và quét', first],
  ['is too small for one', 2, 'vượt quá khối lượng hoặc thể tích định mức', undefined],
] as const)('a box that %s is not the open one', async ([, capacity, text, toSeal]) => {
  const { filling, confirm, device, seals } = await atDetergent(holding(capacity))
  await filling.ScanBox(first)
  if (filling.boxnumberID) await confirm()
  await vi.waitFor(() => expect(filling.boxnumberID).toBeNull())
  expect(device.alerts).toEqual([expect.stringContaining(text)])
  expect(seals.objActiveSealPackage?.PackageID).toBe(toSeal)
})

test.for([
  ['without the limit', ({ rules }: LetterStore) => rules.delete('capacity')],
  ['of an online order, which may have no other,', ({ rules }: LetterStore) => rules.add('ecommerce')],
] as const)('a box %s takes everything, and is filled all the same', async ([, change]) => {
  const { filling, confirm, boxes } = await atDetergent((world) => change(world.use(LetterStore)))
  await filling.ScanBox(first)
  await confirm()
  // All 20 bags go in: 60 kg against the usual 50 make 120 %. The percentage isn't cut off at 100.
  expect(boxes.measured(first)).toMatchObject({ weightused: 60, percentused: 120 })
})

// The first scan splits the 20 bags into 12 for the box and 8 for later. The box is then called
// full with nothing booked and another one opened, and the 8 must still stand there after the
// confirm.
test('the rest of a split outlasts a change of box', async () => {
  const { filling, confirm, run } = await atDetergent()
  await filling.ScanBox(first)
  await filling.ScanBox()
  await filling.ScanBox(second)
  await confirm()
  expect(run.stop.lines.map((line) => line.InstockQuantity)).toEqual([8])
})

test('seals outlast a failure to store them, and the next walk knows the box from the server', async () => {
  const picker = await atDetergent()
  const { filling, seals, device } = picker
  await filling.ScanBox(first)
  await picker.confirm()
  await filling.ScanBox()
  // Only the first and the last code are taken. The second is a duplicate, the others have 6
  // digits, 11 digits and a letter, which makes four alerts. Codes of 7 and of 10 digits both
  // pass.
  for (const seal of ['1000001', '1000001', '123456', '12345678901', '100000A', '1234567890'])
    seals.ActiveSealPackage(seal)
  // Taking the alerts out of the list lets the next count show the storage failure alone.
  expect(device.alerts.splice(0)).toHaveLength(4)
  picker.failStorageOnce()
  await seals.ConfirmActiveSeal()
  // A failed store must leave the box unsealed and its typed codes in place, because the next
  // confirmation uses them without another scan.
  expect([device.alerts.length, picker.boxes.unsealed(order)]).toEqual([1, [first]])
  // Two presses at once must seal the box once: the match below fails if the server holds a second
  // entry.
  await Promise.all([seals.ConfirmActiveSeal(), seals.ConfirmActiveSeal()])
  await picker.push()
  expect(picker.world.use(LetterStore).seals).toMatchObject([{ box: first, codes: ['1000001', '1234567890'] }])
  // Drops what the phone remembers of the boxes, so that the load and the seal found after the
  // next start of the walk can only have come from the server.
  picker.boxes.forget()
  await picker.screen.leaveWalk()
  await picker.screen.goPicking()
  expect(picker.boxes.measured(first)).toMatchObject({ weightused: 36, percentused: 72, isactiveseal: true })
})

test('a full box that was left without seals holds its own order up on the next visit, and no other', async () => {
  const { app, filling, confirm, screen, open, push, world } = await atDetergent()
  await filling.ScanBox(first)
  await confirm()
  await filling.ScanBox()
  await push()
  screen.leave()
  // One visit: opens the page anew, loads the order and tells whether it was held up for seals. If
  // it was, the visit also seals the box, so calling this changes what the next visit finds.
  const awaitsSeals = async (code: string) => {
    const { job, walk } = open()
    await job.scan(code)
    const isHeldUp = walk.awaitsSeals
    for (const seal of isHeldUp ? ['1000001', '1000002'] : []) walk.seals.ActiveSealPackage(seal)
    if (isHeldUp) await walk.seals.ConfirmActiveSeal()
    return isHeldUp
  }
  // The order of these calls matters. The other order must be free while the box still lacks
  // seals, the first visit to its own order then seals it, and the second visit is no longer held
  // up.
  expect(await awaitsSeals(otherOrder)).toBe(false)
  expect(await awaitsSeals(order)).toBe(true)
  expect(await awaitsSeals(order)).toBe(false)
  await push()
  expect([world.use(LetterStore).seals, app.working.count]).toMatchObject([[{ order, box: first }], 0])
})

test.for([
  ['empty', false],
  ['filled on another phone', true],
] as const)('a box that is called full while it is %s goes on asking for seals: %s', async ([, isFilled]) => {
  const { filling, confirm, boxes, screen } = await atDetergent()
  await filling.ScanBox(first)
  if (isFilled) await confirm()
  // The phone forgets that the order used this box, as if it had been filled elsewhere. Whether
  // seals are still needed must then follow from the reload that leaveWalk does: yes for the box
  // with goods, no for the empty one.
  boxes.forgetUse(order)
  await filling.ScanBox()
  expect(filling.boxnumberID).toBeNull()
  await screen.leaveWalk()
  expect(screen.walk.awaitsSeals).toBe(isFilled)
})

test('a box without seals holds the output of its own order back, and of no other', async () => {
  const { filling, confirm, screen, open, push } = await atDetergent()
  await filling.ScanBox(first)
  await confirm()
  await push()
  screen.leave()
  // Tries to output an order on a newly opened page and returns the boxes that the output stopped
  // for. An empty list means that no box held it back.
  const heldBack = async (code: string) => {
    const { job, walk, wayOut } = open()
    await job.scan(code)
    await wayOut.OutputProducts()
    return walk.seals.listBoxNotActiveSeal
  }
  // The other order goes first, while the box is certainly still unsealed, so its empty list isn't
  // owed to a seal.
  expect([await heldBack(otherOrder), await heldBack(order)]).toEqual([[], [first]])
})

test('each box of an order has its own load and seals, also after a reload, until the order ends', async () => {
  const { screen, filling, boxes, seals, confirm, push } = await atDetergent()
  for (const box of [first, second]) {
    await filling.scanBarcodeBox(box)
    await confirm()
    filling.closeBox()
  }
  expect([first, second].map((box) => boxes.measured(box).weightused)).toEqual([36, 12])
  // Collects the unsealed boxes after each stage, to be compared in one go at the end: both boxes,
  // then only the second once the first is sealed, unchanged by the reload and by ClearAll, and
  // none after the order has ended.
  const unsealed = [boxes.unsealed(order)]
  seals.ChoiceActiveSeal(first)
  for (const seal of ['1000001', '1000002']) seals.ActiveSealPackage(seal)
  await seals.ConfirmActiveSeal()
  unsealed.push(boxes.unsealed(order))
  await push()
  await screen.leaveWalk()
  await screen.goPicking()
  unsealed.push(boxes.unsealed(order))
  await screen.orderEnd.ClearAll()
  // While it is asked what becomes of the areas, the goods can still leave.
  unsealed.push(boxes.unsealed(order))
  // The answer ends the order, and only then does the controller forget which boxes it used.
  // Forgetting them earlier would let goods leave in a box without seals.
  await screen.completion.answer()
  expect([...unsealed, boxes.unsealed(order)]).toEqual([[first, second], [second], [second], [second], []])
})

// With the local storage full the box can't be remembered there, yet the 36 kg and the missing
// seals must be known as long as the page is open.
test('a phone without room to remember a box still knows its fill, and that it needs seals', async () => {
  const { filling, confirm, boxes, device } = await atDetergent()
  fillLocalStorage(device)
  await filling.ScanBox(first)
  await confirm()
  expect([boxes.measured(first).weightused, boxes.unsealed(order)]).toEqual([36, [first]])
})

test('a carton that is taken into the box needs one, and travels in it', async () => {
  const { goPicking, filling, run, confirm, steps } = await letterPicker()
  await goPicking('SC2616000401')
  await run.passOver()
  run.SpeechRecognitionLocation()
  // A carton travels without a box by default. Only the choice to take it in makes the stop wait
  // for one.
  expect(filling.needsBox).toBe(false)
  await filling.ConfirmTakeInPackage()
  expect(filling.awaitsBox).toBe(true)
  await filling.ScanBox(first)
  await confirm()
  expect((await steps())[0]![2]!.values).toMatchObject({ I_PACKAGENUMBER: first, I_PACKAGETYPE: 1, I_QUANTITY: 1 })
})

describe('loose pieces in the place of a carton', () => {
  // The stop asks for 24 pieces of soap, which is one carton. count takes cartons first and loose
  // pieces second, so 5 loose pieces are confirmed here before any box is open. The order is made
  // as 000900 and scanned with SC2616 in front.
  async function atCarton(profile?: Profile, capacity = 50) {
    const picker = await letterPicker({
      profile,
      prepare(world) {
        world.storeSettings.strActiveSealPackageStore = ',-1,'
        holding(capacity)(world)
        const goods = world.use(LetterGoods)
        goods.order('000900', {}, [goods.soap, 24])
      },
    })
    await picker.goPicking('SC2616000900')
    picker.count(0, 5)
    await picker.confirm()
    return picker
  }

  test('need a box, and travel in it', async () => {
    const { filling, run, confirm, device, steps } = await atCarton()
    expect(device.alerts).toEqual([expect.stringContaining('Vui lòng quét thùng xanh')])
    await filling.ScanBox(first)
    await confirm({ boxFull: true })
    expect((await steps()).flat().map(({ values }) => values)).toContainEqual(
      expect.objectContaining({ I_PACKAGENUMBER: first, I_QUANTITY: 5 }),
    )
    // 5 of the 24 pieces are booked into the box, and 19 are still to be picked.
    expect(run.stop.Quantity).toBe(19)
  })

  // The box takes only 3 of the 5 pieces, so the scan cuts the stop down to 3. That they make up a
  // full stop now must not hide that a carton was asked for: the reason is still due, and 24 - 3 =
  // 21 remain.
  test('need their reason also when the box takes only some of them', async () => {
    const { filling, run, confirm } = await atCarton(undefined, 0.3)
    await filling.ScanBox(first)
    expect(run.stop.Quantity).toBe(3)
    await confirm({ otherPacks: true })
    expect(run.stop.Quantity).toBe(21)
  })

  test('that were mistyped can be put right, and leave a box that was scanned for them empty', async () => {
    const { filling, run, count, confirm, boxes } = await atCarton()
    expect([filling.awaitsBox, filling.countsIntoBox]).toEqual([false, true])
    await filling.ScanBox(first)
    // Corrects the count to one whole carton, which needs no box. The box that was scanned for the
    // loose pieces therefore ends with no weight and no need for seals, and the walk is over.
    count(1, 0)
    expect(filling.countsIntoBox).toBe(false)
    await confirm()
    expect([run.infoProduct, boxes.measured(first).weightused, boxes.unsealed('SC2616000900')]).toEqual([null, 0, []])
  })

  // The list of alerts is compared as a whole, so a request for a box beside the text about
  // reasons would fail the test.
  test('ask for no box on the page that can’t take them for want of a reason', async () => {
    const { device } = await atCarton(byTap)
    expect(device.alerts).toEqual([byTap.noReasons])
  })
})

describe('a box that is called full in the middle of a stop', () => {
  type Options = NonNullable<Parameters<typeof letterPicker>[0]>
  // Pairs of box and quantity for the booked lines that travel in a box. Lines without a package
  // number are left out.
  const sent = (steps: { values: Record<string, unknown> }[][]) =>
    steps.flat().flatMap(({ values }) => (values.I_PACKAGENUMBER ? [[values.I_PACKAGENUMBER, values.I_QUANTITY]] : []))

  async function atSoap(options: Options = {}) {
    const picker = await letterPicker({
      ...options,
      prepare(world) {
        const goods = world.use(LetterGoods)
        goods.order('000900', {}, [goods.soap, 20])
        options.prepare?.(world)
      },
    })
    await picker.goPicking('SC2616000900')
    await picker.filling.ScanBox(first)
    return picker
  }

  // 6 of 20 pieces are counted when the box is called full, so 14 remain for the next one. The
  // reason boxFull already says that the box is full; with any other reason given, the picker is
  // asked.
  test.for([
    ['and the next one is scanned then', undefined, { boxFull: true }, []],
    ['by a scan of the next one', second, { boxFull: true }, []],
    ['although the picker gives another reason', second, { damaged: true }, ['đã đầy?']],
  ] as const)('keeps what was counted into it, %s', async ([, scanned, reasons, questions]) => {
    const { filling, run, count, confirm, steps, device } = await atSoap()
    count(0, 6)
    // The second argument takes the place of the usual press: here the scan itself brings up the
    // question for reasons.
    await confirm(reasons, () => filling.ScanBox(scanned))
    expect([run.stop.Quantity, filling.boxnumberID]).toEqual([14, scanned ?? null])
    expect(device.questions).toEqual(questions.map((text) => expect.stringContaining(text)))
    if (!scanned) await filling.ScanBox(second)
    await confirm()
    expect(sent(await steps())).toEqual([
      [first, 6],
      [second, 14],
    ])
  })

  test('leaves the cartons of the next stop, which go into no box, as they are', async () => {
    const { goPicking, filling, run, count, confirm } = await letterPicker({
      prepare(world) {
        const goods = world.use(LetterGoods)
        goods.order('000900', {}, [goods.detergent, 2], [goods.soap, 72])
        holding(6.5)(world)
      },
    })
    await goPicking('SC2616000900')
    await filling.ScanBox(first)
    count(0, 1)
    await confirm({ shelfEmpty: true }, () => filling.ScanBox(second))
    // The next stop keeps its 72 pieces undivided although the open box holds just 6.5 kg, because
    // cartons aren't measured against it.
    expect([run.stop.Quantity, filling.boxnumberID]).toEqual([72, second])
  })

  test('is asked about once where the next stop finds it nearly full', async () => {
    const { filling, run, count, confirm, seals, device } = await atDetergent(holding(40))
    await filling.ScanBox(first)
    // 11 bags weigh 33 kg, 82.5 % of 40, so the next stop finds the box nearly full as well, with
    // 20 - 11 = 9 bags left.
    count(0, 11)
    const { confirm: answered } = device.dialogs
    // Delays each answer, so that a second question would have time to appear while the first is
    // still open.
    device.dialogs.confirm = (question) => pass().then(() => answered(question))
    await confirm({ damaged: true }, () => filling.ScanBox())
    expect(device.questions).toEqual([expect.stringContaining('đã vượt 80% sức chứa')])
    expect([run.stop.Quantity, seals.objActiveSealPackage?.PackageID]).toEqual([9, first])
  })

  test('stays open, with nothing booked, until the barcode is scanned and reasons are given', async () => {
    const { app, filling, run, count, queued, device } = await atSoap()
    count(0, 6)
    run.stop.isRequiredBarcode = true
    await filling.ScanBox(second)
    expect(device.alerts).toEqual(['Vui lòng quét barcode sản phẩm để tiếp tục lấy hàng'])
    run.stop.isokbarcode = true
    // Not awaited yet, since the call waits for the dialog that the next line closes without a
    // reason. The box stays open and the count of 6 stays as it was.
    const pressed = filling.ScanBox(second)
    await answer(app, ChangeReasonsDialog)
    await pressed
    expect([filling.boxnumberID, run.stop.TotalQuantity, await queued(), device.questions]).toEqual([first, 6, [], []])
  })

  // In these cases no reasons are collected: either all 20 pieces are counted and nothing is
  // missing, or the page or the order doesn't allow for it. The question is then the only thing
  // that happens, with neither a dialog nor a queued step.
  test.for<[string, Options, number]>([
    ['all that was asked for still stands there', {}, 20],
    ['the page has no reasons', { profile: byTap }, 6],
    ['the order may have no other box', { rules: ['ecommerce'] }, 6],
    ['the store outputs each box, and all still stands there', { prepare: outputsEachBox }, 20],
  ])('is only asked about when %s', async ([, options, counted]) => {
    const { app, filling, count, queued, device } = await atSoap(options)
    count(0, counted)
    void filling.ScanBox()
    await pass()
    expect(device.questions).toEqual([expect.stringContaining(`Xác nhận báo thùng xanh ${first} đã đầy`)])
    expect([isShown(app, ChangeReasonsDialog), await queued()]).toEqual([false, []])
  })
})

// 5 bags are 15 kg, a quarter of 60, and raise no question about the load. 11 bags are 33 kg of
// 40, above 80 %, so that question replaces the other one and must not be followed by it.
test.for([
  ['at once when it is the reason', 60, 5, { boxFull: true }, []],
  ['when the picker agrees after another reason', 60, 5, { damaged: true }, ['đã đầy và xuất hàng (YRMO)']],
  ['once where the next stop finds it nearly full', 40, 11, { damaged: true }, ['đã vượt 80% sức chứa']],
] as const)(
  'a store that outputs each box lists what was counted into a full one %s',
  async ([, capacity, counted, reasons, questions]) => {
    // This runs after the seal setting of atDetergent, so the value set here is the one that
    // counts.
    const { filling, run, count, confirm, device, screen, asked } = await atDetergent((world) => {
      outputsEachBox(world)
      holding(capacity)(world)
      world.storeSettings.strActiveSealPackageStore = ''
    })
    await filling.ScanBox(first)
    count(0, counted)
    await settled(confirm(reasons, () => filling.ScanBox()))
    expect(device.questions).toEqual(questions.map((text) => expect.stringContaining(text)))
    // The list for the output is loaded once, and holds what was counted and not the 20 that were
    // asked for.
    expect([screen.wayOut.fullBox.isFullPackage, asked('GetAllocatedProductBySO').length]).toEqual([true, 1])
    expect(screen.wayOut.output.listOutputProduct).toMatchObject([{ Quantity: counted }])
    expect(run.stop.Quantity).toBe(20 - counted)
  },
)

test.for(['open', 'awaited'])(
  'while a box is %s, a proved device that is scanned again is no box, and another one takes its place on request',
  async (state) => {
    const imei = (number: number) => `35160000000000${number}`
    const { goPicking, filling, proofs, confirm, run, device, steps } = await letterPicker()
    await goPicking('SC2616000201')
    run.stop.LISTIMEI = imei(2)
    if (state === 'open') await filling.ScanBox(first)
    await proofs.ScanIMEI(imei(1))
    await filling.ScanBox(imei(1))
    expect([device.alerts, device.questions]).toEqual([[], []])
    // Answer 2 refuses the exchange, so the first device stays. The same scan is then repeated
    // without a prepared answer, which agrees, and the second device takes its place.
    device.answers.push(2)
    await filling.ScanBox(imei(2))
    expect([run.stop.IMEI, run.stop.IsScanedIMEI]).toEqual([imei(1), true])
    await filling.ScanBox(imei(2))
    expect([run.stop.IMEI, run.stop.IsScanedIMEI]).toEqual([imei(2), true])
    const question = `IMEI [${imei(1)}] chưa được xác nhận. Trả về kệ và lấy IMEI [${imei(2)}]?`
    expect([device.alerts, device.questions]).toEqual([[], [question, question]])
    // Goes back to the first device, which is the one that must be booked. After the confirm the
    // stop shows the second device as the next to be fetched.
    await filling.ScanBox(imei(1))
    if (state === 'awaited') await filling.ScanBox(first)
    await confirm()
    expect((await steps()).flat().flatMap(({ values }) => values.I_IMEI ?? [])).toEqual([imei(1)])
    expect([run.stop.IMEI, device.alerts]).toEqual([imei(2), []])
  },
)

// 48 pieces are two cartons of 24. A box for 50 kg takes both, and the picker stops after one; a
// box for 2.5 kg cuts the stop down by itself. Either way 24 remain and wait for the next box.
test.for([
  ['the picker reports it full', 50],
  ['it takes no more', 2.5],
] as const)('of cartons that are taken into a box the rest goes into the next one when %s', async ([, capacity]) => {
  const { goPicking, filling, run, count, confirm, steps } = await letterPicker({
    prepare(world) {
      const goods = world.use(LetterGoods)
      goods.order('000900', {}, [goods.soap, 48])
      holding(capacity)(world)
    },
  })
  await goPicking('SC2616000900')
  await filling.ConfirmTakeInPackage()
  await filling.ScanBox(first)
  // Tells the two cases apart by what the scan left of the stop: only an uncut one needs the count
  // lowered and a reason given.
  const isWhole = run.stop.Quantity === 48
  if (isWhole) count(1, 0)
  await confirm(isWhole ? { boxFull: true } : undefined)
  await vi.waitFor(() => expect([run.stop.Quantity, filling.awaitsBox]).toEqual([24, true]))
  await filling.ScanBox(second)
  await confirm()
  const packages = (await steps()).flat().flatMap(({ values }) => values.I_PACKAGENUMBER ?? [])
  expect(packages).toEqual([first, second])
})
