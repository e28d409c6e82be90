/*
 * Renders the state of the practice world as one HTML page at /practice, and takes three form
 * posts from that page. Each post changes the shared world and answers with a 303 redirect to the
 * page, so the browser fetches the new state with a GET and a reload doesn't repeat the change.
 * The page keeps nothing between requests: each GET reads the world again.
 */
import type { Hono } from 'hono'
import { html } from 'hono/html'
import type { Fault } from './ReceivedWork'
import type { World } from './World'

/**
 * The keys serve as the button values in the form and as the check on what comes back; the texts
 * appear on the buttons and in the list of waiting faults. The Record type makes the compiler
 * demand a text as soon as Fault gets another member.
 */
const faults: Record<Fault, string> = {
  refuse: 'Từ chối',
  loseRequest: 'Không nhận được',
  loseAnswer: 'Mất phản hồi',
  slow: 'Xử lý chậm',
}

/** What the practice warehouse holds, owes and has sent off, and what the phones have told it, with buttons for what shall go wrong next. */
export function stockPage(routes: Hono, world: World): void {
  // Strings put into an html template are escaped, while nested html results are inserted as
  // markup. That is why each table row is itself an html template, and why the lists can be passed
  // as plain arrays without joining them.
  routes.get('/practice', (c) => {
    // Read inside the handler and not once at registration, so a collection that is replaced on
    // the world still shows up on the next GET.
    const { warehouse, received, orders, vouchers, printers, stores } = world
    // An order's storeId must be a key of stores and a product needs at least one pack, since the
    // first pack's name is printed as the unit. Messages come newest last in the array and are
    // shown in reverse. toReversed and toSorted return copies, so drawing the page never reorders
    // the world's own arrays. Stock rows with a quantity of 0 are left out.
    return c.html(
      html`<!doctype html>
        <html lang="vi">
          <meta charset="utf-8" />
          <meta name="viewport" content="width=device-width" />
          <title>Máy chủ thực hành</title>
          <style>
            body {
              max-width: 900px;
              margin: auto;
              padding: 16px;
              font:
                16px/1.4 system-ui,
                sans-serif;
            }
            table {
              width: 100%;
              border-collapse: collapse;
            }
            th,
            td {
              padding: 6px 8px;
              border-bottom: 1px solid #ccc;
              text-align: left;
              vertical-align: top;
            }
            button {
              min-height: 44px;
              padding: 0 16px;
              font: inherit;
            }
            h3 {
              margin-bottom: 0;
            }
            .refused {
              color: #c62828;
            }
          </style>
          <h1>Máy chủ thực hành</h1>
          <form method="post" action="/practice/faults">
            <p>
              Lần đồng bộ kế tiếp:
              ${Object.entries(faults).map(([fault, text]) => html`<button name="fault" value="${fault}">${text}</button> `)}
            </p>
            <p>Đang chờ: ${received.faults.map((fault) => faults[fault]).join(', ') || 'không có'}</p>
          </form>
          <form method="post" action="/practice/version">
            <p>Phiên bản dữ liệu: ${world.dataVersion} <button>Tạo phiên bản mới</button></p>
          </form>
          <form method="post" action="/practice/behind">
            <p>
              Máy chủ ${received.isBehind ? 'chỉ nhận, chưa thực hiện' : 'thực hiện ngay'} (đang chờ:
              ${received.waiting.length})
              <button>${received.isBehind ? 'Thực hiện ngay' : 'Chỉ nhận'}</button>
            </p>
          </form>
          <h2>Lệnh chia</h2>
          ${orders.map(
            ({ code, storeId, lines }) =>
              html` <h3>${code}</h3>
                <p>${storeId} - ${stores.get(storeId)!.name}</p>
                <table>
                  <tr>
                    <th>Sản phẩm</th>
                    <th>Cần lấy</th>
                    <th>Đã lấy</th>
                    <th>Đã xuất</th>
                  </tr>
                  ${lines.map(
                    ({ product, requested, picked, output }) =>
                      html` <tr>
                        <td>${product.id} ${product.name}</td>
                        <td>${requested} ${product.packs[0]!.name}</td>
                        <td>${picked}</td>
                        <td>${output}</td>
                      </tr>`,
                  )}
                </table>`,
          )}
          <h2>Phiếu xuất: ${vouchers.length}</h2>
          ${vouchers.map(({ code, place }) => html`<p>${code}, ${place}</p>`)}
          ${printers.printed.map((file) => html`<p>Đã in vào ${file}</p>`)}
          <h2>Đã nhận: ${received.messages.length}</h2>
          <table>
            <tr>
              <th>Nghiệp vụ</th>
              <th>Nhân viên</th>
              <th>Thủ tục</th>
              <th>Kết quả</th>
            </tr>
            ${received.messages.toReversed().map(
              ({ message: { messagePush, messagePushDetails }, refusal }) =>
                html` <tr class="${refusal ? 'refused' : ''}">
                  <td>${messagePush.ACTION}</td>
                  <td>${messagePush.CREATEBY}</td>
                  <td>
                    ${messagePushDetails.map(({ STORENAME, ACTION }) => html`<div title="${ACTION}">${STORENAME}</div>`)}
                  </td>
                  <td>${refusal ?? 'Đã ghi'}</td>
                </tr>`,
            )}
          </table>
          <h2>Tồn kho</h2>
          <table>
            <tr>
              <th>Vị trí</th>
              <th>Sản phẩm</th>
              <th>Số lượng</th>
              <th>Hạn sử dụng</th>
            </tr>
            ${warehouse.stock
              .filter(({ quantity }) => quantity > 0)
              .toSorted((one, other) => one.location.symbol.localeCompare(other.location.symbol))
              .map(
                ({ location, product, quantity, expires }) =>
                  html` <tr>
                    <td>${location.symbol}</td>
                    <td>${product.id} ${product.name}</td>
                    <td>${quantity} ${product.packs[0]!.name}</td>
                    <td>${expires}</td>
                  </tr>`,
              )}
          </table>
        </html>`,
    )
  })

  // Faults queue up in the order of the presses, duplicates included: "slow", "slow", "refuse"
  // leaves three entries.
  routes.post('/practice/faults', async (c) => {
    const { fault } = await c.req.parseBody<{ fault: Fault }>()
    // The type given to parseBody isn't checked at run time. A missing field is looked up as the
    // key "undefined", which isn't in faults, so nothing is queued and the page simply reloads.
    if (fault in faults) world.received.faults.push(fault)
    return c.redirect('/practice', 303)
  })

  routes.post('/practice/behind', (c) => {
    // Flips the mode instead of setting it, so the form needs no field, and posting twice ends
    // where it began.
    world.received.isBehind = !world.received.isBehind
    // Runs only when the server leaves the receive-only mode, and after the flip, so catchUp
    // already sees isBehind as false.
    if (!world.received.isBehind) world.received.catchUp(world)
    return c.redirect('/practice', 303)
  })

  routes.post('/practice/version', (c) => {
    world.renewData()
    return c.redirect('/practice', 303)
  })
}
