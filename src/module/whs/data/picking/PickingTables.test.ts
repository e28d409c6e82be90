/*
 * Checks `PickingTables` by writing to a local database through its public methods and reading
 * back what the screens would get. Most tests store lines with `store`, change them with a pick, a
 * clear or a new suggestion, and compare the result of `GetListProductByListSO`. That read joins
 * line, shelf row and lot, so one expectation covers several tables. The database is opened again
 * before each test, and the expected lists hold only if it starts without pick lines.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { App } from '@/app/App'
import { Cache_CurrentUser, Cache_Errorlog } from '@/app/storageKeys'
import type { LocalDatabase } from '@/module/offlineapp/database/LocalDatabase'
import { openDatabase } from '@tests/support/openDatabase'
import { testApp } from '@tests/support/testApp'
import { PickingTables } from './PickingTables'
import type { ParentLocation, RequestProduct, SuggestedProduct } from './records'

/** A line of an order as the server allocates and suggests it. */
function line(order: string, given: Partial<SuggestedProduct> = {}): SuggestedProduct {
  // The quantities belong together: 30 requested less 2 picked leaves 28. The blank after the
  // product code and the quote in `BatchNo` are deliberate: the first must be gone after reading,
  // the second must come back unchanged.
  return {
    VoucherConcernList: [{ VoucherConcern: order, Quantity: 30 }],
    ProductID: '1010000001 ',
    ProductName: 'Mì ăn liền',
    InventoryStatusID: 1,
    SubGroupID: 11,
    SubGroupName: 'Mì',
    MainGroupID: 1,
    MainGroupName: 'Thực phẩm khô',
    RequestQuantity: 30,
    PickedQuantity: 2,
    LstLocationID: '10',
    LstLocationSymbol: 'A/1488',
    QuantityUnit: 'Gói',
    ExpiredDate: '2026-07-31',
    LocationID: 1001,
    LocationSymbol: 'A01-01-01',
    PickingStoreID: 1488,
    Quantity: 28,
    Stt: 1,
    ConvertQuantityUnit: {
      ExchangeQuantity: 1,
      BasicQuantity: 4,
      ExchangeQuantityUnitName: 'Thùng',
      ExchangeQuantityRateDisplay: '24 Gói/Thùng',
    },
    listExchangeQuantityUnit: [
      {
        EXCHANGEQUANTITY: 24,
        EXCHANGEQUANTITYUNITID: 2,
        EXCHANGEQUANTITYUNITNAME: 'Thùng',
        QUANTITY: 1,
        BOXTYPE: 0,
        LOTID: 'L1',
        PRODUCTID: 'P1',
        ROOTPRODUCTID: 'P1',
        PRODUCTNAME: 'Mì',
      },
    ],
    ExchangeQuantity: 1,
    ExchangeProductID: '1010000001',
    ImageUrl: null,
    BatchNo: "L'90",
    ...given,
  }
}

function signedInApp(): App {
  const { app } = testApp()
  app.$localstorage.setObject(Cache_CurrentUser, { currentUser: { username: '1001' } })
  return app
}

