import type { App } from '@/app/App'
import { newGuid } from '@/lib/newGuid'
import { insertInto } from '@/module/offlineapp/database/insertInto'
import type {
  LocalDatabase,
  SQLiteExecuteFailure,
  SQLiteSelectFailure,
  SQLiteSelectResult,
  StatementGroup,
} from '@/module/offlineapp/database/LocalDatabase'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import { detailColumns, detailRow, lineColumns, lineRow, requestProduct, suggestionRow, type PickRow } from './pickRows'
import type { AllocatedProduct, ParentLocation, RequestProduct, SuggestedProduct } from './records'

const columnsOf = (table: string, columns: string[]) =>
  columns.map((column) => `'${column}', ${table}."${column}"`).join(', ')

/**
 * Takes the framed list of orders, and the area twice; of several default lots the last one counts. All lines come as one
 * JSON text: value by value, thousands of them would take four times as long.
 */
const selectLines = `
  SELECT json_group_array(
    json_object(${columnsOf('line', lineColumns)}, ${columnsOf('detail', detailColumns)}, 'LOTID', lot.LOTID) ORDER BY detail."INDEX", detail.rowid
  ) AS LINES
  FROM WHS_ALLOCATEDPRODUCT line
  JOIN WHS_ALLOCATEDPRODUCT_GET detail ON detail.ALLOCATEDPRODUCTID = line.ALLOCATEDPRODUCTID
  LEFT JOIN (
    SELECT PRODUCTID, LOTID, MAX(RECORDID) FROM PM_PRODUCT_LOT
    WHERE ISDEFAULT = 1 AND PRODUCTID IN (SELECT PRODUCTID FROM WHS_ALLOCATEDPRODUCT)
    GROUP BY PRODUCTID
  ) lot ON lot.PRODUCTID = line.PRODUCTID
  WHERE instr(lower(?), ',' || lower(line.VOUCHERCONCERN) || ',') > 0
    AND (? = '-1' OR instr(',' || detail.PARENTLOCATIONID || ',', ',' || ? || ',') > 0)`

/** Takes the JSON of a list of ids. */
const ofLines = 'FROM WHS_ALLOCATEDPRODUCT_GET WHERE ALLOCATEDPRODUCTID IN (SELECT value FROM json_each(?))'

/**
 * Takes a quantity, the line, the shelf, and of the row that was picked its place and the name of its unit. A line may
 * have several rows at a shelf: they give one after the other, that row first, then those of its unit, and the last one
 * also gives what was picked beyond them.
 */
const takeFromShelf = `
  UPDATE WHS_ALLOCATEDPRODUCT_GET SET INSTOCKQUANTITY = round(INSTOCKQUANTITY - iif(isLast, rest, min(rest, has)), 9)
  FROM (
    SELECT rowid AS shelfRow, max(0, INSTOCKQUANTITY) AS has, lead(rowid) OVER turn IS NULL AS isLast,
      max(0, ? - total(max(0, INSTOCKQUANTITY)) OVER (turn ROWS BETWEEN UNBOUNDED PRECEDING AND 1 PRECEDING)) AS rest
    FROM WHS_ALLOCATEDPRODUCT_GET WHERE ALLOCATEDPRODUCTID = ? AND LOCATIONID = ?
    WINDOW turn AS (ORDER BY "INDEX" IS NOT ?, EXCHANGEQUANTITYUNITNAME IS NOT ?, "INDEX", rowid)
  )
  WHERE WHS_ALLOCATEDPRODUCT_GET.rowid = shelfRow`

/** Which row of a pick line something was taken from. */
type PickedRow = Pick<RequestProduct, 'AllocatedProductID' | 'LocationID'> &
  Partial<Pick<RequestProduct, 'Stt' | 'ConvertQuantityUnit'>>

/** A lot of a product. The row's other columns come too. */
export interface ProductLot {
  LOTID: string
  PRODUCTID: string
  BASICPRODUCTID: string
  PRODUCTNAME?: string
  ISDEFAULT: number
  RECORDID: number
}

