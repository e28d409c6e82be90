/*
 * Drives the confirmation of a pick against a practice server: quantities are counted at a stop
 * and confirmed with or without reasons, and the outcome is read from the queued messages, the
 * alerts, the stop and box the walk goes on with, and the server's stock. Most tests start from
 * atSoap, which can reshape the lines the server suggests. A confirmed pick only waits in the
 * queue until push() sends it, so stock is read after a push; the count of a shelf that gave
 * nothing is the exception and reaches the server at once. Each test makes its own picker.
 */
import { describe, expect, test, vi } from 'vitest'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { letterLines } from '@practice/letterPicking/letterLines'
import type { StoreRule } from '@practice/letterPicking/LetterStore'
import { ServerLogs } from '@practice/serverLog/ServerLogs'
import { SkipReports } from '@practice/voicePicking/SkipReports'
import { lockAndAllocate } from '@practice/voicePicking/voiceRoutes'
import type { World } from '@practice/World'
import { answer } from '@tests/support/dialogs'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { serverStock } from '@tests/support/serverStock'
import type { AreaRequest } from '../../shared/orders/OrderJob'
import ChangeReasonsDialog from '../../shared/reasons/ChangeReasonsDialog.vue'

const [order, box] = ['SC2616000900', 'TXL1600001']
type Picker = Awaited<ReturnType<typeof letterPicker>>

/** At the shelf of the soap, which comes in cartons of 24, with an open box. `change` alters the server's lines. */
async function atSoap(
  quantity: number,
  change = (rows: SuggestedProduct[]) => rows,
  facts = {},
  rules: StoreRule[] = [],
) {
  // Set in prepare and read in instead, which has to allocate from the same world that holds the
  // order; so prepare must run before the first request for lines.
  let world: World
  const picker = await letterPicker({
    rules,
    prepare(made) {
      const goods = (world = made).use(LetterGoods)
      goods.order('000900', facts, [goods.soap, quantity], [goods.towels, 1])
    },
    // Only the request for the order's lines gets a reply of its own; for other requests undefined
    // is returned.
    instead(url, { body }) {
      if (!url.endsWith('ByParentLocationIDv1')) return undefined
      const reply = letterLines(world, order, lockAndAllocate(world, body as AreaRequest).objLocation)
      // The last line of the reply is taken to be the towels and is put back behind the changed
      // soap. The soap thus stays the first stop, and the towels show where the walk goes once the
      // soap is done.
      const [towels, ...soap] = reply.objLocation!.toReversed()
      return JSON.stringify({ ...reply, objLocation: [...change(soap), towels] })
    },
  })
  await picker.goPicking(order)
  await picker.filling.ScanBox(box)
  return picker
}

/**
 * The categories of the queued reports, in their order. Steps without a category, such as those of
 * a pick, fall out through the empty list.
 */
const reports = async ({ steps }: Picker) => (await steps()).flat().flatMap(({ values }) => values.I_CATEGORYID ?? [])

/** The same goods as lines of 5, each of another day. */
const inFives = ([row]: SuggestedProduct[]) =>
  [1, 2, 3].map((day) => ({ ...row!, Quantity: 5, ExpiredDate: `2030-01-0${day}` }))

// The numbers are the stops' quantities: 5 and 3 of the same goods make one stop of 8, an exact
// copy adds nothing to the 5, and another status gives two stops of 5.
test.for([
  ['of another quantity is taken along', [{ Quantity: 3 }], [8]],
  ['in another status has a stop of its own, as a stop’s goods are moved in one', [{ InventoryStatusID: 3 }], [5, 5]],
  ['that is only a copy is dropped', [{}], [5]],
  ['is taken along once, whatever its copies', [{ Quantity: 3 }, { Quantity: 3 }], [8]],
] as const)('a further line of the same goods %s', async ([, further, quantities]) => {
  // Stt differs between the lines even where nothing else does, so a copy has to be recognised
  // without it.
  const { run } = await atSoap(10, ([row]) =>
    [{}, ...further].map((differs, position) => ({ ...row!, Quantity: 5, Stt: row!.Stt + position, ...differs })),
  )
  const asked: number[] = []
  // Steps through the stops without confirming, until the towels end the soap's stops.
  for (; run.stop.ProductName === 'Xà bông sả'; run.next()) asked.push(run.stop.Quantity)
  expect(asked).toEqual(quantities)
})

