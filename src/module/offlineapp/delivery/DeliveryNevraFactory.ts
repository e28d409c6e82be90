import type { App } from '@/app/App'
import type { Point } from '@/device/maps'
import { Turns } from '@/lib/Turns'
import { accepted, listIn, readList, withLists } from '@/services/servers/listIn'
import type { LocalDatabase } from '../database/LocalDatabase'
import { SQLiteHelperService } from '../database/SQLiteHelperService'
import { authAPIService } from './authAPIService'
import { isSettled, type DeliveryAction, type DeliverySaleOrder } from './DeliverySaleOrder'
import { failsAs } from './failsAs'

const updateOrder = 'UPDATE LSM_DELIVERY_JSON SET JSON = ? WHERE SALEORDERID = ?'
const deleteOrder = 'DELETE FROM LSM_DELIVERY_JSON WHERE SALEORDERID = ?'

/** Where the driver is, as the device gave it: numbers or texts. */
interface Whereabouts {
  Lat: number | string
  Lng: number | string
}

/** A card terminal. */
export interface PosMachine {
  MONEYCARDID: number
  MONEYCARDNAME: string
}

export interface NearStore extends Point {
  address: string
}

/** A row of `LSM_DELIVERY_JSON`: the text of an order. */
interface StoredOrder {
  JSON: string
}

/** The calls of the delivery service, and the orders of the driver's run on the device. */
export class DeliveryNevraFactory {
  readonly #changes = new Turns()

  constructor(readonly app: App) {}

  /** What lies behind the code of a box or an order; nothing is taken yet. Behind an unknown one there may be no list at all. */
  async ReceiveSaleOrderForDelivery(
    model: { RouteID: string; Username: string } & Whereabouts,
  ): Promise<DeliverySaleOrder[]> {
    const { result } = accepted((await this.#post('ReceiveSaleOrderForDelivery', model)) ?? {})
    return readList<DeliverySaleOrder>(result).map(withBareCode)
  }

  /** Gives these orders, joined by commas, to the driver. The reply is the whole run; without a list the call has failed. */
  async AddAndGetSaleOrderForDelivery(
    model: { Username: string; ListSaleOrderID: string } & Whereabouts,
  ): Promise<DeliverySaleOrder[]> {
    const run = listIn<DeliverySaleOrder>(await this.#post('AddAndGetSaleOrderForDelivery', model), 'result')
    return run.map((order) => withLists(withBareCode(order), 'tutorials', 'saleOrderDetails'))
  }

  DeliveryUpdateStatus(objDeliveryStatusBO: DeliveryAction): Promise<unknown> {
    return this.#post('DeliveryUpdateStatus', objDeliveryStatusBO)
  }

  DeliveryTutorialRating(objDeliveryTutorialRatingBO: DeliveryAction): Promise<unknown> {
    return this.#post('DeliveryTutorialRating', objDeliveryTutorialRatingBO)
  }

  DeliverySavePoint(objDeliverySavePointBO: DeliveryAction): Promise<unknown> {
    return this.#post('DeliverySavePoint', objDeliverySavePointBO)
  }

  async GetNewPosMachines(): Promise<PosMachine[]> {
    return listIn({ result: await this.#post('GetPOSMachines', {}) }, 'result')
  }

  async GetNearStoresByLatLng(model: Whereabouts): Promise<NearStore[]> {
    return listIn({ result: await this.#post('GetNearStoresByLatLng', model) }, 'result')
  }

  /** `gone`: the stored orders whose place they take. When it fails, these are still there. */
  async InsertSaleOrderToSqlite(lstSaleOrder: DeliverySaleOrder[], gone: DeliverySaleOrder[] = []): Promise<void> {
    await this.#sql.executeSqlMultiRow([
      { query: deleteOrder, listparams: gone.map(({ saleOrderID }) => [saleOrderID]) },
      {
        query: 'INSERT INTO LSM_DELIVERY_JSON(SALEORDERID, JSON) VALUES (?, ?);',
        listparams: lstSaleOrder.map((order) => [order.saleOrderID, JSON.stringify(order)]),
      },
    ])
  }

  /** Of every driver who has a run on this phone. */
  async GetSaleOrderFromSqlite(): Promise<DeliverySaleOrder[]> {
    const { data } = await this.#sql.select<StoredOrder>('SELECT JSON FROM LSM_DELIVERY_JSON', [])
    return data.map(readOrder)
  }

  async GetSaleOrderBySaleOrderIDFromSqlite(saleOrderID: string): Promise<DeliverySaleOrder | undefined> {
    const sql = 'SELECT JSON FROM LSM_DELIVERY_JSON WHERE SALEORDERID = ?'
    const [row] = (await this.#sql.select<StoredOrder>(sql, [saleOrderID])).data
    return row && readOrder(row)
  }

  async UpdateSaleOrderFromSqlite(saleOrderID: string, json: string): Promise<void> {
    await this.#sql.executeSql(updateOrder, [json, saleOrderID])
  }

  async DeleteSaleOrderFromSqlite(saleOrderID: string): Promise<void> {
    await this.#sql.executeSql(deleteOrder, [saleOrderID])
  }

  /** All of one run. */
  async DeleteAllSaleOrderFromSqlite(run: DeliverySaleOrder[]): Promise<void> {
    await this.#sql.executeSqlMultiRow([
      { query: deleteOrder, listparams: run.map(({ saleOrderID }) => [saleOrderID]) },
    ])
  }

  /** Stores the order under another code. */
  async MoveSaleOrder(order: DeliverySaleOrder, saleOrderID: string): Promise<void> {
    await this.#sql.executeSql('UPDATE LSM_DELIVERY_JSON SET SALEORDERID = ?, JSON = ? WHERE SALEORDERID = ?', [
      saleOrderID,
      JSON.stringify({ ...order, saleOrderID }),
      order.saleOrderID,
    ])
  }

  /**
   * Changes an order as it is stored now, one change after another: the driver adds actions to an order while others of
   * it are on their way. Gives the order as it was stored; undefined when it is gone. Fails with a text for the driver.
   */
  ChangeSaleOrder(
    saleOrderID: string,
    change: (order: DeliverySaleOrder) => void,
  ): Promise<DeliverySaleOrder | undefined> {
    return this.#changes.take(async () => {
      const order = await failsAs(
        'DeliveryNevraFactory.GetSaleOrderBySaleOrderIDFromSqlite',
        this.GetSaleOrderBySaleOrderIDFromSqlite(saleOrderID),
      )
      if (!order) return undefined
      change(order)
      await failsAs(
        'DeliveryNevraFactory.UpdateSaleOrderFromSqlite',
        this.UpdateSaleOrderFromSqlite(saleOrderID, JSON.stringify(order)),
      )
      return order
    })
  }

