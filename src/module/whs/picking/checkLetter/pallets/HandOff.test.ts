/*
 * Runs the hand-over of picked goods against a practice server, from the scan of a pallet to the
 * queued record and the stage that follows. The first tests deal with fixed pallets, which the
 * server must grant to an order, and with claims whose answer is missing; the last two with the
 * check before packing. Expectations compare what the picker sees with the pallets that Dispatch
 * holds.
 */
import { expect, test, vi } from 'vitest'
import { Dispatch } from '@practice/qualityCheck/Dispatch'
import { settled } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import { pickWhole } from '@tests/support/picking/pickedOrder'
import { lostAnswer } from '@tests/support/practiceApp'

const order = 'SC2617000107'
/**
 * The second code has characters with a meaning in URLs, so the case that expects it at the server
 * also shows that it arrives whole.
 */
const [first, second] = ['PLCD0001', 'PLCD/02?#']

/**
 * The server carries out the request and only its answer is missing. With unsent, the 504 comes in
 * place of the server, so nothing is claimed.
 */
const lost = () => lostAnswer
const unsent = () => new Response('', { status: 504 })
const free = () => JSON.stringify({ IsError: false, Result: [] })
const serving = () => JSON.stringify({ IsError: false, Result: [{ PACKAGENUMBER: first, VOUCHERCONCERN: order }] })
const refused = () => JSON.stringify({ IsError: true, Message: 'Pallet đã có lệnh' })

/** Orders whose goods go to packing on fixed pallets, one of them picked. */
async function fixedPallets() {
  /** Take the server's place at the next requests of these names. */
  const instead: Record<'CheckPackageStatusNew' | 'WHSPakagePrintedInsert', (() => unknown)[]> = {
    CheckPackageStatusNew: [],
    WHSPakagePrintedInsert: [],
  }
  const { open, world, device, steps, failStorageOnce } = await letterPicker({
    prepare(world) {
      world.stores.get(1488)!.info = { CompanyID: 1 }
      world.use(Dispatch).rules.add('fixedPallets')
      pickWhole(world, order)
    },
    // Requests are matched by the last part of their path, and each function serves one of them.
    // With none left, undefined lets the practice server answer.
    instead: (url) => instead[url.split('/').at(-1) as keyof typeof instead]?.shift()?.(),
  })
  return {
    instead,
    failStorageOnce,
    /** Scans the pallet on a new visit of the page, to hand the order over without QC. Gives what the picker has read. */
    async scan(code: string, of = order): Promise<string | undefined> {
      // A new page has no pallet in memory, so what links one scan to the next is what the device
      // and the server have kept.
      const { config, job, pallets } = open()
      await vi.waitUntil(() => config.isStorePackageTool !== undefined)
      await job.scan(of)
      // Stands in for the tap on "Không QC", and has to come before the scan, which reads it to
      // choose between the hand-over without QC and the one to QC.
      pallets.handOff.way = 'noQc'
      // Emptied after the order has loaded, so that undefined means this pallet scan itself raised
      // no alert.
      device.alerts.length = 0
      await settled(pallets.handOff.ScanPalletCode(code))
      return device.alerts.at(-1)
    },
    /** The pallets that orders have at the server. */
    taken: () => world.use(Dispatch).pallets.map(({ code }) => code),
    /** Those on which goods were handed over. */
    handedOver: async () =>
      (await steps()).map(([record]) => JSON.parse(String(record!.values.I_PARAM)).strPalletNumber),
  }
}

test('a fixed pallet is its order’s until goods are handed over on it, also when a hand-over couldn’t be stored', async () => {
  const { scan, instead, failStorageOnce, taken, handedOver } = await fixedPallets()
  const isInUse = expect.stringContaining('không phải pallet trống')
  failStorageOnce()
  expect(await scan(first)).toContain('Lỗi đồng bộ ghi nhận pallet')
  // The failed hand-over left the claim noted on the device, as it is cleared only once the record
  // is queued. Another order is therefore refused the pallet, while its own order gets through
  // without an alert.
  expect([await scan(first, 'SC2617000105'), await scan(first)]).toEqual([isInUse, undefined])
  // Goods have now been handed over and the claim is no longer noted, so even the pallet's own
  // order is told that it isn't empty.
  instead.CheckPackageStatusNew = [serving]
  expect([await scan(first), taken(), await handedOver()]).toEqual([isInUse, [first], [first]])
})