// The shelf is called empty at the first status though the walk comes back to it for the second.
// The 295 left after 5 were picked show that no count has cleared the shelf in between.
test('goods in another status are still asked for when the first weren’t there, and the shelf isn’t counted before', async () => {
  const picker = await atSoap(10, ([row]) =>
    [1, 3].map((status) => ({ ...row!, Quantity: 5, Stt: status, InventoryStatusID: status })),
  )
  picker.count(0, 0)
  await picker.confirm({ shelfEmpty: true })
  expect([picker.run.stop.InventoryStatusID, picker.run.stop.Quantity]).toEqual([3, 5])
  await picker.confirm()
  await picker.push()
  expect(serverStock(picker.world, 'Xà bông sả')).toEqual({ 'H01-01-02': 295, 'X01-01-01': 5 })
})

// Of 53 pieces, 48 are asked for in cartons and 5 loose. One carton and 5 loose make 29 in the box
// area and leave 271 of 300; with only 3 loose it is 27, and the count clears the shelf, so its
// entry is gone.
test.for([
  ['isn’t counted when they were', 5, { 'H01-01-02': 271, 'X01-01-01': 29 }],
  ['is counted when they are short too', 3, { 'X01-01-01': 27 }],
] as const)('a shelf without enough cartons is left to the loose pieces, and %s', async ([, loose, stock]) => {
  const { run, count, confirm, asked, push, world } = await atSoap(53, ([row]) => [
    { ...row!, Quantity: 48, ConvertQuantityUnit: { ...row!.ConvertQuantityUnit, BasicQuantity: 0 } },
    {
      ...row!,
      Quantity: 5,
      Stt: 9,
      ConvertQuantityUnit: {
        ExchangeQuantity: 0,
        BasicQuantity: 5,
        ExchangeQuantityUnitName: 'Cục',
        ExchangeQuantityRateDisplay: '',
      },
    },
  ])
  count(1, 0)
  await confirm({ shelfEmpty: true })
  expect(run.stop.Quantity).toBe(5)
  // The second carton is reported as skipped with its 24 pieces, while the stop for the loose ones
  // is still to come.
  expect(asked('PutAwayProductSkipSaveImg')).toMatchObject([{ objPutAwayProductSkipBO: { Quantity: 24 } }])
  count(0, loose)
  // Taking all 5 is no change and asks for no reasons; with 3 the empty shelf has to be given
  // again, and this time no later stop puts the count off.
  await confirm(loose < 5 ? { shelfEmpty: true } : undefined)
  await push()
  expect(serverStock(world, 'Xà bông sả')).toEqual(stock)
})

// The 7 pieces are shared over three lines of 5 as 5, 2 and 0. The line with 0 still needs its
// message, since the stock count travels in the last one. The first message moves all 7 under the
// first line's expiry date.
test('each line has a message; the first moves the goods, and the last counts the empty shelf', async () => {
  const picker = await atSoap(15, inFives)
  picker.count(0, 7)
  await picker.confirm({ shelfEmpty: true })
  const [report, ...picks] = await picker.steps()
  expect(report![0]!.values.I_CONTENT).toBe(
    '(Lấy hàng) Báo sản phẩm [Xà bông sả (1010160002)] tại vị trí [H01-01-02/1488] hết tồn' +
      ` tại vị trí [H01-01-02/1488], lệnh chia ${order}`,
  )
  expect(picks.map((steps) => steps.map(({ values }) => values))).toMatchObject([
    [
      { V_PICKEDQUANTITY: 5, V_PICKEDUSER: '1001', v_IMEI: null },
      { V_QUANTITY: 7, V_BATCHNO: 'L90', v_REALQUANTITY: 7, V_EXPIREDDATE: '2030-01-01' },
      { I_PACKAGENUMBER: box, I_QUANTITY: 7, I_BATCHNO: 'L90' },
    ],
    [{ V_PICKEDQUANTITY: 2 }],
    [{ V_PICKEDQUANTITY: 0 }, { ACTION: 'STOCKCOUNT', IMEI: '', LOCATIONSYMBOL: 'H01-01-02/1488' }],
  ])
  expect(picker.run.stop.ProductName).toBe('Khăn mặt sợi tre')
  await picker.push()
  // Only the 7 picked remain: the count has removed what the server still had on the shelf.
  expect(serverStock(picker.world, 'Xà bông sả')).toEqual({ 'X01-01-01': 7 })
})