  /** The rows of these delivered orders needn't keep their money any more: all of them, or, when it fails, none. */
  SettleMoney(delivered: DeliverySaleOrder[]): Promise<void> {
    const codes = delivered.map(({ saleOrderID }) => saleOrderID)
    return this.#changes.take(async () => {
      const rows = (await this.GetSaleOrderFromSqlite())
        .filter(({ saleOrderID }) => codes.includes(saleOrderID))
        .map((row) => ({ ...row, paidByCard: undefined }))
      if (rows.length === 0) return
      await this.#sql.executeSqlMultiRow([
        { query: updateOrder, listparams: rows.map((row) => [JSON.stringify(row), row.saleOrderID]) },
        { query: deleteOrder, listparams: rows.filter(isSettled).map(({ saleOrderID }) => [saleOrderID]) },
      ])
    })
  }

  /** What it gives is still to be checked. */
  #post(operation: string, body: unknown): Promise<{ result?: unknown } | null> {
    return this.app.use(authAPIService).httpPost(`api/Delivery/${operation}`, body) as Promise<object | null>
  }

  get #sql(): LocalDatabase {
    return this.app.use(SQLiteHelperService).delivery
  }
}

/** The service may end a code in blanks, which the codes that are scanned don't have. */
function withBareCode(order: DeliverySaleOrder): DeliverySaleOrder {
  return { ...order, saleOrderID: order.saleOrderID.trim() }
}

/** Earlier releases named the driver only in what was done with the order. */
function readOrder({ JSON: text }: StoredOrder): DeliverySaleOrder {
  const order: DeliverySaleOrder = JSON.parse(text)
  const first = order.actions?.[0]
  order.driver ??= (first?.DeliveryUser ?? first?.Username ?? first?.CreatedUser) as string | undefined
  return order
}
