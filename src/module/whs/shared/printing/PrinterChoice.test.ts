/*
 * Checks how a worker's papers get printed and how a printer is chosen for them. A printer given
 * as a name goes to the print service, one request for each document; a box of the store gets all
 * documents in one post, after a server has converted them. The tests share `office`, which builds
 * an app whose servers give canned answers, and then look at the alerts, the recorded requests and
 * posts, and the open dialogs. The later tests cover the choice itself: which list is offered, and
 * when its dialog stays or closes.
 */
import { describe, expect, test, vi } from 'vitest'
import { FailedPost } from '@/device/httpDevices'
import { testApp, testSettings } from '@tests/support/testApp'
import LinuxPrinterDialog from './LinuxPrinterDialog.vue'
import { documentsOf, printInTurn, type BoxPrinter } from './print'
import { PrinterChoice } from './PrinterChoice'
import ServicePrinterDialog from './ServicePrinterDialog.vue'

/**
 * The address ends with a slash, and the post is expected at ".../printArr" with a single one.
 */
const box: BoxPrinter = {
  PRINTERNAME: 'Máy in Linux',
  PRINTERSHORTNAME: 'lp1',
  IPPRINTER: 'http://10.1.1.5:8080/',
  IsPrintLinux: true,
}
/**
 * The least that a converted document holds; the tests below expect defaults for the rest, such as
 * BASE64 and 0.
 */
const converted = { SECRETKEY: 'key', DOCTYPE: 'PDF', DATA: 'JVBE' }
const documents = JSON.stringify([
  { PaperSize: 'A5', Code: 1 },
  { PaperSize: 'A4', Code: 2 },
])
/**
 * The service's list is JSON text inside JSON, whereas `lstLinuxPrint` below is a plain array.
 */
const GetStorePrinter = JSON.stringify({ IsError: false, lstPrint: '[{"PRINTERNAME":"Máy in A"}]' })
/**
 * `JSON.stringify` drops a key that is undefined, so the row arrives without `IsPrintLinux`, and
 * the boxes must be offered all the same.
 */
const GetPrintByLinux = JSON.stringify({ IsError: false, lstLinuxPrint: [{ ...box, IsPrintLinux: undefined }] })
/**
 * `unturned` names the paper size that is sent with `PaperOrientation: false`: of the two
 * `documents` the A5 gets it, the A4 goes as it is.
 */
const terms = { printed: 'In phiếu xuất thành công', failed: 'Lỗi in lệnh chia', unturned: 'A5' } as const

/** A worker's app. `answers` by the last step of the address; an error fails the request. */
function office(answers: Record<string, unknown>, { storeId = 1488, OSId = 2 } = {}) {
  const made = testApp({
    settings: { servers: { ...testSettings.servers, secondPrint: 'http://print2.test' } },
    // For ".../PrinterSvc.asmx/Print" the key is "Print". A name without an entry answers
    // undefined.
    servers: (url) => {
      const answer = answers[url.slice(url.lastIndexOf('/') + 1)]
      if (answer instanceof Error) throw answer
      return answer
    },
  })
  const { app, device, requests } = made
  Object.assign(app.root, { OSId, IsOnline: true })
  app.root.globals = {
    currentUser: { UserName: '1001', username: '1001', FullName: 'An' },
    STOREINFO: { storeIDField: storeId, storeShortNameField: '' },
  }
  // The worker's own store comes second on purpose: the tests of the choice can then tell a
  // request for the own store, 1488, from one for the first checked store, 1522.
  app.$localstorage.setTwice('ListWorkStore', [
    { StoreID: 1522, Checked: true },
    { StoreID: 1488, Checked: true },
  ])
  const printers = new PrinterChoice(app, { store: 'work' })
  const open = () => app.questions.open.map(({ dialog }) => dialog)
  return { app, device, requests, printers, open }
}

