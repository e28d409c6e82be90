/*
 * Answers the direct questions of the picking screens by joining the world's state with the
 * calculations in `allocation` and `output`. The app's messages may still wait to be executed when
 * it asks, so shelves and new vouchers are refused until the user's messages are done; the screens
 * can count the waiting ones and have them caught up. The answers that the app parses itself carry
 * their lists as JSON text.
 */
import type { Hono } from 'hono'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find, type Order } from '../common/orders'
import { outputLocation } from '../common/sampleWarehouse'
import { logistics, operationsOf } from '../operations'
import { Printers } from '../printing/printing'
import type { World } from '../World'
import { allocate, areasOf } from './allocation'
import { createVoucher, Output, outputLines, papersOf } from './output'

/** What the picking screens ask of the server at once: orders, shelves, vouchers and how far it is with their messages. */
export function pickingRoutes(routes: Hono, world: World): void {
  const { received } = world
  const answers = operationsOf<PickingProductFactory>(routes)

  answers('GetCountSyncMessageNonExecByUser', ({ strUsername }) => ({
    IsError: false,
    Result: received.waitingOf(strUsername).length,
  }))
  // Executes just this user's waiting messages, after which `upToDate` can let the user's next
  // questions through.
  answers('SyncMessageNonExecByUser', ({ strUsername }) => {
    received.catchUp(received.waitingOf(strUsername))
    return { IsError: false }
  })
  answers('CheckNonExecByUsername', ({ strUsername }) => {
    upToDate(world, strUsername)
    return { IsError: false }
  })

  answers('GetAllocatedProductGroupByParentLocation', ({ strVoucherConcern }) => orderAreas(world, strVoucherConcern))
  answers('GetAllocatedProductByParentLocationID', ({ strVoucherConcern, strUsername, listParentLocationID }) => {
    // Has to come before `allocate`: picks that still wait would be missing from the picked
    // quantities, and their goods would be suggested again.
    upToDate(world, strUsername)
    // The area ids arrive as one text, so '241,242' becomes [241, 242]. The spread puts the
    // suggestions and the shortages next to IsError.
    return {
      IsError: false,
      ...allocate(find(world.orders, strVoucherConcern), listParentLocationID.split(',').map(Number), world.warehouse),
    }
  })

  answers('GetAllocatedProductBySO', ({ strVoucherConcern, strUsername }) => {
    // Here waiting messages are told by a flag in a normal answer, not by the error that
    // `upToDate` throws.
    if (received.waitingOf(strUsername).length > 0) return { IsError: false, NONEXEC: true }
    const wanted = find(world.orders, strVoucherConcern)
    // The store is that of the first order found, while the output lines and warnings cover all
    // the wanted orders.
    return {
      IsError: false,
      objStoreCageBO: records(world, wanted)[0],
      intOutputLocationID: outputLocation,
      MessageWarnning: '',
      VoucherConcern: strVoucherConcern,
      ...outputLines(wanted),
    }
  })
  answers('CreateOutputVoucher', ({ strUsername, strLocationSymbol, listOutputProduct }) => {
    // `createVoucher` compares with the picked quantities, which lag behind while messages wait;
    // without this check it could refuse goods that the user did pick.
    upToDate(world, strUsername)
    return {
      IsError: false,
      DevisionCode: createVoucher(world, strUsername, strLocationSymbol, listOutputProduct).code,
    }
  })
  answers('GetStorePrinter', () => ({
    IsError: false,
    lstPrint: JSON.stringify(world.use(Printers).names.map((PRINTERNAME) => ({ PRINTERNAME }))),
  }))
  answers('GetInfoPrinter', ({ strDevisionCode }) => {
    // Finds only vouchers that `createVoucher` has recorded; an unknown code throws, so no empty
    // paper is printed.
    const voucher = world.use(Output).vouchers.find(({ code }) => code === strDevisionCode)
    if (!voucher) throw new Error(`Không tìm thấy phiếu xuất ${strDevisionCode}`)
    return { IsError: false, listObj: JSON.stringify(papersOf(voucher)) }
  })

  logistics<{ strKeyword: string }>(routes, 'SearchUser', 'text', ({ strKeyword }) => {
    return {
      IsError: false,
      lstUser: JSON.stringify(
        world
          .findPeople(strKeyword)
          .map(({ UserName, FullName }) => ({ username: UserName, fullname: FullName, positionid: 1 })),
      ),
    }
  })
}

/** The server can't say what lies where while it still has work of the user to execute. */
export function upToDate({ received }: World, userName: string): void {
  // Looks at this user's messages alone; those of somebody else don't hold up the answer.
  if (received.waitingOf(userName).length > 0) throw new Error('NONEXEC')
}

/** The answer to a scan of orders. */
export function orderAreas(world: World, codes: string) {
  // Makes no check for waiting messages, so the counts of open lines are those of the messages
  // executed so far.
  const wanted = find(world.orders, codes)
  return {
    IsError: false,
    Result: areasOf(wanted, world.warehouse),
    objStoreCageBO: records(world, wanted),
    intOutputLocationID: outputLocation,
    OrderTypeID: 1,
  }
}

function records({ stores }: World, orders: Order[]) {
  // Every order's store must be in `stores`, or reading its name throws. The store is given both
  // as the order's own and as the destination.
  return orders.map(({ code, storeId }) => {
    const StoreName = stores.get(storeId)!.name
    return {
      VoucherConcern: code,
      Description: `${storeId} - ${StoreName}`,
      StoreID: storeId,
      StoreName,
      toStoreID: storeId,
      requestpickuptype: 0,
    }
  })
}