describe('the rest of a short pick', () => {
  // Of 15 pieces 7 fit, so 8 are asked for again: 3 of the second line and 5 of the third. The
  // shares are therefore 5, 2, 0 for the first box and 3, 5 for the next.
  test('stays with the lines that were short, in the next box', async () => {
    const picker = await atSoap(15, inFives)
    picker.count(0, 7)
    await picker.confirm({ boxFull: true })
    expect([picker.run.stop.Quantity, picker.filling.awaitsBox]).toEqual([8, true])
    expect((await picker.steps())[0]![0]!.values.I_CONTENT).toContain('[Trọng lượng(1.40%) - Thể tích(1.75%)]')
    await picker.filling.ScanBox('TXL1600002')
    await picker.confirm()
    // The fallback applies to missing values only, so the 0 of the third line stays in the list.
    const picked = (await picker.steps()).flat().flatMap(({ values }) => values.V_PICKEDQUANTITY ?? [])
    expect(picked).toEqual([5, 2, 0, 3, 5])
  })

  // The line counts 2 units of 3 pieces. Goods move in pieces, 1 and then 5, but the line is
  // booked in its own unit as 1/3 and 5/3, which add up to the 2 it asked for.
  test('is what is missing also of a line that counts in threes', async () => {
    const picker = await atSoap(6, ([row]) => [{ ...row!, Quantity: 2, ExchangeQuantity: 3 }])
    picker.count(0, 1)
    await picker.confirm({ damaged: true })
    expect(picker.run.stop.Quantity).toBe(5)
    await picker.confirm()
    const values = (await picker.steps()).flat().map((step) => step.values)
    expect(values.flatMap((one) => one.V_QUANTITY ?? [])).toEqual([1, 5])
    expect(values.flatMap((one) => one.V_PICKEDQUANTITY ?? [])).toEqual([0.333333333, 1.666666667])
  })

  // One carton of 24 goes beside the box. A shortage is only asked for again when goods went into
  // the box, so the other 24 are given up and the towels follow.
  test('is dropped when nothing went into the box', async () => {
    const picker = await atSoap(48)
    picker.count(1, 0)
    await picker.confirm({ damaged: true })
    expect(picker.run.stop.ProductName).toBe('Khăn mặt sợi tre')
    expect(picker.boxes.unsealed(order)).toEqual([])
  })
})

// The 26 pieces are one carton and 2 loose, and the counts are cartons, then loose pieces. Where
// boxFull is missing from the ticks, that reason isn't offered at all, which differs from being
// offered without a tick.
test.for([
  ['less', [1, 1], { shelfEmpty: false, wrongPacks: false, boxFull: true, damaged: false }, 'số lượng lấy hàng'],
  ['nothing', [0, 0], { shelfEmpty: true, wrongPacks: false, damaged: false }, 'số lượng lấy hàng'],
  [
    'less, loose, as the box is full and not the shelf empty',
    [0, 5],
    { shelfEmpty: false, wrongPacks: true, boxFull: true, damaged: false },
    'số lượng lấy hàng và quy cách lấy hàng',
  ],
  ['all, loose', [0, 26], { shelfEmpty: false, wrongPacks: false, boxFull: false, damaged: true }, 'quy cách lấy hàng'],
  ['a carton and a minus', [1, -5], { shelfEmpty: false, wrongPacks: false, damaged: false }, 'số lượng lấy hàng'],
] as const)('taking %s asks for a reason, with the likely ones ticked', async ([, counts, ticks, change]) => {
  const picker = await atSoap(26)
  picker.count(...counts)
  // Not awaited, because the confirmation waits for the dialog, which is answered only in the next
  // step.
  void picker.confirm()
  expect(await answer(picker.app, ChangeReasonsDialog)).toEqual({
    change: 'điều chỉnh ' + change,
    product: '"Xà bông sả"',
    offered: { ...ticks, otherPacks: false },
  })
})

