import type { WorkMessageDetail } from '@/module/offlineapp/queue/queuedMessage'
import type { ProcessRow } from '@/module/whs/data/replenishment/records'
import { expiryDay } from '../common/expiryDay'
import { valuesOf, type Values } from '../common/ReceivedWork'
import type { World } from '../World'
import { Zones } from './Zones'

/** A row of a direct booking. */
export interface DirectRow extends ProcessRow {
  INPUTEDQUANTITY: number
  FROMPACKAGENUMBER?: string
  TOPACKAGENUMBER?: string
}

type Moved = Pick<DirectRow, 'PRODUCTID' | 'FROMLOCATIONID' | 'TOLOCATIONID' | 'EXPIREDDATE'>

/** The shelf holds none of the product any more. What the worker has in hand can still be put. */
export function clearShelf(world: World, symbol: string, productId: string): void {
  for (const stock of world.warehouse.stock)
    if (stock.location.symbol === symbol && stock.product.id === productId) stock.quantity = 0
  for (const process of world.use(Zones).processes) if (process.product.id === productId) process.isCleared = true
}

/** Books goods in hand whose shelf was cleared, and leaves that shelf at 0. False for any other move. */
export function putAfterClearing(world: World, row: Moved, quantity: number): boolean {
  const process = world
    .use(Zones)
    .processes.find(({ product, shelf }) => product.id === row.PRODUCTID.trim() && shelf.id === row.TOLOCATIONID)
  const delivery = world.warehouse.stock.find(
    ({ product, location, expires }) =>
      product === process?.product && location.id === row.FROMLOCATIONID && expires === expiryDay(row.EXPIREDDATE),
  )
  if (!process?.isCleared || process.confirmed !== undefined || !delivery) return false
  delivery.quantity += quantity
  move(world, row, quantity)
  return true
}

export function confirmProcess(world: World, id: unknown, quantity: number): void {
  const process = world.use(Zones).processes.find((one) => one.id === id)
  if (process) process.confirmed = quantity
}

export function keepFeedback(world: World, { I_CATEGORYID, I_CONTENT }: Values): void {
  const content = String(I_CONTENT)
  if (content.startsWith('(Châm hàng)')) world.use(Zones).feedback.push({ category: Number(I_CATEGORYID), content })
}

export function bookPut(world: World, rows: DirectRow[], total: number, feedback: WorkMessageDetail[]): void {
  for (const row of rows) {
    const quantity = rows.length > 1 ? row.INPUTEDQUANTITY : total
    checkPallet(world, row.FROMLOCATIONID, row.FROMPACKAGENUMBER)
    if (!putAfterClearing(world, row, quantity)) move(world, row, quantity)
  }
  for (const row of rows) confirmProcess(world, row.REQUESTSTOCKPROCESSID, total)
  for (const { PARAM } of feedback) keepFeedback(world, valuesOf(PARAM))
}

/** A shelf without a pallet gets the one that the rest lies on. */
export function bookReturn(world: World, rows: DirectRow[]): void {
  const { pallets } = world.use(Zones)
  for (const row of rows) {
    checkPallet(world, row.FROMLOCATIONID, row.FROMPACKAGENUMBER)
    if (!pallets.has(row.TOLOCATIONID)) pallets.set(row.TOLOCATIONID, pallets.get(row.FROMLOCATIONID)!)
    checkPallet(world, row.TOLOCATIONID, row.TOPACKAGENUMBER)
    move(world, row, row.QUANTITY)
  }
}

/** The phone reads no code at a shelf that has no letter. */
function checkPallet(world: World, locationId: number, code: string | undefined): void {
  const { pallets } = world.use(Zones)
  if (code && code !== pallets.get(locationId)) throw new Error(`Pallet ${code} không nằm trên kệ này`)
}

function move({ warehouse }: World, row: Moved, quantity: number): void {
  const [from, to, expires] = [row.FROMLOCATIONID, row.TOLOCATIONID, expiryDay(row.EXPIREDDATE)]
  warehouse.move({ product: row.PRODUCTID.trim(), quantity, from, to, expires })
}
