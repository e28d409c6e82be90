import type { Procedure } from '@/module/whs/data/pushMessages'
import { lineOf } from './orders'
import type { World } from './World'

/** Values of a procedure's parameters by name; the data beside the procedure under the names that it has there. */
export type Values = Record<string, string | number | null>

/** Books one step of a message. Throws what a server would refuse. */
type Book = (values: Values, world: World) => void

/** Kept with what was received; the practice warehouse has no stock for it. */
const noted: Book = () => {}

export const procedures: Record<Procedure, Book> = {
  'WHS.WHS_PAPRODUCT_CHANGELOCATION': (values, { warehouse }) =>
    warehouse.move({
      product: String(values.V_ROOTPRODUCTID).trim(),
      quantity: Number(values.V_QUANTITY),
      from: Number(values.V_FROMLOCATIONID),
      to: Number(values.v_TOLOCATIONID),
      batch: values.V_BATCHNO ? String(values.V_BATCHNO) : undefined,
    }),
  'WHS.WHS_ALLOCATEDPRODUCT_UPDPKD_SO': ({ V_VOUCHERCONCERN, V_PRODUCTID, V_PICKEDQUANTITY }, { orders }) => {
    lineOf(orders, String(V_VOUCHERCONCERN), String(V_PRODUCTID)).picked += Number(V_PICKEDQUANTITY)
  },
  'WHS.NONEEXCUTEPROCEDURE': noted,
  'WHS.WHS_FEEDBACK_TYPE_INS': noted,
  'WHS.WHS_PACKAGE_ADD': noted,
  'WHS.LOGISTIC_QUEUEDETAIL_INSERT': noted,
  'WHS.LOGISTIC_QUEUE_INSERT': noted,
  'WHS.REQUESTSTOCK_PROCESS_UPD': noted,
  'WHS.WHS_PICKING_UPSTATUS': noted,
  'WHS.WHS_PICKINGDETAIL_PICKUPD': noted,
  'WHS.WHS_PICKING_PACKAGE_ADD': noted,
  'WHS.WHS_PACKAGE_UPDLOCATIONID': noted,
  'WHS.WHS_PACKAGEDETAIL_MOVETOLINE': noted,
  'WHS.WHS_PACKAGE_STATUS_RS': noted,
  'WHS.WHS_APODD_UPDPKD_SO': noted,
  'WHS.WHS_APODD_UPDEXTRA': noted,
}
