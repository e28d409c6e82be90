/*
 * Follows a pallet from its code to its line. A pallet is made with a new code or by using a fixed
 * one, gets a label, is checked on the online page and is then placed on a line or in packing. The
 * routes act at once, while the bookings at the end act when a queued message arrives; both change
 * the same pallets in Dispatch, and the check depends on the booking having come first.
 */
import type { Hono } from 'hono'
import { html } from 'hono/html'
import type { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { find } from '../common/orders'
import type { Bookings } from '../common/ReceivedWork'
import { outputLocation } from '../common/sampleWarehouse'
import { logistics, operationsOf, pass } from '../operations'
import type { Paper } from '../printing/printing'
import type { World } from '../World'
import { Dispatch } from './Dispatch'

/** Pallets that carry their code for good. The last one serves an order of another day. */
export const fixedPallets = ['PLCD0001', 'PLCD/02?#', 'PLCD0009']

/** Print data of one sheet with a heading and some lines. */
export function sheet(name: string, title: string, lines: string[]): string {
  // The html helper escapes the title and the lines and joins the nested paragraphs, so `A & B` in
  // a store name stays text.
  const content = html`<!doctype html><meta charset="utf-8" />
    <h1>${title}</h1>
    ${lines.map((line) => html`<p>${line}</p>`)}`
  return JSON.stringify([{ Name: name, PaperSize: 'A5', Content: String(content) } satisfies Paper])
}

/** Pallet codes, their labels, their check and their line. */
export function palletRoutes(routes: Hono, world: World): void {
  const answers = operationsOf<PickingProductFactory>(routes)
  const dispatch = world.use(Dispatch)
  const inRecord = (name: string, answer: (fields: Record<string, string>) => unknown) =>
    logistics(routes, name, 'record', answer)

  // The setting travels as the text `true` or `false` in Message.
  inRecord('CheckRunFunctionByConfig', ({ strFunction }) =>
    strFunction === 'PICKUPMANAGEMENTPALLETCONFIG'
      ? { IsError: false, Message: String(dispatch.rules.has('fixedPallets')) }
      : pass,
  )
  inRecord('CreatePalletCode', ({ strVoucherConcern, strUserName }) => {
    // The number grows with the count of pallets, fixed ones included: the first is PL17000001,
    // and after two pallets comes PL17000003. This relies on pallets never being removed, or a
    // code would come twice.
    const code = `PL${17_000_001 + dispatch.pallets.length}`
    dispatch.pallets.push({ code, order: strVoucherConcern!, user: strUserName! })
    return { Success: true, Result: code }
  })
  answers('GetVoucherConcernPalletCode', ({ strVoucherConcern }) => {
    // LINEID 0 tells that the pallet has not been placed yet.
    const rows = dispatch.pallets
      .filter(({ order }) => order === strVoucherConcern)
      .map(({ code, place, user }) => ({ PACKAGENUMBER: code, LINEID: place?.id ?? 0, CREATEDUSER: user }))
    return { IsError: false, Data: JSON.stringify(rows) }
  })
  answers('CheckPackageStatusNew', ({ strPackageNumber }) => {
    if (!fixedPallets.includes(strPackageNumber)) return pass
    // The last fixed pallet reports a foreign order, so that a refusal can be practised. For the
    // others the latest use counts, and once that has a place the result is empty and the pallet
    // is free again.
    const use =
      strPackageNumber === fixedPallets.at(-1)
        ? { order: 'SC2617999999', place: undefined }
        : dispatch.pallet(strPackageNumber)
    return {
      IsError: false,
      Result: use && !use.place ? [{ PACKAGENUMBER: strPackageNumber, VOUCHERCONCERN: use.order }] : [],
    }
  })
  answers(
    'WHSPakagePrintedInsert',
    ({ strPackageNumber: code, strVoucherConcern: order, strUsername: user, intPackageType }) => {
      if (intPackageType !== 3) return pass
      if (!fixedPallets.includes(code)) throw new Error(`${code} không phải pallet cố định`)
      // Each use of a fixed pallet adds an entry. Lookups take the last match, so older uses stay
      // in the list without getting in the way.
      dispatch.pallets.push({ code, order, user })
      return { IsError: false }
    },
  )
  inRecord('GetPrintDataPalletCode', (label) => ({
    Success: true,
    Result: sheet(label.strPalletNumber!, `Pallet ${label.strPalletNumber}`, [
      `Lệnh chia ${label.strVoucherconcern} của ${label.strStoreName}`,
      `Khu ${label.lstPickingLocationSymbol}, line ${label.strLineSymbol}`,
      `${label.strUserName} - ${label.strFullName}`,
    ]),
  }))
  inRecord('AddExistsPalletCode', ({ strPalletCode, strVoucherConcern, intLineID }) => {
    const pallet = dispatch.pallet(strPalletCode!, strVoucherConcern)
    // An id that matches no location clears the place, and the result is then 0, as for an unknown
    // pallet.
    if (pallet) pallet.place = world.warehouse.locations.find(({ id }) => id === Number(intLineID))
    return { Success: true, Result: pallet?.place ? 1 : 0 }
  })

  inRecord('GetDataPackageQC', ({ PackageNumber, Voucherconcern }) => ({
    IsError: false,
    Result: Boolean(dispatch.pallet(PackageNumber!, Voucherconcern)?.hasPassed),
  }))
  routes.post('/online/qc', async (c) => {
    // The body is the bare pallet code without an order, so the latest use of a fixed pallet is
    // the one checked.
    const pallet = dispatch.pallet(await c.req.text())
    // isRecorded is set only by the booking of InsertPalletCode, so a pallet whose message is
    // still queued on the phone cannot pass.
    if (!pallet?.isRecorded) return c.text('Máy chủ chưa nhận được pallet này.')
    pallet.hasPassed = true
    return c.text(`Pallet đã đạt QC. Vào ứng dụng và scan lại lệnh chia ${pallet.order}.`)
  })
}

/** The two functions that a hand-off queues. */
export function palletBookings(world: World): Bookings {
  const dispatch = world.use(Dispatch)
  function InsertPalletCode({
    strPalletNumber: code,
    strVoucherConcern: order,
    strUserName: user,
  }: Record<string, string>) {
    if (!code) throw new Error('Thiếu pallet code')
    // A pallet created through the routes is already listed; one known only from its message is
    // added here. A repeated message therefore adds no second entry.
    if (!dispatch.pallet(code, order)) dispatch.pallets.push({ code, order: order!, user: user! })
    dispatch.pallet(code, order)!.isRecorded = true
  }
  // The parameter is text such as `PL17000001,SC2617000109`, split at the comma by the caller.
  function toPacking([code, order]: string[]) {
    // Here the server compares codes to the letter.
    if (order !== order!.trim()) throw new Error(`Không tìm thấy lệnh chia ${order}`)
    for (const line of find(world.orders, order)[0]!.lines) {
      // Only what has not left yet is moved: 5 picked with 2 already out moves 3. Setting output
      // to picked afterwards makes a second run move nothing.
      const quantity = line.picked - line.output
      if (quantity > 0)
        world.warehouse.move({ product: line.product.id, quantity, from: outputLocation, to: dispatch.packing.id })
      line.output = line.picked
    }
    dispatch.pallet(code!, order)!.place = dispatch.packing
  }
  // I_PARAM is JSON for the first function and comma-separated text for the second. Other function
  // names change nothing.
  return {
    'WHS.LOGISTIC_QUEUEDETAIL_INSERT': ({ I_FUNCTIONNAME, I_PARAM }) => {
      if (I_FUNCTIONNAME === 'InsertPalletCode') InsertPalletCode(JSON.parse(String(I_PARAM)))
      if (I_FUNCTIONNAME === 'ChangeLocationFromO1AndUpdateLocationForWHSPackage') toPacking(String(I_PARAM).split(','))
    },
  }
}
