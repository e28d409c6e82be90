/*
 * Runs the recorder against a real test database and compares the two places a pick ends up in:
 * the lines on the device and the queued messages. Each test starts with the same two open lines,
 * confirms quantities through `confirm`, and reads both places back with `recorded`.
 */
import { beforeEach, expect, test } from 'vitest'
import type { LocalDatabase } from '@/module/offlineapp/database/LocalDatabase'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { PickingTables } from '@/module/whs/data/picking/PickingTables'
import type { RequestProduct, SuggestedProduct } from '@/module/whs/data/picking/records'
import { message } from '@/module/whs/data/pushMessages'
import { share } from '@/module/whs/shared/units/quantities'
import { openDatabase } from '@tests/support/openDatabase'
import { pickLine } from '@tests/support/pickLine'
import { testApp } from '@tests/support/testApp'
import { countedForOrder } from './pickDetails'
import { PickRecorder } from './PickRecorder'

const { app } = testApp()
app.root.globals = { currentUser: { UserName: '1001', username: '1001', FullName: '' } }
let sql: LocalDatabase
let recorder: PickRecorder
let lines: RequestProduct[]

const tables = () => app.use(PickingTables)
const read = () => tables().GetListProductByListSO(',SC1,SC2,', '-1')

/** Two orders want 5 and 3 of a product at one shelf. */
beforeEach(async () => {
  // The database has to be open before the tables are filled. `lines` is read back from it, so the
  // shares are dealt from stored rows.
  sql = await openDatabase(app)
  recorder = new PickRecorder(app)
  const suggested = [pickLine('SC1', 5), pickLine('SC2', 3)].map((line): SuggestedProduct => ({
    ...line,
    LocationSymbol: 'A01-01-01',
    PickingStoreID: 1488,
  }))
  await tables().InsertAllocatedProduct(suggested)
  await tables().UpdateSuggestedLocation(suggested)
  lines = await read()
})

/**
 * Deals the quantity out in line order, up to what each line may take: 6 becomes 5 and 1, 8
 * becomes 5 and 3. A line that gets 0 still has its message.
 */
function confirm(quantity: number): Promise<boolean> {
  const shares = share(quantity, lines, ({ InstockQuantity }) => InstockQuantity)
  return recorder.record(shares, [
    message(
      'Lấy hàng lẻ',
      shares.map((part) => countedForOrder(part, 1001)),
    ),
  ])
}
/** Picked of each line on the device, and in each message for the server. */
async function recorded() {
  // Takes the picked quantity out of each message's JSON, in the order of the queue.
  const queued = (await app.use(OfflineAppService).CheckExistMessagePush()).map(
    ({ PARAM }) =>
      (JSON.parse(PARAM) as { name: string; value: number }[]).find(({ name }) => name === 'V_PICKEDQUANTITY')!.value,
  )
  return { device: (await read()).map(({ PickedQuantity }) => PickedQuantity), queued }
}

test('a pick that can’t be queued isn’t booked either; confirmed anew, it counts once', async () => {
  // Makes the queue's insert fail, which shows whether the booking of the lines is undone along
  // with it.
  await sql.executeSql(
    "CREATE TRIGGER full BEFORE INSERT ON OFFLINE_SYNC_MESSAGEPUSHDETAIL BEGIN SELECT RAISE(ABORT, 'disk full'); END",
    [],
  )
  await expect(confirm(6)).rejects.toMatchObject({ message: expect.stringContaining('disk full') })
  expect(await recorded()).toEqual({ device: [0, 0], queued: [] })
  // The page mustn't stay covered after a failure, or the picker couldn't confirm again.
  expect(app.working.count).toBe(0)
  await sql.executeSql('DROP TRIGGER full', [])
  // Had the failed 6 left anything behind, the device would show more than 5 and 3 now.
  expect(await confirm(8)).toBe(true)
  expect(await recorded()).toEqual({ device: [5, 3], queued: [5, 3] })
})

test('a second press while a pick is being recorded does nothing', async () => {
  // Neither call is awaited here. The first sets its flag before it waits for anything, so the
  // second finds it set and gives false.
  const presses = [confirm(4), confirm(4)]
  expect(app.working.count).toBe(1)
  expect(await Promise.all(presses)).toEqual([true, false])
  expect(await recorded()).toEqual({ device: [4, 0], queued: [4, 0] })
})