test.for([
  ['less', [1, 1], false, 1],
  ['less, and loose,', [0, 5], true, 21],
] as const)(
  'who takes %s for an online order is not told that the box is full or the shelf empty, and goes on with that box',
  async ([, counts, wrongPacks, rest]) => {
    const picker = await atSoap(26, undefined, {}, ['ecommerce'])
    picker.count(...counts)
    void picker.confirm()
    const offered = { shelfEmpty: false, wrongPacks, otherPacks: false, damaged: false }
    expect(await answer(picker.app, ChangeReasonsDialog)).toHaveProperty('offered', offered)
    // The counts are still there after the dialog was closed, so 25 or 5 of the 26 are booked and
    // 1 or 21 remain for the same box.
    await picker.confirm({ damaged: true })
    expect([picker.run.stop.Quantity, picker.filling.boxnumberID]).toEqual([rest, box])
  },
)

test('reasons that are closed book nothing; the button asks for them again, and the pick is booked once', async () => {
  const picker = await atSoap(26)
  picker.count(1, 0)
  const pressed = picker.confirm()
  await answer(picker.app, ChangeReasonsDialog)
  await pressed
  // Awaiting the first press before looking makes sure that it has ended without a message, an
  // alert or a change of the stop.
  expect([await picker.queued(), picker.device.alerts, picker.run.stop.Quantity]).toEqual([[], [], 26])
  await picker.confirm({ damaged: true })
  await picker.push()
  expect(serverStock(picker.world, 'Xà bông sả')).toEqual({ 'H01-01-02': 276, 'X01-01-01': 24 })
})

test('too much and a missing box book nothing', async () => {
  const picker = await atSoap(26)
  // A carton and 2.01 make 26.01, more than the 26 asked for. With 2.004 the sum rounds to 26.00
  // and passes that check, but the shares are capped at 26 and no longer equal the packed 26.004
  // at four decimals, so the second alert comes.
  for (const loose of [2.01, 2.004]) {
    picker.count(1, loose)
    await picker.confirm()
  }
  // Five loose pieces need a green box; without one there is nothing packed, and the confirmation
  // ends before it asks for reasons.
  picker.count(0, 5)
  picker.boxes.drop()
  await picker.confirm()
  expect(picker.device.alerts).toEqual([
    'Số lượng thực lấy [26.01] không được lớn hơn số lượng yêu cầu [26] .',
    expect.stringContaining('Số lượng lấy khác với số lượng có trong thùng xanh'),
    expect.stringContaining('Có sản phẩm cần để vào thùng xanh'),
  ])
  expect(await picker.queued()).toEqual([])
})

// The reports don't follow the order in which the reasons are given here: wrong packs (1) come
// before the empty shelf (3), and damage (52) is last. The final entry without category or order
// is the pick itself.
test('all reasons are reported in their order, before the pick; the changed packs without the order', async () => {
  const picker = await atSoap(26)
  picker.count(0, 5)
  await picker.confirm({ shelfEmpty: true, wrongPacks: true, boxFull: true, otherPacks: true, damaged: true })
  const values = (await picker.steps()).map(([step]) => step!.values)
  expect(values.map((one) => [one.I_CATEGORYID, one.I_VOUCHERCONCERN])).toEqual([
    [1, order],
    [4, order],
    [3, order],
    [20, undefined],
    [52, order],
    [undefined, undefined],
  ])
  expect(values[0]!.I_CONTENT).toContain('[Thùng(24) - Cục(1)]6 chai một lốc tại vị trí [H01-01-02/1488]')
})

