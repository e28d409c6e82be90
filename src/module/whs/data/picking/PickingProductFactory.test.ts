/*
 * Checks how the factory's operations build their requests and what they make of the server's
 * answers. Each case sets up a fresh app whose server gives a fixed answer, calls an operation by
 * its name, and compares the result, the request or the error log in local storage. A refusal by
 * the server counts as an answer: it resolves with its reason and isn't logged. A missing or
 * unreadable answer rejects in the form that belongs to the operation, and is logged except for
 * some empty ones.
 */
import { describe, expect, test, vi } from 'vitest'
import { unreadableText, wifiFailure } from '@/app/failures'
import { Cache_CurrentUser, Cache_Errorlog } from '@/app/storageKeys'
import { testApp } from '@tests/support/testApp'
import { PickingProductFactory } from './PickingProductFactory'

/**
 * Typed by the factory's own keys, so a misspelt or removed operation in the tables below doesn't
 * compile.
 */
type Operation = Exclude<keyof PickingProductFactory, 'app' | 'Print' | 'PrintLinuxGROVI'>

/** A picker's app before a server that answers everything with `answer`. */
function picker(answer: unknown) {
  // A function is run anew for each request, which allows answers that take time or can be read
  // only once; anything else is given as it stands.
  const made = testApp({ servers: () => (answer instanceof Function ? answer() : answer) })
  const { app, requests } = made
  // The user and both keys are in place before the factory is obtained, so it finds them whether
  // it reads them at once or with each request.
  app.$localstorage.setObject(Cache_CurrentUser, { currentUser: { username: '1001' } })
  app.config.LogisticAPIAuthenKey = 'key'
  app.config.objUser = { Guidgateway: 'guid' }
  const factory = app.use(PickingProductFactory)
  // The cast gives all operations one shape so that tables can name them. The price is that the
  // compiler doesn't check the fields against the operation.
  const call = (operation: Operation, fields: object = {}) =>
    (factory[operation] as (fields: object) => Promise<unknown>)(fields)
  // Without a log in storage this is an empty list, so a case can simply expect that nothing was
  // recorded.
  const recorded = () =>
    (app.$localstorage.getObject<{ errorCaptionField: string }[]>(Cache_Errorlog) ?? []).map(
      (record) => record.errorCaptionField,
    )
  // Looks at the first request and cuts off the gateway's address. A request that went to another
  // address would keep its full URL and so fail the comparison with the bare operation.
  const sent = () => ({
    ...requests[0]!,
    url: requests[0]!.url.replace('https://gateway.test/apisso/api/AppofflineSSO/', ''),
  })
  return { ...made, call, recorded, sent }
}

/**
 * Packs an answer once as JSON text; `text(text(x))` is the form of a server that packs it twice.
 */
const text = (answer: unknown) => JSON.stringify(answer)

describe('an answer', () => {
  const refusal = { IsError: true, Message: 'NONEXEC' }
  const places = [
    { LOCATIONID: 7, ZONETYPE: 8 },
    { LOCATIONID: 9, ZONETYPE: 10 },
  ]
  // Each row holds the claim, the operation, what the server sends and what the caller gets.
  test.each<[string, Operation, unknown, unknown]>([
    ['that refuses is no failure', 'CheckNonExecByUsername', text(refusal), refusal],
    ['is taken as it is where the server packs it once', 'SuggestPickingRPForDC', refusal, refusal],
    ['is opened where the server packs it twice all the same', 'SuggestPickingRPForDC', text(refusal), refusal],
    [
      'is opened as often as the server has packed it',
      'WHSPakagePrintedInsert',
      text(text({ IsError: false })),
      { IsError: false },
    ],
    [
      'is opened as often as the server has packed it',
      'WHSPakagePrintedInsert',
      text({ IsError: false }),
      { IsError: false },
    ],
    [
      'names the first of several locations',
      'GetLocationBySymbol',
      text({ IsError: false, Data: text(places) }),
      { IsError: false, LocationID: 7, ZoneType: 8 },
    ],
    [
      'without a location refuses the code',
      'GetLocationBySymbol',
      text({ IsError: false, Data: '[]' }),
      { IsError: true, Message: 'Không tìm thấy vị trí [L01] trong hệ thống. Vui lòng kiểm tra lại, xin cảm ơn!' },
    ],
    ['that refuses a location stays as it is', 'GetLocationBySymbol', text(refusal), refusal],
  ])('%s: %s', async (_, operation, answer, expected) => {
    const { call, recorded } = picker(answer)
    // Every operation is given the symbol, but only the message about a location that wasn't found
    // repeats it, as [L01].
    expect(await call(operation, { strLocationSymbol: 'L01' })).toEqual(expected)
    expect(recorded()).toEqual([])
  })

  // The third column is the form in which the answer is sent: packed as text unless the row passes
  // the object through unchanged.
  test.each<[Operation, string, form?: (answer: object) => unknown]>([
    ['GetReScale', 'Data'],
    ['GetPickingArea', 'Result'],
    ['SuggestPickingSO', 'Result', (answer) => answer],
    ['SuggestLocationPreparation', 'Result'],
    ['GetStoreLinuxPrinter', 'lstLinuxPrint'],
    ['GetPrintByLinuxNotConfig', 'lstLinuxPrint'],
  ])('to %s has an empty list where the server writes an empty text for %s', async (operation, list, form = text) => {
    expect(await picker(form({ [list]: '' })).call(operation)).toMatchObject({ [list]: [] })
  })

  // The second refusal has `IsError` false and is marked by `NONEXEC` alone, yet it must be
  // treated like the first.
  test.each([refusal, { IsError: false, NONEXEC: true }])(
    'that refuses with %j keeps its reason and its lists, whatever stands in place of one',
    async (refused) => {
      const ListWarning = [{ ProductName: 'Mì' }]
      // None of these is a list of records, not even the last, which holds null. In a refusal each
      // becomes an empty list so that the reason still reaches the user; in an ordinary answer a
      // number in place of a list is rejected, as a later case shows.
      for (const ListOutputProduct of [0, false, {}, 'Lỗi', [null]]) {
        const reply = await picker(text({ ...refused, ListOutputProduct, ListWarning })).call('GetOutputProducts2')
        expect(reply).toMatchObject({ ...refused, ListOutputProduct: [], ListWarning })
      }
    },
  )
})

