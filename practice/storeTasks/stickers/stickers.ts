/*
 * Answers the app's requests for sticker jobs and sticker warranties, and builds the guide that
 * shows their effects. The routes and the guide both get StickerWork from the world: the routes
 * change its jobs, stock and orders, and the guide lists the jobs and orders. A job moves from the
 * waiting list to a user's list when its takenBy is set. A warranty order is checked against
 * freshly built rows before it lowers the stock.
 */
import type { Hono } from 'hono'
import type { PhoneStickerService as Service } from '@/module/phonesticker/shared/PhoneStickerService'
import type { Guide } from '../../guide/Guide'
import type { PracticeArea } from '../../PracticeArea'
import type { World } from '../../World'
import { shop, storeManager } from '../shared/managers'
import { failOnce, openAs, operationsAt, shopMenu } from '../shared/storeTask'
import { customer, sales, stickerNames, StickerWork } from './StickerWork'

/**
 * Used for the menu entry, the guide's title and the step that tells the reader what to open, so
 * the three texts agree.
 */
const title = 'Dán màn hình'

export const stickers: PracticeArea = {
  routes: stickerRoutes,
  erpMenu: shopMenu(221, title, 'phonesticker'),
  guides: (world) => [guide(world)],
}

function stickerRoutes(routes: Hono, world: World): void {
  const work = world.use(StickerWork)
  const answers = operationsAt(routes, world, '/ERP/Wendo.asmx')
  // An empty user selects the jobs nobody has taken, and an undefined one matches none.
  // TOTALRECORD is the count before paging, so a caller must slice afterwards: with 10 to a page,
  // page 2 of the manager's 12 jobs holds 2 rows that still say 12.
  const jobsOf = (store: string, user?: string) =>
    work.jobs
      .filter(({ takenBy }) => Number(store) === shop && takenBy === user)
      .map(({ row }, _, all) => ({ ...row, TOTALRECORD: all.length }))

  answers<Service['SearchSOInputIMEI']>('LoadSOInputIMEI', 'text', ({ intStoreID }) => jobsOf(intStoreID, ''))
  answers<Service['SearchSOInputIMEIByUserName']>(
    'LoadSOInputIMEIByUserName',
    'text',
    ({ intStoreID, strUserName, intRecNum, intPageNum }) =>
      jobsOf(intStoreID, strUserName).slice((intPageNum - 1) * intRecNum, intPageNum * intRecNum),
  )
  // Order, input id and order type must all match to find the job. A refusal goes back as a
  // message for the user, a success as the word 'succeed'.
  answers<Service['UpdateReceiveInfo']>('UpdateConfirmReceivedInfo', 'record', (receipt) => {
    const job = work.jobs.find(
      ({ row }) =>
        row.SALEORDERID === receipt.strSaleOrderID &&
        row.INPUTIMEIID === receipt.intInputIMEIID &&
        row.SALEORDERTYPEID === receipt.intSaleOrderTypeID,
    )
    // A blank user name has to be refused, because storing it would leave the job looking untaken.
    if (!job || !receipt.strUserName) return 'Không tìm thấy đơn hàng.'
    // Also refuses a second claim by the same user, so a job's holder never changes here once set.
    if (job.takenBy) return `Nhân viên ${job.takenBy} đã nhận dán máy này.`
    job.takenBy = receipt.strUserName
    return 'succeed'
  })
  // The customer's phone number matches every sale, giving 7 rows: 1, 3, 1 and 2 for the four
  // sales. The phone's IMEI alone gives 4 rows from its two sales.
  answers<Service['getStickerWarrantyByIMEIPhone']>(
    'GetStickerWarrantyByIMEIPhone',
    'text',
    ({ strIMEI, strCustomerPhone }) =>
      sales
        .filter(({ imei }) => imei === strIMEI || strCustomerPhone === customer.CUSTOMERPHONE)
        .flatMap((sale) => work.warrantyRows(sale)),
  )
  answers<Service['createOrder']>('CreateStickerWarrantyOrderNew', 'record', (order) => {
    const { strOldSaleOrderID: oldOrder, strIMEI: imei, strProductID: product, strUserName: user = '' } = order
    // Rebuilds the rows instead of relying on values sent by the app, so expiry and stock are
    // current. The product is part of the match because one order and IMEI have several rows.
    const row = sales
      .flatMap((sale) => work.warrantyRows(sale))
      .find((row) => row.SALEORDERID === oldOrder && row.IMEI === imei && row.PRODUCTID === product)
    // When no row matches, its customer is undefined and differs from the id sent, so this one
    // test also covers an unknown order, device or product.
    if (row?.CUSTOMERID !== order.intCustomerID || row.ISEXPIRY) return 'Miếng dán không được bảo hành.'
    // Also stops the row of a sale without replacements, whose stock is 0.
    if (row.INSTOCKQUANTITY === 0) return 'Sản phẩm đã hết tồn kho.'
    // The check above keeps this from going below zero. A first order for DEO takes it from 12 to
    // 11.
    work.stock[product] = row.INSTOCKQUANTITY - 1
    work.orders.push({ oldOrder, imei, product, user })
    return 'succeed'
  })
}

function guide(world: World): Guide {
  // These are the arrays the routes change, so a guide built after a request shows its result.
  const { jobs, orders } = world.use(StickerWork)
  // One entry for each device, not each sale: the Set removes repeated IMEIs, and the notes of the
  // phone's KINH and CAM stickers are joined by a semicolon.
  const imeis = [...new Set(sales.map(({ imei }) => imei))].map((code) => ({
    code,
    note: sales
      .filter(({ imei }) => imei === code)
      .map(({ sticker, note }) => `${stickerNames[sticker]}: ${note}`)
      .join('; '),
  }))
  return {
    id: 'phonesticker',
    family: 'Siêu thị',
    title,
    steps: [
      openAs(storeManager, 'Chọn siêu thị') + ` Gõ \`${shop}\` và chọn siêu thị hiện ra.`,
      `Mở "${title}" trong cùng menu, nhấn "Nhận dán" ở một máy rồi "Đồng ý". "Xem thêm" ở cuối trang tải tiếp các máy bạn đã dán.`,
      `Nhấn "BẢO HÀNH MIẾNG DÁN". Tìm một IMEI bên dưới, hoặc chọn "Số điện thoại" và tìm \`${customer.CUSTOMERPHONE}\`.`,
      'Chọn miếng dán còn tồn, nhấn "TẠO ĐƠN HÀNG" rồi "Đồng ý".',
    ],
    codes: [{ title: 'IMEI đã dán', codes: imeis }],
    tables: [
      {
        title: 'Đơn bảo hành',
        columns: ['Đơn cũ', 'IMEI', 'Miếng dán mới', 'Nhân viên'],
        rows: orders.map(({ oldOrder, imei, product, user }) => [oldOrder, imei, stickerNames[product]!, user]),
      },
      {
        title: 'Máy cần dán',
        columns: ['Đơn hàng', 'Miếng dán', 'Người nhận'],
        rows: jobs.map(({ row, takenBy }) => [row.SALEORDERID, row.PRODUCTNAME, takenBy || 'Chờ dán']),
      },
    ],
    switches: [
      failOnce(world, 'Lần tải danh sách đã dán tới bị lỗi', 'LoadSOInputIMEIByUserName'),
      failOnce(world, 'Lần tạo đơn bảo hành tới bị lỗi', 'CreateStickerWarrantyOrderNew'),
    ],
  }
}
