/*
 * Answers the operations for picking supplier returns: search, areas, start, unlock, completion
 * and label. The handlers share Requests, which holds the returns and their picking requests, and
 * Locks, which holds who works in which area of an order. A client searches, reads the areas by
 * picking id and starts, which takes the locks; completion sets the status and gives them back.
 */
import type { Hono } from 'hono'
import { atTime, day } from '@/lib/dates'
import { escapeHtml } from '@/lib/text'
import type { ReturnOrderLine } from '@/module/whs/data/picking/operations/preparation'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { outputLocation } from '../common/sampleWarehouse'
import { operationsOf, pass } from '../operations'
import { areasOf } from '../picking/allocation'
import { upToDate } from '../picking/pickingRoutes'
import type { Paper } from '../printing/printing'
import { Locks } from '../voicePicking/Locks'
import { idsOf } from '../voicePicking/voiceRoutes'
import type { World } from '../World'
import { preparedLines } from './preparedLines'
import { Requests } from './Requests'

/** Orders that go back to their supplier, from the search to the label. */
export function returnRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const state = world.use(Requests)
  const locks = world.use(Locks)
  const ok = { IsError: false }

  answers('GetSOPicking', ({ strVoucherConcern, dteFromDate, dteToDate }) => {
    // The upper end is exclusive, at hour 24 of the last date, so an order created at 23:59 on
    // that day still counts.
    const isInRange = (date: Date) => date >= atTime(new Date(dteFromDate), 0) && date < atTime(new Date(dteToDate), 24)
    // An order code replaces the date range instead of narrowing it, so a return is found by its
    // code whatever its day.
    const rows = state.returns
      .filter(({ code, created }) => (strVoucherConcern ? code === strVoucherConcern : isInRange(created)))
      .flatMap(({ code, supplier, created, storeId, lines }) => {
        // A return may have no request yet. Its rows then show status 1, picking id 0 and no
        // picker.
        const request = state.ofOrder(code)
        return lines.map(({ requested }): ReturnOrderLine => ({
          VOUCHERCONCERN: code,
          INPUTTIME: day(created),
          CUSTOMERID: code.slice(-3),
          CUSTOMERNAME: supplier,
          STATUSID: request?.status ?? 1,
          PICKINGID: request?.id ?? 0,
          PICKUSER: request?.creator.UserName ?? null,
          FULLNAME: request?.creator.FullName ?? null,
          STORENAME: world.stores.get(storeId)!.name,
          QUANTITY: requested,
        }))
      })
    return { ...ok, t: JSON.stringify(rows) }
  })
  answers('GetPickingArea', ({ strPickingID }) => {
    const request = state.find(strPickingID)
    const { code, lines } = request
    // A colleague is always first at the devices of the second return.
    if (code === state.returns[1]!.code) locks.take(code, [state.returnAreas[1]!.id], world.users.get('1002')!)
    // Only TOTALSKU belongs to the area, by main group; the other two totals cover the whole
    // order. With three lines, one of them in this area and two not fully picked, the area shows
    // 1, 2 and 3.
    const Result = areasOf([request], world.warehouse).map((area) => ({
      ...locks.mark(code, area),
      TOTALSKU: lines.filter(({ product }) => product.subgroup.maingroup.id === area.LOCATIONID).length,
      TOTALPICKSKU: lines.filter(({ picked, requested }) => picked < requested).length,
      TOTALALLAREASKU: lines.length,
    }))
    return { ...ok, Result, intOutputLocationID: outputLocation }
  })
  answers('StartPickingByParentLocationIDs', ({ strPickingID, strUsername, listParentLocationID }) => {
    // Runs before the locks are taken, so if it throws, the areas stay as they were.
    upToDate(world, strUsername)
    const request = state.find(strPickingID)
    locks.take(request.code, idsOf(listParentLocationID), world.users.get(strUsername)!)
    return { ...ok, ...preparedLines(world, request, idsOf(listParentLocationID)) }
  })
  answers('UnlockLocationAndComplete', ({ strVoucherConcern, strUsername, listParentLocationID }) => {
    // Codes without a request here are declined before any lock is touched.
    if (!state.ofOrder(strVoucherConcern)) return pass
    locks.giveBack(strVoucherConcern, strUsername, idsOf(listParentLocationID))
    return ok
  })
  answers('CompletePickingByPickingID', ({ strPickingID, strUsername }) => {
    const request = state.find(strPickingID)
    // Status 1 means that nothing has been picked, so completion is refused before the status or
    // the locks change.
    if (request.status === 1) throw new Error('Yêu cầu chưa được lấy sản phẩm nào')
    request.status = 3
    locks.giveBack(request.code, strUsername)
    return ok
  })
  operationsOf<PickingProductFactory>(routes, 'record')('GetPrintDataSOCode', (label) => {
    const texts = [
      label.strSOCode,
      label.dateRequest,
      `${label.strUserName} - ${label.strFullname}`,
      label.strStoreName,
      label.strNCC,
    ]
    // Escaping keeps a name with `<` or `&` as text, and the charset lets Vietnamese letters show
    // when the paper is opened as a file.
    const Content = '<meta charset="utf-8">' + texts.map((text) => `<p>${escapeHtml(text)}</p>`).join('')
    return { ...ok, Result: JSON.stringify([{ Name: label.strSOCode, PaperSize: 'A5', Content } satisfies Paper]) }
  })
}
