/*
 * Runs GreenBoxes on a test app with a prepared list of stored boxes, queued scans and queued
 * answers. The steps of a case build on each other: the open box, the stored list and the counts
 * of questions and alerts carry over from one step to the next. Codes and answers therefore have
 * to be queued in the order in which the calls use them up.
 */
import { describe, expect, test } from 'vitest'
import { testApp } from '@tests/support/testApp'
import { GreenBoxes } from './GreenBoxes'

describe('green boxes', () => {
  // The list is stored before GreenBoxes is made, because its constructor picks the open box from
  // it.
  function phone(stored: unknown) {
    const made = testApp()
    made.app.root.OSId = 2
    made.app.$localstorage.setTwice('lstBox', stored)
    const left = () => made.app.$localstorage.getTwice<{ boxnumberID: string }[]>('lstBox')
    return { ...made, boxes: new GreenBoxes(made.app), left }
  }
  const [one, two, three] = ['L000000001', 'L000000002', 'L000000003'] as const

  test('are found again, the latest open one in use', async () => {
    const { boxes, device, left } = phone([
      { boxnumberID: one, statusid: 0 },
      { boxnumberID: two, statusid: 0 },
      { boxnumberID: three, statusid: 1 },
    ])
    expect(boxes.boxnumberID).toBe(two)
    device.codes = [one, one, three]
    // 1 agrees that box two is full, 2 declines for box one. Declining ends ScanBox before the
    // camera is used, so the last two codes are left for the scanBarcodeBox calls below.
    device.answers = [1, 2]
    await boxes.ScanBox()
    expect([boxes.boxnumberID, left()]).toEqual([
      one,
      [
        { boxnumberID: one, statusid: 0 },
        { boxnumberID: two, statusid: 1 },
        { boxnumberID: three, statusid: 1 },
      ],
    ])
    await boxes.ScanBox()
    expect([boxes.boxnumberID, device.questions]).toEqual([
      one,
      [two, one].map((box) => `Xác nhận báo thùng xanh ${box} đã đầy?`),
    ])
    await boxes.scanBarcodeBox()
    await boxes.scanBarcodeBox()
    expect([boxes.boxnumberID, device.alerts]).toEqual([
      one,
      [`Thùng xanh ${three} đã được báo đầy! Vui lòng quét thùng khác`],
    ])

    // Scanned without a tap: the open box and what is no box change nothing.
    device.answers = [1]
    // The open box is passed over silently, and the thirteen digits bring the second alert. Only
    // the last code asks the third question, closes box one and opens a new box.
    for (const code of [one, '8934567890123', 'L000000004']) await boxes.ScanBox(code)
    expect([boxes.boxnumberID, device.questions.length, device.alerts.length]).toEqual(['L000000004', 3, 2])
    // One that was reported full neither asks after the open box nor closes it.
    await boxes.ScanBox(two)
    expect([boxes.boxnumberID, device.questions.length, device.alerts.at(-1)]).toEqual([
      'L000000004',
      3,
      `Thùng xanh ${two} đã được báo đầy! Vui lòng quét thùng khác`,
    ])
  })

  test('that can’t be read are as good as forgotten', () => {
    const { app } = phone([])
    // The JSON breaks off in the middle, and the constructor has to get past it without throwing.
    app.$localstorage.setObject('lstBox', '[{"boxnumberID":')
    expect(new GreenBoxes(app).boxnumberID).toBeNull()
  })

  test('are read in either spelling, and keep what other screens know of them', async () => {
    const richer = { boxnumberID: one, statusID: 0, weight: 50 }
    const full = { boxnumberID: three, statusID: 1 }
    const { boxes, device, left } = phone([richer, full])
    expect(boxes.boxnumberID).toBe(one)
    // Dropping touches only the box in use, not the stored list, so box one can be scanned again.
    boxes.drop()
    expect([boxes.boxnumberID, left()]).toEqual([null, [richer, full]])
    // Box three is refused with the one alert, two is added as a new entry, and one opens again
    // from its old entry. Closing it sets the status in the spelling that the entry already has
    // and keeps its weight of 50.
    device.codes = [three, two, one]
    for (let scans = 0; scans < 3; scans++) await boxes.scanBarcodeBox()
    boxes.close()
    expect([left(), device.alerts.length]).toEqual([
      [{ ...richer, statusID: 1 }, full, { boxnumberID: two, statusid: 0 }],
      1,
    ])
  })
})