describe('on the print service', () => {
  test('each document goes by itself, and each outcome is told', async () => {
    const { device, requests, printers } = office({ Print: { d: 'succeed' } })
    expect(await printers.print(documents, 'Máy in A', terms)).toBe(true)
    // Two documents, so two alerts; behind a box the same two papers give just one.
    expect(device.alerts).toEqual([terms.printed, terms.printed])
    const bodies = requests.map(({ body }) => body as { strData: string; lstPrinter: unknown })
    expect(bodies.map(({ strData }) => JSON.parse(strData))).toEqual([
      [{ PaperSize: 'A5', Code: 1, PaperOrientation: false }],
      [{ PaperSize: 'A4', Code: 2 }],
    ])
    expect(bodies[0]!.lstPrinter).toEqual([{ ReportID: 0, NumberOfCopy: 1, PrinterName: 'Máy in A' }])
  })

  // The first row contains "CrystalReports" too, so "Invalid printer" has to be looked for before
  // it. "succeed." shows that the answer must match exactly, not merely begin with the right word.
  test.each([
    ['Invalid printer: CrystalReports', 'Không kết nối được với máy in'],
    ['in CrystalReports.Engine', 'File CrystalReports bị lỗi'],
    ['succeed.', terms.failed],
    ['', terms.failed],
    [undefined, terms.failed],
    [new Error('no route'), 'Không kết nối được máy in. Vui lòng truy cập vào POS để in.'],
  ])('%s means: %s', async (answer, text) => {
    const { device, printers } = office({ Print: answer instanceof Error ? answer : { d: answer } })
    expect(await printers.print('[{}]', 'Máy in A', terms)).toBe(false)
    expect(device.alerts).toEqual([text])
  })

  // One entry that is no document spoils the whole text: for `[{},null]` not even the first is
  // sent, as the empty list of requests shows.
  test.each(['', '[{"Code":', '{}', '[{},null]', '[]'])(
    'the data %j, which holds no papers, is told as a failure',
    async (data) => {
      const { device, requests, printers } = office({ Print: { d: 'succeed' } })
      expect([await printers.print(data, 'Máy in A', terms), device.alerts, requests]).toEqual([
        false,
        [terms.failed],
        [],
      ])
    },
  )

  // Of the first paper only the A5 is sent, which makes the one request. The empty second paper
  // fails before any request, and so the third is never reached. The outcome is returned here with
  // its text.
  test('a run sends the first document of each paper, and stops at a failure', async () => {
    const { app, requests } = office({ Print: { d: 'succeed' } })
    const outcome = await printInTurn(app, [documents, '[]', documents], 'Máy in A', terms)
    expect([outcome, requests.length]).toEqual([{ isPrinted: false, text: terms.failed }, 1])
  })

  // 661 is the beginning of 6612 and still prints at the usual host, so the whole number counts.
  // The service has no answer here; only the address it was asked at matters.
  test.each([
    [6612, 'http://print2.test'],
    [661, 'http://print.test'],
  ])('store %i prints at %s', async (storeId, host) => {
    const { requests, printers } = office({}, { storeId })
    await printers.print('[{}]', 'Máy in A', terms)
    expect(requests[0]!.url).toBe(host + '/PrinterService/PrinterSvc.asmx/Print')
  })
})

