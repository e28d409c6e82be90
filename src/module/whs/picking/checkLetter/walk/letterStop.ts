import { exact } from '@/lib/exact'
import { parse, type LocationKeys } from '@/lib/locationCode'
import type { LockedAllocationReply } from '@/module/whs/data/picking/operations/orders'
import {
  packageType,
  type ExchangeQuantityUnit,
  type LineDemands,
  type RequestProduct,
} from '@/module/whs/data/picking/records'
import type { Share } from '@/module/whs/shared/units/quantities'
import { boxedPacks } from '../../shared/boxes/packedUnits'
import { inWalkingOrder, stopKey, stopOf, withoutCopies, type PickStop } from '../../shared/run/stops'
import { presetSuggested } from '../../shared/units/presets'

/** A pick line with what only the server's answer tells. Its `InstockQuantity` counts in base units. */
export interface LetterLine extends RequestProduct, LineDemands, LocationKeys {
  /** Of one base unit. */
  ProductWeight?: number
  ProductSize?: number
  /** A note for the picker. */
  ContentNotifyCation?: string
  InventoryStatusName?: string
}

export type LetterStop = PickStop<LetterLine> & {
  /** Above 0 when some of it goes into a green box. */
  BasicQuantity: number
  /** What the picker has proved. */
  IsScanedIMEI?: boolean
  IsScanedMfBatchNo?: boolean
  isokbarcode?: boolean
}

/** The stored lines, completed from the answer that brought them, in walking order. */
export function letterLines(lines: RequestProduct[], reply: LockedAllocationReply, storeId: number): LetterLine[] {
  const answered = new Map(reply.objLocation?.map((row) => [row.AllocatedProductID, row]))
  const products = new Map(reply.listProductBO?.toReversed().map((row) => [row.PRODUCTID.trim(), row]))
  const measured = (unit: ExchangeQuantityUnit): ExchangeQuantityUnit => {
    const product = products.get(unit.PRODUCTID?.trim())
    return product ? { ...unit, PRODUCTWEIGHT: product.PRODUCTWEIGHT, PRODUCTSIZE: product.PRODUCTSIZE } : unit
  }
  const completed = lines.map((line): LetterLine => {
    const row = answered.get(line.AllocatedProductID)
    const product = products.get(line.ProductID)
    const status = reply.listInventoryStatus?.find((one) => one.INVENTORYSTATUSID === line.InventoryStatusID)
    return {
      ...row,
      ...line,
      ...parse(line.LocationSymbol, storeId),
      InstockQuantity: exact(line.InstockQuantity * line.ExchangeQuantity),
      listExchangeQuantityUnit: line.listExchangeQuantityUnit.map(measured),
      ProductWeight: product?.PRODUCTWEIGHT,
      ProductSize: product?.PRODUCTSIZE,
      LotID: product ? product.LOTID : line.LotID,
      ContentNotifyCation: product?.CONTENTNOTIFYCATION,
      InventoryStatusName: status?.INVENTORYSTATUSNAME,
    }
  })
  return inWalkingOrder(withoutCopies(completed), storeId)
}

/** A share of base units in the line's own unit, as the tables and the order count. */
export function inLineUnits({ line, share }: Share<LetterLine>): Share<LetterLine> {
  return { line, share: share && exact(share / line.ExchangeQuantity) }
}

export function letterStop(lines: LetterLine[]): LetterStop {
  const stop = stopOf(lines)
  const units = presetSuggested(stop)
  return { ...stop, listExchangeQuantityUnit: units, BasicQuantity: boxedPacks(units) }
}

/** Goods that the picker has sent into the green box go there with all of their packs, also what is left of them. */
export function packedAs({ listExchangeQuantityUnit: units }: LetterStop, rest: LetterLine[]): LetterLine[] {
  if (!units.every(({ BOXTYPE }) => BOXTYPE === packageType.greenBox)) return rest
  return rest.map((line) => ({
    ...line,
    listExchangeQuantityUnit: line.listExchangeQuantityUnit.map((unit) => ({ ...unit, BOXTYPE: packageType.greenBox })),
  }))
}

export const stopRules = {
  stop: letterStop,
  key: (line: LetterLine) => [...stopKey(line), line.IMEI, line.BatchNo, line.InventoryStatusID],
}

/** The same goods on the same shelf, in whatever packs. */
export function isSameGoods(one: LetterLine, other: LetterLine): boolean {
  const members = ['LocationID', 'ProductID', 'IMEI', 'BatchNo', 'InventoryStatusID'] as const
  return members.every((member) => one[member] === other[member])
}