export type Taken = PickedRow & Pick<RequestProduct, 'InstockQuantity'>

type Written = Promise<{ isSuccess: true; message: string }>

/**
 * The pick lines on this device: what the server allocated, the shelves that it suggested, and what was picked since. A
 * working copy that all picking screens share; the server gets each pick as a queued message, not from here.
 */
export class PickingTables {
  readonly #app: App

  constructor(app: App) {
    this.#app = app
  }

  /** Stores lines beside those that are there, and writes each one's new id into its record. Rejects with a text. */
  async InsertAllocatedProduct(lines: AllocatedProduct[]): Written {
    if (lines.some((line) => !line.VoucherConcernList?.[0]?.VoucherConcern || !line.ProductID))
      throw 'Dữ liệu lấy hàng thiếu mã đơn hàng hoặc mã sản phẩm.'
    for (const line of lines) line.AllocatedProductID = newGuid()
    return this.#sql
      .executeSqlMultiRow([
        inserts('WHS_ALLOCATEDPRODUCT', lines.map(lineRow)),
        inserts('WHS_ALLOCATEDPRODUCT_GET', lines.map(detailRow)),
      ])
      .catch(throwText)
  }

  /** Puts the suggested shelves in the place of what was known of their lines. Rejects with a text. */
  async UpdateSuggestedLocation(suggestions: SuggestedProduct[]): Promise<void> {
    const ids = JSON.stringify(suggestions.map(({ AllocatedProductID }) => AllocatedProductID))
    try {
      await this.#sql.executeSqlMultiRow([
        { query: 'DELETE ' + ofLines, listparams: [[ids]] },
        inserts('WHS_ALLOCATEDPRODUCT_GET', suggestions.map(suggestionRow)),
      ])
    } catch (reason) {
      const { message } = reason as SQLiteExecuteFailure
      // Both steps are one transaction. What can't even be read can't be deleted either.
      const canDelete = await this.#sql.select('SELECT 1 ' + ofLines, [ids]).then(
        () => true,
        () => false,
      )
      if (canDelete) throw message + ' InsertSuggestedLocation'
      this.#record('DeleteSuggestedLocation', message)
      throw message + ' DeleteSuggestedLocation'
    }
  }

  /**
   * Lines in the order of their suggestions, those without one first. `orders` is framed by commas; area "-1" is all areas.
   * With `areas`, those that aren't finished are read instead, one after another: a line of two areas comes twice, and
   * only when nothing could be read does it reject.
   */
  async GetListProductByListSO(
    orders: string,
    areaId: string | number,
    areas: ParentLocation[] = [],
  ): Promise<RequestProduct[]> {
    if (areas.length === 0) return (await this.#read(orders, areaId)).map(requestProduct)
    const lines: RequestProduct[] = []
    for (const { ParentLocationID } of areas.filter(({ Status }) => !Status)) {
      const rows = await this.#read(orders, ParentLocationID).catch(() => [])
      for (const row of rows) lines.push({ ...requestProduct(row), SubGroupName: row.SUBGROUPNAME })
    }
    if (lines.length === 0) throw undefined
    return lines
  }

  /**
   * Records picks: `InstockQuantity` is what was taken of the line at the shelf. `alongside` happens in the same
   * transaction: all of it, or nothing. `stored` follows also when the page is left meanwhile.
   */
  async UpdateAllocatedProduct(picks: Taken[], alongside: StatementGroup[] = [], stored?: () => void): Written {
    const written = await this.#write('UpdateAllocatedProduct', [...pickUpdates(picks), ...alongside])
    stored?.()
    return written
  }

  /** Whether that would succeed now. It changes nothing. */
  couldUpdate(picks: Taken[], alongside: StatementGroup[]): Promise<boolean> {
    return this.#sql.wouldSucceed([...pickUpdates(picks), ...alongside])
  }

  /** Lots that a scanned code may mean: by their own code, their product's or its base product's. Never rejects. */
  ExChangeLOT(code: string): Promise<SQLiteSelectResult<ProductLot>> {
    return this.#sql
      .select<ProductLot>('SELECT * FROM PM_PRODUCT_LOT WHERE LOTID = ? OR PRODUCTID = ? OR BASICPRODUCTID = ?', [
        code,
        code,
        code,
      ])
      .catch(({ message }: SQLiteSelectFailure) => ({ data: [], totalrow: 0, message }))
  }

  ClearAllByVoucherConcern(order: string): Written {
    return this.#clear('ClearAllByVoucherConcern', 'VOUCHERCONCERN = ?', [order.trim()])
  }

  /** Lines of sale orders. */
  ClearAllSO(): Written {
    return this.#clear('ClearAllSO', "VOUCHERCONCERN LIKE '%SO%'")
  }

  /** Lines of all other orders. */
  ClearAllPickingVourcher(): Written {
    return this.#clear('ClearAllPickingVourcher', "VOUCHERCONCERN NOT LIKE '%SO%'")
  }

  ClearAll(): Written {
    const everything = [[]]
    return this.#write('ClearAll', [
      { query: 'DELETE FROM WHS_ALLOCATEDPRODUCT_GET', listparams: everything },
      { query: 'DELETE FROM WHS_ALLOCATEDPRODUCT', listparams: everything },
    ])
  }

  #clear(operation: string, condition: string, values: unknown[] = []): Written {
    const lines = `FROM WHS_ALLOCATEDPRODUCT WHERE ${condition}`
    return this.#write(operation, [
      {
        query: `DELETE FROM WHS_ALLOCATEDPRODUCT_GET WHERE ALLOCATEDPRODUCTID IN (SELECT ALLOCATEDPRODUCTID ${lines})`,
        listparams: [values],
      },
      { query: 'DELETE ' + lines, listparams: [values] },
    ])
  }

  async #read(orders: string, areaId: string | number): Promise<PickRow[]> {
    const area = String(areaId)
    // Servers may pad the codes; the stored ones are trimmed.
    const codes = orders.replace(/\s*,\s*/g, ',')
    const { data } = await this.#sql.select<{ LINES: string }>(selectLines, [codes, area, area])
    return JSON.parse(data[0]!.LINES)
  }

  async #write(operation: string, statements: StatementGroup[]): Written {
    try {
      return await this.#sql.executeSqlMultiRow(statements)
    } catch (reason) {
      this.#record(operation, (reason as SQLiteExecuteFailure).message)
      throw reason
    }
  }

  #record(operation: string, message: string): void {
    this.#app.errorLog.AddErrorLocal('Error: WHSService.' + operation, message, undefined)
  }

  get #sql(): LocalDatabase {
    return this.#app.use(SQLiteHelperService).warehouse
  }
}

function pickUpdates(picks: Taken[]): StatementGroup[] {
  return [
    {
      query:
        'UPDATE WHS_ALLOCATEDPRODUCT SET PICKEDQUANTITY = round(PICKEDQUANTITY + ?, 9) WHERE ALLOCATEDPRODUCTID = ?',
      listparams: picks.map((pick) => [pick.InstockQuantity, pick.AllocatedProductID]),
    },
    {
      query: takeFromShelf,
      listparams: picks.map((pick) => [
        pick.InstockQuantity,
        pick.AllocatedProductID,
        pick.LocationID,
        pick.Stt ?? null,
        pick.ConvertQuantityUnit?.ExchangeQuantityUnitName ?? null,
      ]),
    },
  ]
}

function throwText({ message }: SQLiteExecuteFailure): never {
  throw message
}

/** Puts rows into a table. All of them have the same columns. */
function inserts(table: string, rows: object[]): StatementGroup {
  return { query: insertInto(table, Object.keys(rows[0] ?? {})), listparams: rows.map(Object.values) }
}
