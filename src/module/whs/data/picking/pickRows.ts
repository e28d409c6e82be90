import { exact } from '@/lib/exact'
import type { AllocatedProduct, ExchangeQuantityUnit, RequestProduct, SuggestedProduct } from './records'

/** Row of WHS_ALLOCATEDPRODUCT: a pick line. */
export function lineRow({
  AllocatedProductID,
  VoucherConcernList,
  ProductID,
  InventoryStatusID,
  RequestQuantity,
  PickedQuantity,
}: AllocatedProduct) {
  return {
    ALLOCATEDPRODUCTID: AllocatedProductID,
    VOUCHERCONCERN: VoucherConcernList[0]!.VoucherConcern.trim(),
    PRODUCTID: ProductID.trim(),
    INVENTORYSTATUSID: InventoryStatusID,
    QUANTITY: RequestQuantity,
    PICKEDQUANTITY: PickedQuantity ?? 0,
  }
}

/** Row of WHS_ALLOCATEDPRODUCT_GET: all that is known of a line before shelves are suggested for it. */
export function detailRow(line: AllocatedProduct) {
  return {
    ALLOCATEDPRODUCTID: line.AllocatedProductID,
    PRODUCTNAME: line.ProductName,
    SUBGROUPID: line.SubGroupID,
    SUBGROUPNAME: line.SubGroupName,
    MAINGROUPID: line.MainGroupID,
    MAINGROUPNAME: line.MainGroupName,
    PARENTLOCATIONID: line.LstLocationID,
    PARENTLOCATIONSYMBOL: line.LstLocationSymbol,
    QUANTITYUNIT: line.QuantityUnit,
    EXPIREDDATE: line.ExpiredDate,
  }
}

/** The row that takes its place for each suggested shelf. The packing units stand where the main group's name was. */
export function suggestionRow(line: SuggestedProduct) {
  const { ExchangeQuantity, BasicQuantity, ExchangeQuantityUnitName, ExchangeQuantityRateDisplay } =
    line.ConvertQuantityUnit ?? {}
  return {
    ...detailRow(line),
    MAINGROUPNAME: JSON.stringify(line.listExchangeQuantityUnit ?? []),
    LOCATIONID: line.LocationID,
    LOCATIONSYMBOL: `${line.LocationSymbol}/${line.PickingStoreID}`,
    INSTOCKQUANTITY: line.Quantity,
    EXCHANGEQUANTITYDISPLAY: ExchangeQuantity,
    BASICQUANTITY: BasicQuantity,
    EXCHANGEQUANTITYUNITNAME: ExchangeQuantityUnitName,
    EXCHANGEQUANTITYRATEDISPLAY: ExchangeQuantityRateDisplay,
    INDEX: line.Stt,
    EXCHANGEQUANTITY: line.ExchangeQuantity,
    EXCHANGEPRODUCTID: line.ExchangeProductID,
    IMAGEURL: line.ImageUrl,
    BATCHNO: line.BatchNo,
  }
}

type Stored<Row> = { [Column in keyof Row]: NonNullable<Row[Column]> }

/** A line joined with one of its details; without a suggestion, what `suggestionRow` adds is null. */
export type PickRow = Stored<ReturnType<typeof lineRow> & ReturnType<typeof suggestionRow>> & { LOTID: string | null }

/** A row has its columns whatever the line holds. */
const anyLine = { VoucherConcernList: [{ VoucherConcern: '' }], ProductID: '' } as SuggestedProduct
export const lineColumns = Object.keys(lineRow(anyLine))
/** Without the line's id, which both rows have. */
export const detailColumns = Object.keys(suggestionRow(anyLine)).filter((column) => !lineColumns.includes(column))

export function requestProduct(row: PickRow): RequestProduct {
  const left = exact(row.QUANTITY - row.PICKEDQUANTITY)
  const listExchangeQuantityUnit = packingUnits(row.MAINGROUPNAME)
  return {
    AllocatedProductID: row.ALLOCATEDPRODUCTID,
    VoucherConcernList: [{ VoucherConcern: row.VOUCHERCONCERN, Quantity: left }],
    ProductID: row.PRODUCTID,
    ProductName: row.PRODUCTNAME,
    InventoryStatusID: row.INVENTORYSTATUSID,
    SubGroupID: row.SUBGROUPID,
    MainGroupID: row.MAINGROUPID,
    MainGroupName: listExchangeQuantityUnit ? '' : (row.MAINGROUPNAME ?? ''),
    RequestQuantity: row.QUANTITY,
    PickedQuantity: row.PICKEDQUANTITY,
    Quantity: left,
    LstLocationID: row.PARENTLOCATIONID,
    LstLocationSymbol: row.PARENTLOCATIONSYMBOL,
    QuantityUnit: row.QUANTITYUNIT,
    ExpiredDate: row.EXPIREDDATE,
    LocationID: row.LOCATIONID || 0,
    LocationSymbol: row.LOCATIONSYMBOL,
    InstockQuantity: row.INSTOCKQUANTITY || 0,
    ConvertQuantityUnit: {
      ExchangeQuantity: row.EXCHANGEQUANTITYDISPLAY || 0,
      BasicQuantity: row.BASICQUANTITY || 0,
      ExchangeQuantityUnitName: row.EXCHANGEQUANTITYUNITNAME,
      ExchangeQuantityRateDisplay: row.EXCHANGEQUANTITYRATEDISPLAY,
    },
    listExchangeQuantityUnit: listExchangeQuantityUnit ?? [],
    Stt: row.INDEX || 0,
    // One for one, where a server leaves it out. Before a shelf is suggested there is none.
    ExchangeQuantity: row.EXCHANGEQUANTITY || (row.LOCATIONID ? 1 : 0),
    ExchangeProductID: row.EXCHANGEPRODUCTID,
    ImageUrl: row.IMAGEURL,
    BatchNo: row.BATCHNO,
    LotID: row.LOTID ?? undefined,
  }
}

/** Null for the name of a main group. */
function packingUnits(text: string | null): ExchangeQuantityUnit[] | null {
  if (!text?.startsWith('[')) return null
  try {
    return JSON.parse(text) as ExchangeQuantityUnit[]
  } catch {
    return null
  }
}