// Callers show these failures as they come, so the form matters as much as the words: a bare text,
// an object with `Message`, or one with `messageError`.
describe('without an answer', () => {
  const network = 'Kiểm tra lại kết nối mạng, tắt bật ứng dụng và thử lại, xin cảm ơn!'
  const noPallet = 'Wifi mất kết nối hoặc kết nối chậm, vui lòng tắt-bật wifi và thử lại!'
  const failed = (Message: string) => ({ IsError: true, Message })
  const noLine = { Success: false, IsError: true, messageError: 'Lỗi ghi nhận pallet code ra line. ' + noPallet }
  test.each<[Operation, string, unknown, unknown?]>([
    // operation, caption of the record, failure of a request that the server answers with "busy"; that of an empty answer
    // where it isn't merely unreadable
    ['GetStorePrinter', 'WHSService', network],
    ['GetConfigPickingProductSymbol', 'WHSService', failed(network)],
    ['UpdatePickingUserFinishRP', 'WHSService', 'Kiểm tra lại kết nối mạng và thử lại, xin cảm ơn!'],
    ['CheckPackageStatusNew', 'WHSService', wifiFailure()],
    ['InsertRequestStock', 'SuggestPickingSOController', wifiFailure(), wifiFailure()],
    ['UnlockLocation', 'WHSService', failed(expect.stringContaining('"responseText":"busy"'))],
    ['AddPickingUser', 'WHSService', failed('Lỗi khi ghi log nhân viên đi lấy hàng. busy')],
    [
      'StockCountProductInLocation',
      'WHSService',
      failed('Kiểm kê sản phẩm Mì () trên kệ A1 không thành công (js). Vui lòng tắt-bật wifi và thử lại, xin cảm ơn!'),
    ],
    [
      'GetConfigScale',
      'AppOfflineController',
      failed('Lấy thông tin thiết bị ngoại vi thất bại (js). Vui lòng tắt-bật wifi và thử lại, xin cảm ơn!'),
    ],
    [
      'CreatePalletCode',
      'WHSController',
      { IsError: true, messageError: noPallet },
      { IsError: true, messageError: 'Lỗi tạo mã pallet code. ' + noPallet },
    ],
    ['AddExistsPalletCode', 'WHSController', noLine, noLine],
  ])(
    '%s tells it in its own form and records it, but for some empty answers',
    async (operation, prefix, failure, emptyFailure) => {
      // The spaces around the name show that it is trimmed, since the expected message about stock
      // counting has none.
      const fields = { strProductName: ' Mì ', strLocationSymbol: 'A1' }
      const record = [`Error: ${prefix}.${operation}`]
      // Built inside a function because the body of a `Response` can be read only once.
      const busy = picker(() => new Response('busy', { status: 503 }))
      await expect(busy.call(operation, fields)).rejects.toEqual(failure)
      expect(busy.recorded()).toEqual(record)
      // An empty body, null and an empty text all count as no answer. Each gets its own app, so
      // the log of one can't be taken for that of the next.
      for (const nothing of [new Response(''), null, '']) {
        const empty = picker(() => nothing)
        await expect(empty.call(operation, fields)).rejects.toEqual(emptyFailure ?? failed(unreadableText))
        // A row that names its own failure for an empty answer also expects no record of it; the
        // others expect the same record as for the busy server.
        expect(empty.recorded()).toEqual(emptyFailure ? [] : record)
      }
    },
  )

  // The last column is the content as logged. A page is kept as its raw text, any other answer as
  // the JSON that was sent, so the text <html> appears with its quotes and an answer packed once
  // appears packed twice.
  test.each<[string, Operation, unknown, string]>([
    ['a page', 'SuggestPickingSO', new Response('<html>'), '<html>'],
    ['a text that holds no answer', 'GetUserInfo', '<html>', '"<html>"'],
    ['a gateway’s own error in place of the text', 'CheckNonExecByUsername', { error: 'busy' }, '{"error":"busy"}'],
    ['a number in place of a list', 'GetOutputProducts2', text({ ListWarning: 0 }), text(text({ ListWarning: 0 }))],
    ['a list of locations that breaks off', 'GetLocationBySymbol', text({ Data: '[{' }), text(text({ Data: '[{' }))],
  ])('%s isn’t told as a fault of the network, and is recorded as it came', async (_, operation, answer, content) => {
    const { call, app } = picker(answer)
    await expect(call(operation)).rejects.toEqual(failed(unreadableText))
    // Matching against a list of one also fixes the count: a second record would fail the test.
    expect(app.$localstorage.getObject(Cache_Errorlog)).toMatchObject([{ errorContentField: content }])
  })

  test('most operations end after two minutes, the heavy ones go on', async () => {
    // Set before any request starts, so that the limits of the operations run on the same clock
    // that the test moves forward.
    vi.useFakeTimers()
    try {
      // Three minutes lie beyond the limit of two, so an operation with that limit fails before
      // this answer arrives, and one without it still receives it.
      const slow = picker(() => new Promise((resolve) => setTimeout(() => resolve(text({ IsError: false })), 180_000)))
      // Waits for both outcomes instead of stopping at the rejection, and handles that rejection
      // before the clock moves, so it doesn't surface as an unhandled one.
      const both = Promise.allSettled([slow.call('GetStorePrinter'), slow.call('FinishGetScale')])
      await vi.advanceTimersByTimeAsync(180_000)
      expect(await both).toEqual([
        { status: 'rejected', reason: network },
        { status: 'fulfilled', value: { IsError: false } },
      ])
    } finally {
      // Runs even when an expectation fails; otherwise later tests would inherit a clock that
      // stands still.
      vi.useRealTimers()
    }
  })
})

