import type { App } from '@/app/App'
import type { StatementResult } from '@/device/database/database'
import { SQLiteHelperService } from '../database/SQLiteHelperService'
import { authAPIService } from './authAPIService'

/** One step of the driver that the delivery service doesn't know yet: the body that is posted, as the run recorded it. */
export interface DeliveryAction {
  ActionName: 'DeliveryUpdateStatus' | 'RatingDelivery' | 'DeliverySavePoint'
  /** How often the service refused it. */
  countError?: number
  /** What the service said each time. */
  errorMsg?: unknown[]
  [field: string]: unknown
}

/** An order of the driver's run, as far as its replay needs it; all else in it is carried along. */
export interface DeliverySaleOrder {
  saleOrderID: string
  /** 3 delivered, 6 cancelled: the run is done with it. */
  statusID: number
  /** Oldest first. */
  actions?: DeliveryAction[]
}

/** The orders of the delivery run on the device, and the calls that tell the delivery service what became of them. */
export class DeliveryNevraFactory {
  #changing: Promise<unknown> = Promise.resolve()

  constructor(readonly app: App) {}

  DeliveryUpdateStatus(objDeliveryStatusBO: unknown): Promise<unknown> {
    return this.app.use(authAPIService).httpPost('api/Delivery/DeliveryUpdateStatus', objDeliveryStatusBO)
  }

  DeliveryTutorialRating(objDeliveryTutorialRatingBO: unknown): Promise<unknown> {
    return this.app.use(authAPIService).httpPost('api/Delivery/DeliveryTutorialRating', objDeliveryTutorialRatingBO)
  }

  DeliverySavePoint(objDeliverySavePointBO: unknown): Promise<unknown> {
    return this.app.use(authAPIService).httpPost('api/Delivery/DeliverySavePoint', objDeliverySavePointBO)
  }

  async GetSaleOrderFromSqlite(): Promise<DeliverySaleOrder[]> {
    const { rows } = await this.#run('SELECT JSON FROM LSM_DELIVERY_JSON', [])
    return rows.map((row) => JSON.parse(String(row.JSON)))
  }

  async GetSaleOrderBySaleOrderIDFromSqlite(saleOrderID: string): Promise<DeliverySaleOrder | undefined> {
    const { rows } = await this.#run('SELECT JSON FROM LSM_DELIVERY_JSON WHERE SALEORDERID = ?', [saleOrderID])
    return rows[0] && JSON.parse(String(rows[0].JSON))
  }

  async UpdateSaleOrderFromSqlite(saleOrderID: string, json: string): Promise<void> {
    await this.#run('UPDATE LSM_DELIVERY_JSON SET JSON = ? WHERE SALEORDERID = ?', [json, saleOrderID])
  }

  async DeleteSaleOrderFromSqlite(saleOrderID: string): Promise<void> {
    await this.#run('DELETE FROM LSM_DELIVERY_JSON WHERE SALEORDERID = ?', [saleOrderID])
  }

  /**
   * Changes an order as it is stored now, one change after another: the driver adds actions to an order while others of
   * it are on their way. Gives the order as it was stored; undefined when it is gone.
   */
  ChangeSaleOrder(
    saleOrderID: string,
    change: (order: DeliverySaleOrder) => void,
  ): Promise<DeliverySaleOrder | undefined> {
    const changed = this.#changing.then(async () => {
      const order = await this.GetSaleOrderBySaleOrderIDFromSqlite(saleOrderID)
      if (!order) return undefined
      change(order)
      await this.UpdateSaleOrderFromSqlite(saleOrderID, JSON.stringify(order))
      return order
    })
    this.#changing = changed.catch(() => {})
    return changed
  }

  /** The delivery run's own database, also while another page has the warehouse's open. */
  async #run(sql: string, values: unknown[]): Promise<StatementResult> {
    const database = await this.app.use(SQLiteHelperService).openDB('DeliveryApp.db')
    return database.run({ sql, values })
  }
}
