/*
 * Drives OutputRun and OutputVoucher together against a faked server, from listing the goods
 * through making the voucher to printing its papers. Each test builds its own phone, calls
 * OutputProducts to fill the list, sets a waiting place and then asks for the voucher. What counts
 * as the outcome is the requests that were sent, the texts the worker got, the lists that remain
 * and whether the printer dialog is open.
 */
import { describe, expect, test, vi } from 'vitest'
import type { Gate } from '@/module/whs/shared/gates/Gate'
import { noPrinters } from '@/module/whs/shared/printing/PrinterChoice'
import ServicePrinterDialog from '@/module/whs/shared/printing/ServicePrinterDialog.vue'
import { isShown } from '@tests/support/dialogs'
import { testApp } from '@tests/support/testApp'
import { upToDate } from '@tests/support/upToDate'
import { AreaList } from '../orders/AreaList'
import { OutputRun } from './OutputRun'
import { voucherMade } from './outputTexts'
import { OutputVoucher } from './OutputVoucher'

/**
 * The name doubles as ProductID, so lines of the same order still count as different goods.
 */
const line = (ProductName: string) => ({ DevisionCode: 'SC1', ProductID: ProductName, ProductName, Quantity: 5 })
const output = { IsError: false, ListOutputProduct: [line('Mì'), line('Phở')], ListWarning: [line('Bún')] }

/** A phone whose server answers so; an error fails the request. */
function phone({
  output: listed = output,
  voucher = { IsError: false, DevisionCode: 'PX1' },
  papers = { IsError: false, listObj: '[{},{}]' },
  printers = '[{"PRINTERNAME":"A"}]',
}: { output?: object; voucher?: object | Error; papers?: object | Error; printers?: string } = {}) {
  // Keyed by the last segment of the request's address.
  const answers: Record<string, unknown> = {
    GetAllocatedProductBySO: listed,
    CreateOutputVoucher: voucher,
    GetInfoPrinter: papers,
    GetStorePrinter: { IsError: false, lstPrint: printers },
  }
  const made = testApp({
    servers: (url) => {
      const name = url.slice(url.lastIndexOf('/') + 1)
      // Print is answered with a plain object, while the other replies go out as JSON text.
      if (name === 'Print') return { d: 'succeed' }
      if (answers[name] instanceof Error) throw answers[name]
      return JSON.stringify(answers[name])
    },
  })
  const { app, requests } = made
  app.root.IsOnline = true
  app.root.globals = {
    currentUser: { UserName: '1001', username: '1001', FullName: 'An' },
    STOREINFO: { storeIDField: 1488, storeShortNameField: '' },
  }
  app.$localstorage.setTwice('ListWorkStore', [{ StoreID: 1488, Checked: true }])
  // A bare spy: it records that the goods have to wait but never runs the callback it is given, so
  // nothing is listed a second time.
  const notExecuted = vi.fn()
  // The order codes come from `orders` alone, since `listSO` stays empty. `orderChanges` never
  // moves from 0, so a waiting place that is set before the listing is still there afterwards.
  const goods = new OutputRun(app, {
    job: { listSO: [], areas: new AreaList(app), orderChanges: 0 },
    kinds: ['plain'],
    gate: { open: async () => upToDate, notExecuted } as unknown as Gate,
    orders: () => 'SC1,SC2',
  })
  const way = new OutputVoucher(app, goods, { printerAlways: false })
  const asked = (name: string) =>
    requests.filter(({ url }) => url.endsWith('/' + name)).map(({ body }) => body as Record<string, unknown>)
  return { ...made, goods, way, notExecuted, asked }
}

