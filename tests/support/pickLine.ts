/*
 * Builds records for picking tests: a unit in which a product is taken, and a pick line that asks
 * for a product at a shelf. Both start from a full set of defaults about product P1, and `given`
 * is spread last, so a test names just the fields that matter to it and its values win.
 */
import type { ExchangeQuantityUnit, RequestProduct } from '@/module/whs/data/picking/records'

/** A unit in which a product is taken: `rate` base units, `quantity` of it. */
export function unit(rate: number, quantity: number, given: Partial<ExchangeQuantityUnit> = {}): ExchangeQuantityUnit {
  // A rate of 1 is the base unit: `unit(1, 5)` is five "Gói", while `unit(24, 2)` is two "Thùng
  // 24" of lot LOT24, 48 base units together.
  const name = rate === 1 ? 'Gói' : `Thùng ${rate}`
  return {
    EXCHANGEQUANTITY: rate,
    EXCHANGEQUANTITYUNITID: rate,
    EXCHANGEQUANTITYUNITNAME: name,
    QUANTITY: quantity,
    BOXTYPE: 0,
    LOTID: `LOT${rate}`,
    PRODUCTID: 'P1',
    ROOTPRODUCTID: 'P1',
    PRODUCTNAME: 'Mì',
    ...given,
  }
}

/** A pick line: so much of a product to take at a shelf, for an order. */
export function pickLine(order: string, quantity: number, given: Partial<RequestProduct> = {}): RequestProduct {
  // The ID follows a given `ProductID`: order SC1 with product P2 makes "SC1-P2". Nothing else
  // follows, so `ExchangeProductID` stays P1, and an overridden `RequestQuantity` leaves the other
  // quantities as they were. Two lines of one order and product share their ID unless one is
  // given.
  return {
    AllocatedProductID: `${order}-${given.ProductID ?? 'P1'}`,
    VoucherConcernList: [{ VoucherConcern: order, Quantity: quantity }],
    ProductID: 'P1',
    ProductName: 'Mì ăn liền',
    InventoryStatusID: 1,
    SubGroupID: 1,
    MainGroupID: 1,
    MainGroupName: '',
    RequestQuantity: quantity,
    PickedQuantity: 0,
    LstLocationID: '10',
    LstLocationSymbol: 'A/1488',
    QuantityUnit: 'Gói',
    ExpiredDate: null,
    Quantity: quantity,
    LocationID: 1,
    LocationSymbol: 'A01-01-01/1488',
    InstockQuantity: quantity,
    ConvertQuantityUnit: {
      ExchangeQuantity: 0,
      BasicQuantity: quantity,
      ExchangeQuantityUnitName: 'Gói',
      ExchangeQuantityRateDisplay: null,
    },
    listExchangeQuantityUnit: [],
    Stt: 1,
    ExchangeQuantity: 1,
    ExchangeProductID: 'P1',
    ImageUrl: null,
    BatchNo: null,
    ...given,
  }
}
