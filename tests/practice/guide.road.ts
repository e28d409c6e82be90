/*
 * Follows the practice guide to the letter: one phone shows the guide, the other types the codes
 * read from it. Any code that is missing, stale or out of order stops the walk from order to
 * voucher.
 */
import { test } from '@tests/support/browser'
import { Picker } from '@tests/whs/picking/Picker'

test('the codes of the guide, in its order, lead from an order to its voucher', async ({
  phone,
  secondPhone,
  expect,
}) => {
  const guide = secondPhone.page
  await guide.goto(phone.address + '/practice')
  await guide.getByRole('link', { name: 'Lấy hàng theo lệnh chia', exact: true }).click()
  const codesOf = (group: number) => guide.locator('.codes').nth(group).getByRole('button').allTextContents()
  await guide.waitForURL('**/practice/pickingproduct')
  // The first group holds the order's code, then shelf and product in turn. They are read only
  // after the address has changed, since allTextContents() doesn't wait for buttons to appear.
  const [order, ...stops] = await codesOf(0)
  const [waitingPlace] = await codesOf(1)

  await phone.startTool('Lấy hàng theo lệnh chia')
  await phone.scan(order!, 'Scan mã lệnh chia')
  await new Picker(phone).goPicking()
  while (stops.length > 0) {
    const [shelf, product] = stops.splice(0, 2)
    await phone.see(`Đến vị trí: ${shelf}`)
    await phone.scan(shelf!)
    await phone.scan(product!, 'Scan mã sản phẩm')
    await phone.see(phone.page.getByLabel('Đúng sản phẩm'))
    await phone.press('Xác nhận')
  }
  await phone.see('Đã hoàn tất lấy hàng')
  await phone.sent()
  await phone.press('OK')
  await phone.press('XUẤT HÀNG')
  await phone.see('Danh sách sản phẩm cần xuất')
  await phone.scan(waitingPlace!)
  await phone.press('TẠO PHIẾU XUẤT')
  await phone.press('Đồng ý')
  await phone.see('Máy in kho A')

  // The guide is loaded afresh to show the new voucher, exactly one.
  await guide.reload()
  expect(await guide.locator('details', { hasText: 'Phiếu xuất (1)' }).innerText()).toContain(waitingPlace)
})
