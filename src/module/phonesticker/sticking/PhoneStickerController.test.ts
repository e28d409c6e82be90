/*
 * Runs the sticking screen on an app from `workingApp` and checks its requests, questions and
 * lists. The first test has no chosen store; the second takes one job and then makes both lists
 * fail.
 */
import { expect, test } from 'vitest'
import { SellingStore } from '@/services/session/SellingStore'
import { Outages } from '@practice/storeTasks/shared/storeTask'
import { workingApp } from '@tests/support/workingApp'
import { PhoneStickerController } from './PhoneStickerController'

test('without a chosen store nothing is asked, though the session has one', async () => {
  const { app, requests } = await workingApp({ user: '2201' })
  await new PhoneStickerController(app.forPage()).RefreshSO()
  expect(requests.filter(({ url }) => url.includes('LoadSOInputIMEI'))).toEqual([])
})

test('a double tap takes a job once; lists that fail to load say so and stay', async () => {
  const { app, world, device } = await workingApp({ user: '2201' })
  app.use(SellingStore).choose({ storeIDField: 501, storeShortNameField: 'NT' })
  const screen = new PhoneStickerController(app.forPage())
  await screen.RefreshSO()
  await screen.LoadMoreSOByUser()
  const job = screen.waiting.rows[0]!
  // Both calls start in the same tick, so the second comes while the first still runs; one
  // question must result.
  await Promise.all([screen.UpdateReceiveInfo(job), screen.UpdateReceiveInfo(job)])
  expect([device.questions, device.alerts]).toEqual([['Bạn có chắc nhận dán Điện thoại Sao Mai S9?'], []])
  // Of 13 records 10 are loaded, and 13 / 10 = 1.3 pages is more than the one held, so more can be
  // shown.
  expect([screen.TotalAllSo, screen.TotalSo, screen.own.rows.length, screen.ishowmore]).toEqual([2, 13, 10, true])

  world.use(Outages).next.add('LoadSOInputIMEI').add('LoadSOInputIMEIByUserName')
  await screen.RefreshSO()
  expect([screen.waiting, screen.own].map(({ hasFailed, rows }) => [hasFailed, rows.length])).toEqual([
    [true, 2],
    [true, 10],
  ])
})