test('goods of a transit order stay outside the box through the reasons and a failure, reported once', async () => {
  const picker = await atSoap(26, undefined, { isTransit: true })
  const outside = () => picker.confirm({ damaged: true }, picker.confirmation.ConfirmQuantityNotPutInPackageNumber)
  picker.count(1, 1)
  // The first attempt fails after its reports were made, and the second press makes them again;
  // still 23 and 52 may be queued only once.
  picker.failStorageOnce(/UPDPKD_SO/)
  await outside()
  await outside()
  expect(await reports(picker)).toEqual([23, 52])
  expect((await picker.steps()).at(-1)!.flatMap(({ values }) => values.I_PACKAGETYPE ?? [])).toEqual([0, 0])
  // Both the carton and the loose piece stayed outside, so the open box has gained no weight.
  expect(picker.filling.objPackage).toMatchObject({ weightused: 0 })
})

// The first trigger stops the update of the lines, which is only told to the picker. The second
// stops the message of the line with share 2, of 5, 2 and 0; the alert names it by its index 1,
// and the failure is also logged.
test.for([
  ['UPDATE ON WHS_ALLOCATEDPRODUCT', /^Lỗi cập nhật lấy hàng .*disk full UpdateAllocatedProduct$/, 0],
  [
    `INSERT ON OFFLINE_SYNC_MESSAGEPUSHDETAIL WHEN NEW.PARAM LIKE '%PICKEDQUANTITY","value":2,%'`,
    /^Lỗi xác nhận lấy hàng .*disk full 1$/,
    1,
  ],
] as const)(
  'a pick that fails at %s leaves box and stop as they were, and then counts once',
  async ([event, text, logs]) => {
    const picker = await atSoap(15, inFives)
    await picker.sql.executeSql(`CREATE TRIGGER full BEFORE ${event} BEGIN SELECT RAISE(ABORT, 'disk full'); END`, [])
    picker.count(0, 7)
    await picker.confirm({ boxFull: true })
    expect(picker.device.alerts).toEqual([expect.stringMatching(text)])
    await vi.waitFor(() => expect(picker.world.use(ServerLogs).entries).toHaveLength(logs))
    // The box takes in its goods only with a recorded pick, and boxFull is acted on after that, so
    // the box is still open and empty.
    expect(picker.filling.objPackage).toMatchObject({ boxnumberID: box, weightused: 0 })
    await picker.sql.executeSql('DROP TRIGGER full', [])
    // Counts the full 15 this time. Anything left of the failed 7 would show in the box's weight,
    // the stock or the sum of the lines.
    picker.count(0, 15)
    await picker.confirm()
    await picker.push()
    expect(picker.filling.objPackage).toMatchObject({ weightused: 1.5 })
    expect(serverStock(picker.world, 'Xà bông sả')).toEqual({ 'H01-01-02': 285, 'X01-01-01': 15 })
    const { data } = await picker.sql.select('SELECT SUM(PICKEDQUANTITY) AS picked FROM WHS_ALLOCATEDPRODUCT', [])
    expect(data).toEqual([{ picked: 15 }])
  },
)

test('a pick whose page is left while it is stored has its box sealed, and its serial number can’t be picked again', async () => {
  const picker = await atSoap(5, ([row]) => [{ ...row!, IMEI: '350001' }])
  void picker.confirm()
  // The page must be left after storing has begun and before it is done, hence the wait for
  // running work rather than for the confirmation.
  await vi.waitUntil(() => picker.app.working.count > 0)
  picker.screen.leave()
  await vi.waitUntil(async () => (await picker.queued()).length > 0)
  // A page opened anew has to find the box with its 5 pieces and the picked serial number,
  // although the page that stored them was gone.
  const { boxes, imeis } = picker.open().walk
  await vi.waitFor(() => expect(boxes.unsealed(order)).toEqual([box]))
  expect([boxes.measured(box).weightused, imeis.wasPicked('1010160002', '350001')]).toEqual([0.5, true])
})

