/*
 * Completes an allocation with what picking by check letter needs beyond the shelves. Each
 * suggested row first gets its demands and is then split by serial number if it is for phones.
 * Measures go out for each pack of the tool's products, and the order's green boxes are totalled
 * from the parcels packed so far. Rules are read from the store at each call, so a switch takes
 * effect with the next allocation.
 */
import { sum } from '@/lib/exact'
import type { LockedAllocationReply } from '@/module/whs/data/picking/operations/orders'
import type { SuggestedProduct } from '@/module/whs/data/picking/records'
import { Packages } from '../greenBoxPicking/Packages'
import type { World } from '../World'
import { LetterGoods } from './LetterGoods'
import { LetterStore } from './LetterStore'

/** Packs are products of their own in the catalogue. */
const packId = (productId: string, rate: number) => (rate === 1 ? productId : `${productId}X${rate}`)

/** What an allocation tells beside its shelves: demands, measures, and the order's green boxes. */
export function letterLines(world: World, order: string, rows: SuggestedProduct[]): Partial<LockedAllocationReply> {
  const { productFacts } = world.use(LetterGoods)
  const { rules } = world.use(LetterStore)
  const products = world.warehouse.products.filter(({ id }) => productFacts.has(id))
  const limited = rules.has('capacity') ? ',-1,' : ',,'
  return {
    objLocation: rows.flatMap((row) => bySerialNumber(world, withDemands(world, row))),
    listProductBO: products.flatMap(({ id, packs }) => {
      // Facts hold for a base unit and are multiplied for packs: detergent of weight 3 in a pack
      // of 12 goes out as 36, under the product's id followed by `X12`. A single unit keeps the
      // plain id.
      const { weight, size, note = '' } = productFacts.get(id)!
      return packs.map(({ rate, lot }) => ({
        PRODUCTID: packId(id, rate),
        PRODUCTWEIGHT: weight * rate,
        PRODUCTSIZE: size * rate,
        LOTID: lot,
        CONTENTNOTIFYCATION: note,
      }))
    }),
    listInventoryStatus: [{ INVENTORYSTATUSID: 1, INVENTORYSTATUSNAME: 'Mới' }],
    listWHSPACKAGE: greenBoxes(world, order),
    isRequiredBarcode: rules.has('barcodes'),
    strblockoutpackage: JSON.stringify({ lststoreids: limited, listusers: ',-1,' }),
  }
}

/**
 * Returns a copy and leaves the given row as it was. The units get their ids from `packId`, as the
 * product list does, and the two have to agree for a unit's weight and size to be found.
 */
function withDemands(world: World, row: SuggestedProduct): SuggestedProduct {
  const facts = world.use(LetterGoods).productFacts.get(row.ProductID)
  const { rules } = world.use(LetterStore)
  // Both the product and the store's rule have to ask for batches. Otherwise the spread below adds
  // no batch fields at all.
  const hasBatches = facts?.hasBatches && rules.has('batches')
  return {
    ...row,
    isMustHave: facts?.isMustHave,
    isRequiredBarcode: facts?.needsBarcode && rules.has('barcodes'),
    ...(hasBatches && { isBatchManagement: true, isMultipleBatchNo: true, mfBatchNo: `NCC-${row.BatchNo}` }),
    listExchangeQuantityUnit: row.listExchangeQuantityUnit.map((unit) => ({
      ...unit,
      PRODUCTID: packId(unit.PRODUCTID, unit.EXCHANGEQUANTITY),
      BOXTYPE: facts?.isBoxed ? 1 : unit.BOXTYPE,
      LSTLOTID: unit.LOTID,
    })),
  }
}

/** A line for each device. Any other on the shelf will do as well. */
function bySerialNumber(world: World, row: SuggestedProduct): SuggestedProduct[] {
  const goods = world.use(LetterGoods)
  // Only phones have serial numbers here; other rows stay whole.
  if (row.ProductID !== goods.phone.id) return [row]
  const there = goods.imeisAt(row.LocationID)
  // A row for 2 phones on a shelf with 3 becomes two rows of quantity 1, each with its own number
  // and with all 3 in `LISTIMEI`. The amount is set to 1 in the units as well, so that they agree
  // with the row. A shelf without numbers gives no row.
  return there.slice(0, row.Quantity).map((IMEI) => ({
    ...row,
    IMEI,
    LISTIMEI: there.join(','),
    IsRequestImei: 1,
    Quantity: 1,
    ConvertQuantityUnit: { ...row.ConvertQuantityUnit, BasicQuantity: 1 },
    listExchangeQuantityUnit: row.listExchangeQuantityUnit.map((unit) => ({ ...unit, QUANTITY: 1 })),
  }))
}

function greenBoxes(world: World, order: string): LockedAllocationReply['listWHSPACKAGE'] {
  const { productFacts } = world.use(LetterGoods)
  const parcels = world.use(Packages).parcels.filter((parcel) => parcel.order === order && parcel.type === 1)
  // A box can hold several parcels, so its number is taken once and its parcels are gathered again
  // below.
  return [...new Set(parcels.map(({ number }) => number))].map((box) => {
    const inside = parcels.filter(({ number }) => number === box)
    // Multiplies by the measures of a base unit, so 16 bags of detergent weigh 16 × 3 = 48. A
    // product without facts adds 0.
    const total = (measure: 'weight' | 'size') =>
      sum(inside, ({ productId, quantity }) => quantity * (productFacts.get(productId)?.[measure] ?? 0))
    // A seal counts only if both order and box match, so one put on the same box for another order
    // doesn't close it here.
    const isSealed = world.use(LetterStore).seals.some((seal) => seal.order === order && seal.box === box)
    return {
      PACKAGENUMBER: box,
      TOTALWEIGHT: total('weight'),
      TOTALSIZE: total('size'),
      ISACTIVESEAL: Number(isSealed),
    }
  })
}