describe('goods that leave', () => {
  test('go on one voucher, but for those that were unticked, and their papers are printed', async () => {
    const { app, device, goods, way, asked } = phone()
    await goods.OutputProducts()
    expect(asked('GetAllocatedProductBySO')).toEqual([
      { strVoucherConcern: 'SC1,SC2', strStoreIDs: '1488', strUsername: '1001' },
    ])
    // No place has been scanned yet: this attempt ends in the first of the alerts expected below
    // and sends no request.
    await way.CreateOutputVoucher()
    goods.listOutputProduct[1]!.IsCheck = false
    goods.outputLocation = 'CHO-01'
    // Two calls at once, as from a double tap, may make only one voucher. It holds Mì alone,
    // because Phở was unticked.
    await Promise.all([way.CreateOutputVoucher(), way.CreateOutputVoucher()])
    expect(asked('CreateOutputVoucher')).toMatchObject([
      { strLocationSymbol: 'CHO-01', listOutputProduct: [{ ProductName: 'Mì' }], strUsername: '1001' },
    ])
    // The warning about Bún goes too: once a voucher is made, the whole list is emptied.
    expect([goods.listOutputProduct, goods.listWarning, isShown(app, ServicePrinterDialog)]).toEqual([[], [], true])
    await way.printers.SelectPrint('A')
    // One alert for the missing place, then one for each of the two papers in '[{},{}]'.
    await expect
      .poll(() => device.alerts)
      .toEqual(['Vui lòng nhập vị trí chờ lên xe.', 'In phiếu xuất thành công', 'In phiếu xuất thành công'])
    expect([asked('GetInfoPrinter'), isShown(app, ServicePrinterDialog)]).toEqual([[{ strDevisionCode: 'PX1' }], false])
  })

  test('stay when all are unticked, or the worker thinks better of it', async () => {
    const { device, goods, way, asked } = phone()
    await goods.OutputProducts()
    goods.outputLocation = 'CHO-01'
    // Answers the first question with a refusal, which leaves no text. The second attempt is
    // agreed to, and then stops because no line is ticked.
    device.answers = [2]
    await way.CreateOutputVoucher()
    goods.isCheckAll = false
    goods.checkAllOutput()
    await way.CreateOutputVoucher()
    expect([asked('CreateOutputVoucher'), device.alerts, goods.listOutputProduct.length]).toEqual([
      [],
      ['Không có sản phẩm nào cần xuất.'],
      2,
    ])
  })

  // Each row gives the server's answers, how often the goods have to wait, and the texts. An empty
  // list is announced only when there are no warnings either: with Bún still listed as a warning,
  // the fourth row expects silence.
  test.each<[Parameters<typeof phone>[0], number, string[]]>([
    [{ output: { ...output, NONEXEC: true } }, 1, []],
    [{ output: { IsError: true, Message: 'Sai lệnh' } }, 0, ['Sai lệnh']],
    [{ output: { IsError: false, ListOutputProduct: [], ListWarning: null } }, 0, ['Không có sản phẩm nào cần xuất.']],
    [{ output: { ...output, ListOutputProduct: [] } }, 0, []],
    [{ voucher: { IsError: true, Message: 'NONEXEC' } }, 1, []],
    [
      { voucher: { IsError: true, Message: '[EXISTED]' } },
      0,
      ['[EXISTED]. App tự load lại dữ liệu vui lòng xuất lại!'],
    ],
    [{ voucher: new Error('lost') }, 0, ['Kiểm tra lại kết nối mạng, tắt bật ứng dụng và thử lại, xin cảm ơn!']],
    [{ voucher: { IsError: false } }, 0, [voucherMade]],
    [{ printers: '[]' }, 0, [`${noPrinters}\nVui lòng truy cập vào POS để in.`, voucherMade]],
  ])('wait or stay when the server answers %j', async (answers, waits, alerts) => {
    const { device, goods, way, notExecuted } = phone(answers)
    goods.outputLocation = 'CHO-01'
    await goods.OutputProducts()
    // Rows whose listing brought no goods end before this, so their texts come from OutputProducts
    // alone.
    if (goods.isLoaded) await way.CreateOutputVoucher()
    expect([notExecuted.mock.calls.length, device.alerts]).toEqual([waits, alerts])
  })

  // Unlike after a successful print, the dialog stays open in all three cases, so the worker can
  // choose a printer again.
  test.each<[object | Error, string[], boolean]>([
    [{ IsError: false, listObj: '[]' }, ['Lỗi in lệnh chia'], true],
    [{ IsError: true, Message: 'Không có phiếu' }, ['Không có phiếu'], true],
    [new Error('lost'), ['Lỗi lấy thông tin máy in hoặc không gọi được Service'], true],
  ])('the printers stay on offer while there may be papers: %j', async (papers, alerts, isOpen) => {
    const { app, device, goods, way } = phone({ papers })
    await goods.OutputProducts()
    goods.outputLocation = 'CHO-01'
    await way.CreateOutputVoucher()
    await way.printers.SelectPrint('A')
    expect([device.alerts, isShown(app, ServicePrinterDialog)]).toEqual([alerts, isOpen])
  })
})