test('a shelf that gave nothing is counted at once; when that fails the stop stays', async () => {
  let isDown = true
  const picker = await letterPicker({
    instead: (url) =>
      isDown && url.endsWith('StockCountProductInLocation') ? new Response('', { status: 500 }) : undefined,
  })
  await picker.goPicking('SC2616000401')
  picker.count(0, 0)
  await picker.confirm({ shelfEmpty: true })
  expect(picker.device.alerts).toEqual([expect.stringContaining('trên kệ H01-01-01/1488 không thành công')])
  isDown = false
  await picker.confirm({ shelfEmpty: true })
  // Read before the push: the count has already cleared the shelf, without going through the
  // queue.
  expect(serverStock(picker.world, 'Nước giặt 3 kg')).toEqual({})
  await picker.push()
  const reported = picker.world.received.booked('WHS.WHS_FEEDBACK_TYPE_INS').map(({ values }) => values.I_CATEGORYID)
  // The empty shelf was given as a reason twice, but is reported once.
  expect([picker.run.stop.ProductName, reported]).toEqual(['Xà bông sả', [3]])
  await vi.waitFor(() => expect(picker.world.use(SkipReports).reports).toMatchObject([{ ErrorType: '2' }]))
})

// No box is ever scanned here. The one queued step is the report of the reason, so no pick was
// booked.
test('a barcode that is passed over needs no box and books nothing, and the walk ends with a new suggestion', async () => {
  const picker = await letterPicker({ rules: ['barcodes'] })
  await picker.goPicking('SC2616000301')
  await picker.run.passOver()
  expect([picker.run.awaited, picker.device.spoken.at(-1)]).toEqual(['shelf', expect.stringContaining('siro')])
  picker.run.SpeechRecognitionLocation()
  await picker.confirm({ wrongPacks: true }, picker.confirmation.skipBarcode)
  expect([await reports(picker), (await picker.steps()).length]).toEqual([[1], 1])
  await vi.waitFor(() => expect(picker.device.alerts).toEqual([expect.stringContaining('sẽ gợi ý lại')]))
  expect(picker.run.stop.ProductName).toBe('Băng cá nhân')
})

// Skipping sets the counted quantity to 0 while it asks for reasons. In both cases the stop stays,
// so the quantity has to be restored, or the scanned device couldn't be booked as picked.
test.for([
  ['its reasons are closed', undefined],
  ['the empty shelf can’t be counted without a network', { shelfEmpty: true }],
] as const)('after "Bỏ qua" of a barcode, when %s, a scanned serial number books its device', async ([, reasons]) => {
  const picker = await letterPicker({
    rules: ['ict'],
    prepare(world) {
      const goods = world.use(LetterGoods)
      goods.order('000900', {}, [goods.phone, 1])
    },
  })
  const { app, run, proofs, confirmation, filling } = picker
  await picker.goPicking(order)
  await filling.ScanBox(box)
  run.stop.isRequiredBarcode = true
  app.root.IsOnline = false
  const skipped = picker.confirm(reasons, confirmation.skipBarcode)
  if (!reasons) await answer(app, ChangeReasonsDialog)
  await skipped
  // The network is back only after the skip has ended, so the count of the shelf has failed by
  // then.
  app.root.IsOnline = true
  void proofs.ScanIMEI(run.stop.IMEI!)
  // The phone is the order's only line, so no stop is left once its pick is recorded.
  await vi.waitFor(() => expect(run.infoProduct).toBeNull())
  await picker.push()
  expect(serverStock(picker.world, 'Điện thoại Sao Mai S5')).toMatchObject({ 'H01-02-01': 2, 'X01-01-01': 1 })
})
