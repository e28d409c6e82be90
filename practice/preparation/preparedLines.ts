/*
 * Turns one request and the chosen areas into the two lists of a picking answer: the shelves to
 * pick from and the products that are short, by running the shared allocation and adding fields to
 * its rows.
 */
import { picturesPath } from '../deployment/pictures'
import { allocate } from '../picking/allocation'
import type { World } from '../World'
import { Requests, type Request } from './Requests'

export const pictureOf = (productId: string) => `${picturesPath}/${productId}.jpg`

/** From which shelves of these areas a request is picked, and what is short there. */
export function preparedLines(world: World, request: Request, areaIds: number[]) {
  const { objLocation, lstNotEnough } = allocate([request], areaIds, world.warehouse)
  // LotID comes from the first exchange quantity in the allocation's order, so each row needs at
  // least one; toReversed copies the list and leaves that order untouched.
  return {
    objLocation: objLocation.map((row) => ({
      ...row,
      MainProductID: '',
      ImageUrl: pictureOf(row.ProductID),
      ExchangedQuantity: row.Quantity,
      IMEI: world.use(Requests).imeis.get(row.ProductID),
      LotID: row.listExchangeQuantityUnit[0]!.LOTID,
      listExchangeQuantityUnit: row.listExchangeQuantityUnit.toReversed(),
    })),
    lstNotEnough: lstNotEnough.map((row) => ({
      ...row,
      MainProductID: row.ProductID,
      ExchangeProductID: row.ProductID,
    })),
  }
}
