/*
 * Answers the requests for dividing fresh goods, and supplies their menu entry and guide. A
 * scanned code fetches the lines that are still open, a confirmed line is posted with its real
 * quantity, and a third operation lists what one user has divided. Routes and guide work on the
 * same FreshDivisions state: an accepted line goes into received and so drops out of the next
 * fetch.
 */
import { serverPaths } from '../deployment/settings'
import type { Guide } from '../guide/Guide'
import { webService } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import { FreshDivisions, type FreshLine } from './FreshDivisions'

const service = serverPaths.warehouse + '/WHSService.asmx/'

/** Fresh goods that are divided by QR code. */
export const freshDivision: PracticeArea = {
  routes(routes, world) {
    const fresh = world.use(FreshDivisions)
    // The asked id is the line's code with its first "+" turned into "-", followed by the store:
    // 262301+1 in store 501 is asked for as 262301-1-501. An unknown id gives an empty Result, not
    // an error. Received lines are recognised by object identity, so received has to hold the very
    // objects of fresh.lines.
    webService<{ strProductDivisionId: string }>(routes, service + 'GetProductDivision', 'text', (asked) => ({
      IsError: false,
      Result: fresh.lines
        .filter(({ code }) => `${code.replace('+', '-')}-${world.warehouse.storeId}` === asked.strProductDivisionId)
        .filter((line) => !fresh.received.some((one) => one.line === line))
        .map(asSent),
    }))
    webService<{ PRODUCTDEVISIONDETAILID: number; REALDIVQUANTITY: number; username: string }>(
      routes,
      service + 'ProductdivisionDetailUpdate',
      'text',
      ({ PRODUCTDEVISIONDETAILID, REALDIVQUANTITY, username }) => {
        const line = fresh.lines.find((one) => one.productdevisiondetailid === PRODUCTDEVISIONDETAILID)
        // Written as a negated range so that an undefined or NaN quantity, which fails both
        // comparisons, is refused too. For a line of 10, both 0 and 10 are accepted and 11 is not.
        // A refusal leaves received untouched.
        if (!line || !(REALDIVQUANTITY >= 0 && REALDIVQUANTITY <= line.quantity))
          return { IsError: true, Message: 'Dòng chia hàng không hợp lệ' }
        fresh.received.push({ line, realquantity: REALDIVQUANTITY, user: username, time: Date.now() })
        return { IsError: false }
      },
    )
    webService<{ username: string }>(routes, service + 'ProductDivisionLastByUser', 'text', ({ username }) => ({
      IsError: false,
      Result: fresh.divided
        .filter(({ user }) => user === username)
        .map(({ line, realquantity }) => ({ ...asSent(line), realquantity })),
    }))
  },
  warehouseMenu: [
    {
      MenuID: 233,
      MenuName: 'Chia hàng tươi',
      URL: 'divideproductfresh',
      IsOffline: true,
      CSSClass: 'icon-division',
      Color: '#6a4c93',
    },
  ],
  guides: (world) => [guide(world.use(FreshDivisions))],
}

/**
 * Limits what is sent to these four fields; code, shop and unit stay behind.
 */
function asSent({ productdevisiondetailid, productname, orderno, quantity }: FreshLine) {
  return { productdevisiondetailid, productname, orderno, quantity }
}

function guide({ lines, received }: FreshDivisions): Guide {
  // Lines of several orders can share a code; the map keeps one entry per code, so the guide
  // offers each code once.
  const products = new Map(lines.map(({ code, productname }) => [code, productname]))
  return {
    id: 'divideproductfresh',
    family: 'Chia hàng',
    title: 'Chia hàng tươi',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, rồi mở "Chia hàng tươi".',
      'Quét mã `262301+1`, bằng máy quét hoặc bằng nút "QUÉT MÃ QR".',
      'Với mỗi đơn hàng: chỉnh số lượng bằng hai nút giảm, tăng rồi nhấn "Xác nhận".',
      'Quét mã cần có mạng. Sau đó mất mạng vẫn chia được: các dòng nằm trên máy, và tự gửi khi có mạng lại.',
      '"Lịch sử" cho thấy các dòng máy chủ đã nhận; chúng cũng có trong "Báo cáo đèn".',
    ],
    codes: [{ title: 'Mã chia hàng', codes: [...products].map(([code, note]) => ({ code, note })) }],
    tables: [
      {
        title: 'Số lượng đã chia',
        columns: ['Sản phẩm', 'Đơn hàng', 'Cần chia', 'Đã nhận'],
        rows: lines.map((line) => [
          line.productname,
          line.orderno,
          `${line.quantity} ${line.unit}`,
          received.filter((one) => one.line === line).map(({ realquantity, user }) => `${realquantity} (${user})`),
        ]),
      },
    ],
  }
}