describe('behind a box of the store', () => {
  test('all documents go together, as the server has converted them', async () => {
    // Just a real `true` turns the page: the text 'true' in `SCALE2FIT` becomes 0. A null
    // `EXTRAPARAM` becomes an empty text. The second document's own key is not used, since one
    // post carries one `apiSecretKey`, that of the first.
    const Data = [
      { ...converted, ISLANDSCAPE: true, SCALE2FIT: 'true', EXTRAPARAM: null },
      { ...converted, SECRETKEY: 'other', DOCENCODE: 'HEX', EXTRAPARAM: 'x' },
    ]
    const { device, requests, printers } = office({ ConvertDataPrintLinux: { Success: true, Data } })
    expect(await printers.print(documents, box, terms)).toBe(true)
    // Unlike on the print service, the text goes to the server unchanged, without
    // `PaperOrientation`.
    expect(requests[0]!.body).toEqual({ strData: documents })
    const document = {
      printerName: 'lp1',
      docType: 'PDF',
      docData: 'JVBE',
      docEncode: 'BASE64',
      isLandscape: 0,
      cropBlank: 0,
      scale2Fit: 0,
      extraParam: '',
    }
    const printArr = [
      { ...document, isLandscape: 1 },
      { ...document, docEncode: 'HEX', extraParam: 'x' },
    ]
    expect(device.posts).toMatchObject([
      { url: 'http://10.1.1.5:8080/printArr', body: { apiSecretKey: 'key', printArr } },
    ])
    expect(device.alerts).toEqual([terms.printed])
  })

  const noPaper = { responseCode: 5, responseMessage: 'Hết giấy' }
  const unreachable = 'Không kết nối được máy in. Vui lòng mở máy chính và mở phần mềm bán hàng !'
  const [android, ios] = [2, 1]
  // An empty answer is a failure although the status is 200. Status 0 and 404 both count as a box
  // that can't be reached, while 500 is told with its status and body, so that the worker can pass
  // them on.
  test.each<[number, unknown, string]>([
    [android, noPaper, 'Hết giấy'],
    [ios, noPaper, 'Hết giấy'],
    [ios, 'OK', terms.printed],
    [ios, { Message: 'no route' }, 'no route'],
    [android, {}, terms.failed],
    [android, '', 'Lỗi in: {"status":200,"error":""}'],
    [android, new FailedPost(0, ''), unreachable],
    [ios, new FailedPost(404, ''), unreachable],
    [android, new FailedPost(500, 'lp1?'), 'Lỗi in: {"status":500,"error":"lp1?"}'],
  ])('platform %i, answer %j: %s', async (OSId, answer, text) => {
    const { device, printers } = office({ ConvertDataPrintLinux: { Success: true, Data: [converted] } }, { OSId })
    device.boxes = () => {
      if (answer instanceof Error) throw answer
      return answer
    }
    const isPrinted = await printers.print(documents, box, terms)
    expect([device.alerts, isPrinted]).toEqual([[text], text === terms.printed])
  })

  // The post is replaced as a whole, so the answer comes back as an object. With code 0 it is a
  // success, even though `noPaper` still brings its message along.
  test.each([
    [0, terms.printed],
    [5, 'Hết giấy'],
  ])('an answer %i that the shell has decoded already: %s', async (responseCode, text) => {
    const { device, printers } = office({ ConvertDataPrintLinux: { Success: true, Data: [converted] } })
    vi.spyOn(device.httpDevices, 'post').mockResolvedValue({ ...noPaper, responseCode })
    await printers.print(documents, box, terms)
    expect(device.alerts).toEqual([text])
  })

  // In each case the box gets no post; a null answer is told as a wifi problem.
  test.each<[unknown, string]>([
    [{ Success: false, Message: 'Sai mẫu' }, 'Sai mẫu'],
    [
      { Success: true, Data: [] },
      'Lỗi chuyển file PDF in Linux (dữ liệu data trả về bị rỗng). Vui lòng liên hệ IT để được hỗ trợ!',
    ],
    [null, 'Wifi mất kết nối hoặc kết nối chậm. Vui lòng tắt-bật wifi và thử lại.'],
  ])('nothing is printed when the server answers %j', async (answer, text) => {
    const { device, printers } = office({ ConvertDataPrintLinux: answer })
    expect(await printers.print(documents, box, terms)).toBe(false)
    expect([device.alerts, device.posts]).toEqual([[text], []])
  })
})