// The test titles continue this text, so each one reads as a sentence about the pick lines.
describe('the pick lines on the device', () => {
  let tables: PickingTables
  let sql: LocalDatabase
  const app = signedInApp()

  beforeEach(async () => {
    sql = await openDatabase(app)
    tables = app.use(PickingTables)
  })

  /** Stores lines with their suggestions, the way every screen does. */
  async function store(...lines: SuggestedProduct[]): Promise<void> {
    // Must come first: it writes the new `AllocatedProductID` into these same objects, and the
    // suggestion finds its line by that id. Copies made before this call would have no id.
    await tables.InsertAllocatedProduct(lines)
    await tables.UpdateSuggestedLocation(lines)
  }
  const found = async (orders: string, area: string | number = '-1') => tables.GetListProductByListSO(orders, area)
  const ordersOf = (lines: RequestProduct[]) =>
    lines.map(({ VoucherConcernList }) => VoucherConcernList[0]!.VoucherConcern).join(' ')

  test('come back as the server suggested them', async () => {
    // The blanks around the code test trimming: the line is stored, found and returned as "SC1".
    const sent = line(' SC1 ')
    await store(sent)
    // Copied after storing, so the expected record includes the id that the insert wrote. A read
    // without areas gives no `SubGroupName`, and the store appears only as the "/1488" behind the
    // shelf.
    const same: Partial<SuggestedProduct> = { ...sent }
    delete same.PickingStoreID
    delete same.SubGroupName
    expect(await found(',SC1,')).toEqual([
      {
        ...same,
        ProductID: '1010000001',
        MainGroupName: '',
        VoucherConcernList: [{ VoucherConcern: 'SC1', Quantity: 28 }],
        LocationSymbol: 'A01-01-01/1488',
        InstockQuantity: 28,
        LotID: expect.any(String),
      },
    ])
  })

  test('have no shelf before one is suggested, and stand first; one for one leaves it where nothing else is said', async () => {
    await store(line('SC1', { ExchangeQuantity: undefined }))
    // Without a suggestion the line still gets a shelf row, with location 0 and index 0. That
    // sorts it before SC1, whose suggestion has index 1.
    await tables.InsertAllocatedProduct([line('SC2')])
    expect(await found(',SC1,SC2,')).toMatchObject([
      {
        LocationID: 0,
        LocationSymbol: null,
        InstockQuantity: 0,
        Stt: 0,
        ExchangeQuantity: 0,
        listExchangeQuantityUnit: [],
        MainGroupName: 'Thực phẩm khô',
      },
      { LocationID: 1001, ExchangeQuantity: 1 },
    ])
  })

  test('of several shelves come once for each; suggesting again replaces them', async () => {
    const first = line('SC1', { Stt: 2, Quantity: 20 })
    await tables.InsertAllocatedProduct([first])
    // Spread after the insert, so both suggestions carry the same line id: one line with two
    // shelves.
    const second = { ...first, Stt: 1, LocationID: 1002, Quantity: 8 }
    await tables.UpdateSuggestedLocation([first, second])
    // Suggesting deletes the rows of these ids before it inserts, so the second call leaves two
    // rows, not four. `Stt` puts shelf 1002 first, and `Quantity` is 28 on both because it belongs
    // to the line.
    await tables.UpdateSuggestedLocation([first, second])
    const lines = await found(',SC1,')
    expect(lines.map(({ LocationID, InstockQuantity, Quantity }) => [LocationID, InstockQuantity, Quantity])).toEqual([
      [1002, 8, 28],
      [1001, 20, 28],
    ])
    expect(lines[0]!.AllocatedProductID).toBe(lines[1]!.AllocatedProductID)
  })

  // Codes and areas match whole between commas: "SC" finds nothing, and area 12 is found in "3,12"
  // but not in "112". Case and blanks around the codes don't count, and the "_" in SO_1 is no
  // wildcard that would also find SOx1.
  test.each([
    [',SC1,', '-1', 'SC1 sc1'],
    [',SC12,SO_1,', '-1', 'SC12 SO_1'],
    [',SC1 ,SC12,', 12, 'SC12'],
    [', SC1 ,SC12,', '10', 'SC1 sc1'],
    [',SC,', '-1', ''],
  ])('orders %s in area %s are %s', async (orders, area, expected) => {
    await store(
      line('SC1'),
      line('sc1'),
      line('SC12', { LstLocationID: '3,12' }),
      line('SO_1', { LstLocationID: '112' }),
      line('SOx1'),
    )
    // All rows have the same `Stt`, so the order in which they were inserted decides.
    expect(ordersOf(await found(orders, area))).toBe(expected)
  })

  test('are read area by area, without the finished ones', async () => {
    await store(line('SC1'), line('SC2', { LstLocationID: '10,20' }), line('SC3', { LstLocationID: '30' }))
    const area = (ParentLocationID: string, Status = false) => ({ ParentLocationID, Status }) as ParentLocation
    // Area 20 gives SC2, 30 is skipped as finished, and 10 gives SC1 and SC2 again. The order of
    // the areas wins over that of the lines.
    const lines = await tables.GetListProductByListSO(',SC1,SC2,SC3,', '-1', [area('20'), area('30', true), area('10')])
    expect(ordersOf(lines)).toBe('SC2 SC1 SC2')
    expect(lines[0]!.SubGroupName).toBe('Mì')
    await expect(tables.GetListProductByListSO(',SC1,', '-1', [area('10', true)])).rejects.toBeUndefined()
  })

  test('keep what was picked, each at its shelf', async () => {
    await store(line('SC1'), line('SC2', { PickedQuantity: undefined }), line('SC3'))
    const [one, other] = await found(',SC1,SC2,')
    // SC1 had 2 picked of 30: 10 more make 12, leaving 18 at the shelf and 18 to pick. SC2 had no
    // picked quantity, which counts as 0, so 0.5 leaves 29.5 of the line but 27.5 of the 28 at its
    // shelf.
    await tables.UpdateAllocatedProduct([
      { ...one!, InstockQuantity: 10 },
      { ...other!, InstockQuantity: 0.5 },
    ])
    expect(
      (await found(',SC1,SC2,SC3,')).map(({ PickedQuantity, InstockQuantity, Quantity }) => [
        PickedQuantity,
        InstockQuantity,
        Quantity,
      ]),
    ).toEqual([
      [12, 18, 18],
      [0.5, 27.5, 29.5],
      [2, 28, 28],
    ])
  })

  test('give a pick once from their rows at one shelf: its own first, then those of its unit, and the last what goes beyond', async () => {
    const stored = line('SC1')
    await tables.InsertAllocatedProduct([stored])
    const loose = { ...stored.ConvertQuantityUnit, ExchangeQuantityUnitName: 'Gói' }
    await tables.UpdateSuggestedLocation([
      { ...stored, Stt: 1, Quantity: 24 },
      { ...stored, Stt: 2, Quantity: 3, ConvertQuantityUnit: loose },
      { ...stored, Stt: 3, Quantity: 4, ConvertQuantityUnit: loose },
    ])
    const [carton, single, later] = await found(',SC1,')
    const left = async () => (await found(',SC1,')).map(({ InstockQuantity }) => InstockQuantity)
    await tables.UpdateAllocatedProduct([{ ...later!, InstockQuantity: 1 }])
    expect(await left()).toEqual([24, 3, 3])
    // Its own row gives 3 and the other "Gói" row the remaining 1; the carton has another unit and
    // would come last.
    await tables.UpdateAllocatedProduct([{ ...single!, InstockQuantity: 4 }])
    expect(await left()).toEqual([24, 0, 2])
    // The carton gives its 24, the single row has nothing, and the last row gives all of the
    // remaining 3 though it holds 2, hence -1.
    await tables.UpdateAllocatedProduct([{ ...carton!, InstockQuantity: 27 }])
    expect(await left()).toEqual([0, 0, -1])
  })

  test('of weighed goods leave nothing over once all of it is picked', async () => {
    await store(line('SC1', { RequestQuantity: 0.8, Quantity: 0.8, PickedQuantity: 0 }))
    const [weighed] = await found(',SC1,')
    // In floating point 0.8 - 0.1 is slightly more than 0.7, and 0.1 + 0.7 slightly less than 0.8.
    // The updates round to 9 decimals, so the exact comparisons hold.
    await tables.UpdateAllocatedProduct([{ ...weighed!, InstockQuantity: 0.1 }])
    expect(await found(',SC1,')).toMatchObject([{ PickedQuantity: 0.1, InstockQuantity: 0.7, Quantity: 0.7 }])
    await tables.UpdateAllocatedProduct([{ ...weighed!, InstockQuantity: 0.7 }])
    expect(await found(',SC1,')).toMatchObject([{ PickedQuantity: 0.8, InstockQuantity: 0, Quantity: 0 }])
  })

  test.each([
    ['ClearAllSO', 'SC1 SC2'],
    ['ClearAllPickingVourcher', 'SO1 so2'],
    ['ClearAllByVoucherConcern', 'SC2 SO1 so2'],
    ['ClearAll', ''],
  ] as const)('%s leaves %s', async (operation, left) => {
    await store(line('SC1'), line('SC2'), line('SO1'), line('so2'))
    // Only `ClearAllByVoucherConcern` uses the code; the others ignore it. "so2" counts as a sale
    // order because LIKE ignores the case of ASCII letters.
    expect(await tables[operation]('SC1')).toMatchObject({ isSuccess: true })
    expect(ordersOf(await found(',SC1,SC2,SO1,SO2,'))).toBe(left)
    // Counted directly, because the joined read would hide shelf rows whose line is gone.
    const details = await sql.select('SELECT * FROM WHS_ALLOCATEDPRODUCT_GET', [])
    expect(details.totalrow).toBe(left.split(' ').filter(Boolean).length)
  })

  test('know a scanned code by lot, product or base product; the newest default lot is the product’s own', async () => {
    await sql.executeSqlMultiRow([
      {
        query:
          'INSERT INTO PM_PRODUCT_LOT (RECORDID, LOTID, PRODUCTID, BASICPRODUCTID, ISDEFAULT) VALUES (?, ?, ?, ?, ?)',
        listparams: [
          [9002, 'NEW', 'P9', 'B9', 1],
          [9001, 'P9', 'P8', 'B8', 1],
          [9003, 'LATER', 'P9', 'B9', 0],
          [9000, 'OLD', 'P9', 'P8', 1],
        ],
      },
    ])
    // `sort` compares as text, which suits these ids because all have four digits.
    const lots = async (code: string) => (await tables.ExChangeLOT(code)).data.map(({ RECORDID }) => RECORDID).sort()
    expect(await Promise.all(['P9', 'P8', 'LATER', "' OR 1=1 --"].map(lots))).toEqual([
      [9000, 9001, 9002, 9003],
      [9000, 9001],
      [9003],
      [],
    ])
    // Of the default lots of P9, 9002 is newer than 9000; 9003 is newer still but no default. A
    // product without a lot keeps its line.
    await store(line('SC1', { ProductID: 'P9' }), line('SC2', { ProductID: 'unknown' }))
    expect((await found(',SC1,SC2,')).map(({ LotID }) => LotID)).toEqual(['NEW', undefined])
  })

  test('are stored whole or not at all', async () => {
    await store(line('SC1'))
    const [before] = await found(',SC1,')
    // All lines are checked before anything is written, so the valid SC2 isn't stored either.
    await expect(tables.InsertAllocatedProduct([line('SC2'), line('')])).rejects.toContain('mã đơn hàng')
    await expect(tables.InsertAllocatedProduct([])).resolves.toMatchObject({ isSuccess: true })
    // Makes the second of two rows at one shelf fail after the delete has run. The old row must
    // then be back, which shows that both steps are one transaction.
    await sql.executeSql('CREATE UNIQUE INDEX ONE_SHELF ON WHS_ALLOCATEDPRODUCT_GET (LOCATIONID)', [])
    const again = line('SC1', { AllocatedProductID: before!.AllocatedProductID })
    await expect(tables.UpdateSuggestedLocation([again, again])).rejects.toMatch(/UNIQUE.* InsertSuggestedLocation$/)
    expect(await found(',SC1,SC2,')).toEqual([before])
  })

  test('that can’t be reached say so', async () => {
    // A new app whose database was never opened; the shared one has been opened by `beforeEach`.
    const app = signedInApp()
    const tables = app.use(PickingTables)
    const missing = 'Db không tồn tại'
    await expect(tables.UpdateSuggestedLocation([line('SC1')])).rejects.toBe(missing + ' DeleteSuggestedLocation')
    await expect(tables.InsertAllocatedProduct([line('SC1')])).rejects.toBe(missing)
    await expect(tables.ClearAll()).rejects.toEqual({ isSuccess: false, message: missing })
    await expect(tables.GetListProductByListSO(',SC1,', '-1')).rejects.toEqual({ data: null, message: missing })
    expect(await tables.ExChangeLOT('P1')).toEqual({ data: [], totalrow: 0, message: missing })
    // Only these two failures are logged: the insert and both reads just hand their message to the
    // caller.
    expect(
      app.$localstorage
        .getObject<{ errorCaptionField: string }[]>(Cache_Errorlog)!
        .map((record) => record.errorCaptionField),
    ).toEqual(['Error: WHSService.DeleteSuggestedLocation', 'Error: WHSService.ClearAll'])
  })
})
