/*
 * Drives a picker from an opened order towards the first stop, mostly where no walk may begin yet.
 * Where it has to be called off, the tests look at what the picker is told and also at the locks,
 * which must be gone so that the areas stay free. Where the server is only behind, the walk is
 * held and has to start without a second tap.
 */
import { expect, test, vi } from 'vitest'
import { LetterGoods } from '@practice/letterPicking/LetterGoods'
import { ServerLogs } from '@practice/serverLog/ServerLogs'
import { isShown } from '@tests/support/dialogs'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, settled } from '@tests/support/pass'
import { letterPicker } from '@tests/support/picking/letterPicker'
import NotEnoughDialog from '../../shared/orders/NotEnoughDialog.vue'

test('areas in which nothing can be had are reported and given back at once', async () => {
  const picker = await letterPicker({
    prepare(world) {
      for (const row of world.warehouse.stock) if (row.product === world.use(LetterGoods).soap) row.quantity = 0
    },
  })
  await picker.goPicking('SC2616000102')
  expect([picker.run.infoProduct, picker.locks(), isShown(picker.app, NotEnoughDialog)]).toEqual([null, [], true])
  // 53 is the category that `notSuggestedReport` sets. The match also fixes the length: one report
  // for the order, and no other step beside it.
  expect((await picker.steps()).flat()).toMatchObject([{ values: { I_CATEGORYID: 53 } }])
})

test('without an output location nobody is sent picking, and the order gets one when it is opened again', async () => {
  const picker = await letterPicker()
  await picker.job.scan('SC2616000401')
  // Taken away after the scan, since the scan is what gives the job its output location, as the
  // end of this test shows.
  picker.job.OutputLocationID = undefined
  picker.job.areas.lstParentLocation[0]!.ISCHECK = true
  await picker.screen.goPicking()
  expect([picker.device.alerts, picker.locks()]).toEqual([
    ['Không tìm thấy khu vực O1. Vui lòng thoát tool rồi mở lại lệnh chia.'],
    [],
  ])
  picker.screen.leave()
  const { job } = picker.open()
  await job.scan('SC2616000401')
  expect(job.knowsOutputLocation()).toBe(true)
})

test('a walk that the server is not ready for begins by itself once it has caught up', async () => {
  const { screen, job, world, run } = await letterPicker()
  await job.scan('SC2616000401')
  job.areas.lstParentLocation[0]!.ISCHECK = true
  fallBehind(world)
  await settled(screen.goPicking())
  expect([screen.gate.isHolding, run.infoProduct]).toEqual([true, null])
  await screen.gate.server.SyncMessageNonExecByUser()
  await nextTry()
  expect(run.infoProduct?.LocationSymbol).toBe('H01-01-01/1488')
})

test('a queue that can’t be read stops the picker, and is logged at the server', async () => {
  const picker = await letterPicker()
  await picker.sql.executeSql('DROP TABLE OFFLINE_SYNC_MESSAGEPUSHDETAIL', [])
  await picker.goPicking('SC2616000401')
  expect([picker.device.alerts, picker.locks()]).toEqual([
    Array(2).fill(expect.stringContaining('Lỗi kiểm tra dữ liệu')),
    [],
  ])
  const { entries } = picker.world.use(ServerLogs)
  // The log entries aren't awaited by the walk, so they may come in after `goPicking` has
  // returned.
  await vi.waitFor(() => expect(entries).toMatchObject(Array(2).fill({ strFunction: 'CheckExistMessagePush' })))
})