describe('the choice', () => {
  const noPrinters = 'Không load được danh sách máy in hoặc chưa khai báo máy in'
  // A refusal of the boxes, or a store without them, leads on to the print service. With no answer
  // about the boxes it doesn't: no dialog opens, though `GetStorePrinter` has a printer to offer.
  test.each<[string, Record<string, unknown>, unknown[], string[]]>([
    ['is among the store’s boxes', { GetPrintByLinux }, [LinuxPrinterDialog], []],
    [
      'is on the print service without boxes',
      { GetPrintByLinux: '{"IsError":false}', GetStorePrinter },
      [ServicePrinterDialog],
      [],
    ],
    [
      'is there too when the boxes are refused',
      { GetPrintByLinux: '{"IsError":true,"Message":"Chưa khai báo"}', GetStorePrinter },
      [ServicePrinterDialog],
      ['Chưa khai báo'],
    ],
    ['is none when nobody answers', { GetStorePrinter }, [], [noPrinters]],
    [
      'is none without any printer',
      { GetPrintByLinux: '{"IsError":false}', GetStorePrinter: '{"IsError":false}' },
      [],
      [noPrinters],
    ],
    [
      'is none when the list can’t be read',
      { GetPrintByLinux: '{"IsError":false}', GetStorePrinter: '{"IsError":false,"lstPrint":"Error"}' },
      [],
      [noPrinters],
    ],
  ])('%s', async (_, answers, dialogs, alerts) => {
    const { app, device, requests, printers, open } = office(answers)
    await printers.GetStoreLinuxPrinter()
    expect([open(), device.alerts, app.working.count]).toEqual([dialogs, alerts, 0])
    // The first request asks for the own store, the second for the first checked one. The slice
    // allows for cases that stop after one request.
    expect(requests.map(({ body }) => (body as { strStoreIDs: number }).strStoreIDs)).toEqual(
      [1488, 1522].slice(0, requests.length),
    )
  })

  test('needs a printer and the network', async () => {
    const { app, device, printers, open } = office({ GetStorePrinter })
    for (const [IsOnline, choice] of [
      [true, undefined],
      [false, 'Máy in A'],
    ] as const) {
      // The list is loaded while the app is still online; the connection is lost only between the
      // offer and the choice. Without a job the dialog closes even when the choice is refused.
      await printers.GetStorePrinter()
      app.root.IsOnline = IsOnline
      await printers.SelectPrint(choice)
      expect([open(), printers.printer]).toEqual([[], undefined])
    }
    expect(device.alerts).toEqual(['Vui lòng chọn máy in.', 'Cần Online để thao tác chức năng xuất và chia hàng lẻ'])
  })

  // With a job the dialog outlives a missing choice, a lost network and a failed print. Only the
  // third choice reaches `print`, and `ended` is called once, with true after printing or false
  // after `close`. The box chosen for a job doesn't become the screen's `printer`.
  test.for([true, false])(
    'stays on offer for papers until they are printed, or given up; printed: %s',
    async (isPrinted) => {
      const { app, printers, open } = office({ GetPrintByLinux })
      const job = { print: vi.fn(async () => false), ended: vi.fn() }
      await printers.GetStoreLinuxPrinter(job)
      await printers.SelectPrint(undefined)
      app.root.IsOnline = false
      await printers.SelectPrint(box)
      app.root.IsOnline = true
      await printers.SelectPrint(box)
      expect([open(), job.print.mock.calls, job.ended.mock.calls]).toEqual([[LinuxPrinterDialog], [[box]], []])
      job.print.mockResolvedValue(true)
      await (isPrinted ? printers.SelectPrint(box) : printers.close())
      expect([open(), job.ended.mock.calls, printers.printer]).toEqual([[], [[isPrinted]], undefined])
    },
  )

  // While the set printer works, no dialog opens; a print that gives false brings up the store's
  // boxes.
  test('is offered where the screen’s printer fails', async () => {
    const { printers, open } = office({ GetPrintByLinux })
    printers.printer = 'Máy in A'
    await printers.printAtOnce({ print: async () => true })
    expect(open()).toEqual([])
    await printers.printAtOnce({ print: async () => false })
    expect(open()).toEqual([LinuxPrinterDialog])
  })
})

// The documents may come as text or as a list that holds the text. Nothing becomes an empty text,
// which `print` tells as a failure.
test.each([
  ['[1]', '[1]'],
  [['[1]'], '[1]'],
  [undefined, ''],
])('the documents of %j', (listObj, documents) => {
  expect(documentsOf(listObj)).toBe(documents)
})