test.each([
  ['the order has the first', lost, [], `Lệnh ${order} đang lấy pallet ${first}.`, [first]],
  ['the server can’t tell', unsent, [unsent], 'Wifi mất kết nối', []],
  ['the first claim never arrived', unsent, [], undefined, [second]],
])('after a claim without an answer another fixed pallet, when %s', async (_, claim, checks, text, pallets) => {
  const { scan, instead, taken, handedOver } = await fixedPallets()
  instead.WHSPakagePrintedInsert = [claim]
  expect(await scan(first)).toContain('Wifi mất kết nối')
  instead.CheckPackageStatusNew = checks
  // Where text is undefined, && passes it on and the scan must end without an alert.
  expect(await scan(second)).toEqual(text && expect.stringContaining(text))
  // A text means that the second scan stopped before any hand-over; without one the second pallet
  // is both taken and handed over.
  expect([taken(), await handedOver()]).toEqual([pallets, text ? [] : pallets])
})

test('a claim that arrives late has the next one refused, and counts at the third scan', async () => {
  const { scan, instead, taken, handedOver } = await fixedPallets()
  instead.WHSPakagePrintedInsert = [lost, refused]
  await scan(first)
  // The check calls the pallet free although the lost claim went through, so the second scan
  // claims it again and is refused. The third gets the practice server's own answers, by which the
  // pallet is this order's.
  instead.CheckPackageStatusNew = [free]
  expect([await scan(first), await scan(first)]).toEqual(['Pallet đã có lệnh', undefined])
  expect([taken(), await handedOver()]).toEqual([[first], [first]])
})

test('an online order’s box goes to packing once, also by who confirms its check and scans the order again', async () => {
  const { screen, job, world, push } = await letterPicker({
    rules: ['ecommerce'],
    prepare(world) {
      world.use(Dispatch).rules.add('confirmsQC')
      pickWhole(world, order)
    },
  })
  const { handOff, codes } = screen.pallets
  await job.scan(order)
  // With a code already cached, the hand-over doesn't ask the picker to scan a box.
  codes.CachePalletCode('TXL1600001')
  await settled(handOff.ConfirmPutPackageAndQCTool())
  // The hand-over only queued its message; Dispatch has the box once that is sent.
  await push()
  const [box] = world.use(Dispatch).pallets
  const stages = []
  // While the check hasn't passed, QCDone changes nothing and scanning the order shows the
  // checking stage again. Once it has, the order stays at packing through a further scan.
  for (const hasPassed of [false, true]) {
    box!.hasPassed = hasPassed
    await handOff.QCDone()
    await job.scan(order)
    stages.push(handOff.stage)
  }
  expect([stages, screen.pallets.awaitsPacking]).toEqual([['checking', 'packing'], false])
})

test('goods that were picked after a full pallet are still to be handed over once that has passed its check', async () => {
  const { screen, world, filling, confirm, goPicking, push } = await letterPicker({
    prepare(world) {
      world.stores.get(1488)!.info = { CompanyID: 1 }
      world.use(Dispatch).rules.add('confirmsQC')
    },
  })
  const { handOff } = screen.pallets
  const { pallets } = world.use(Dispatch)
  // The hand-over waits for the label: the record is queued only after a printer was chosen and
  // the label printed.
  async function handOver() {
    await handOff.CancelQC()
    await handOff.CreatePalletCode()
    await settled(screen.printers.SelectPrint('Máy in kho A'))
  }
  // Passes the newest pallet before asking, as QCDone would otherwise leave the stage where it is.
  async function check() {
    await push()
    pallets.at(-1)!.hasPassed = true
    await handOff.QCDone()
    return handOff.stage
  }
  await goPicking(order)
  await filling.ScanBox('TXL1600001')
  await confirm()
  await handOver()
  await confirm()
  // Goods were still being picked when this pallet was handed over, so its check ends at passed
  // instead of packing.
  expect(await check()).toBe('passed')
  await handOver()
  // The second hand-over came after the last pick and took a new code, since the earlier one is
  // forgotten on the way to packing. That makes two pallets, and the last check ends at packing.
  expect([await check(), pallets.length]).toEqual(['packing', 2])
})