describe('a request', () => {
  test('in an address keeps every sign, and carries both keys', async () => {
    const { call, sent } = picker({ Success: true, Result: 1 })
    // Sent raw, & would begin a new parameter and # would cut off the rest of the address. The
    // line number 0 must be sent as well, although it is falsy. The parameters follow the
    // operation's order, not the caller's.
    await call('AddExistsPalletCode', { strUserName: 'an & bình #1', intLineID: 0, strVoucherConcern: 'SC 1' })
    const { url, body, headers } = sent()
    expect([url, body]).toEqual([
      'AddExistsPalletCode?strVoucherConcern=SC%201&intLineID=0&strUserName=an%20%26%20b%C3%ACnh%20%231',
      undefined,
    ])
    expect([headers.get('Guidgateway'), headers.get('Authorization')]).toEqual(['guid', 'Bearer key'])
  })

  // Gives no optional field, so whatever else `plainVoucher` holds has to be filled in by the
  // operation.
  const voucher = { strLocationSymbol: 'L01', listOutputProduct: [], strUsername: '1001' }
  const plainVoucher = {
    ...voucher,
    lstPackageDetail: [],
    FromLocationID: 0,
    ToLocationID: 0,
    SupportUser: '',
    strStoreIDs: ',0,',
  }
  // The list itself is the body, with no object around it.
  const shares = [{ VoucherConcern: 'SC1' }, { VoucherConcern: 'SC2' }]
  // Each row holds the claim, the operation, the caller's fields, then the path and the body that
  // must be sent.
  test.each<[string, Operation, object, string, object]>([
    [
      'leaves out what the caller doesn’t give',
      'CheckPackageStatusNew',
      { strPackageNumber: 'L1', requestPickupType: undefined },
      'CheckPackageStatusNew',
      { strPackageNumber: 'L1' },
    ],
    ['has the defaults of a voucher', 'CreateOutputVoucher', voucher, 'CreateOutputVoucher', plainVoucher],
    [
      'has them also in place of empty texts',
      'CreateOutputVoucher',
      { ...voucher, lstPackageDetail: '', FromLocationID: '', ToLocationID: '', SupportUser: '', strStoreIDs: '' },
      'CreateOutputVoucher',
      plainVoucher,
    ],
    [
      'names the zones for shelves with lights',
      'SuggestedLocationByLightNew',
      { strStoreIDs: '1488' },
      'SuggestedLocationByLightNew',
      { strStoreIDs: '1488', strZoneType: '3,4,5' },
    ],
    ['can be a whole list', 'AddProductDividedPackage', shares, 'AddProductDividedPackage', shares],
    ['may go by another name', 'InsertRequestStock', {}, 'SuggestAddProductToLocation', {}],
    [
      'to another part of the server takes the same gateway',
      'InsertHistoryUpdatedLog',
      {},
      'InsertHistoryUpdatedLog',
      {},
    ],
  ])('%s: %s', async (_, operation, fields, path, body) => {
    const { call, sent } = picker(text({ IsError: false }))
    // This short answer needn't suit every operation. A rejection is ignored because the request,
    // which is all that counts here, has been sent by then.
    await call(operation, fields).catch(() => {})
    expect(sent()).toMatchObject({ url: path })
    // Compared as a whole, unlike the path above, so that a field sent in excess fails too.
    expect(sent().body).toEqual(body)
  })
})
