/*
 * Walks through the staff directory, from the whole company to a search by name and then to the
 * people of one store. Each step waits for an exact number of list items, as the answers come in
 * after the press.
 */
import { test } from '@tests/support/browser'

test('the directory lists a company ten at a time, then the people of one store', async ({ phone, expect }) => {
  const { page } = phone
  const people = page.getByRole('list', { name: 'Nhân viên' }).getByRole('listitem')
  const listed = (count: number) => phone.until(async () => (await people.count()) === count, `${count} people`)
  await phone.signIn()
  await phone.press('Menu phải')
  await phone.press('Tìm nhân viên')
  await phone.press('Phòng ban')
  await phone.press(page.getByLabel('Toàn công ty'))
  await phone.press('Đồng ý')
  // The 25 people come as 10, 20 and 25, and with the last of them the button for more goes away.
  for (const count of [10, 20]) {
    await listed(count)
    await phone.press('Xem thêm')
  }
  await listed(25)
  expect(await phone.button('Xem thêm').count()).toBe(0)

  await page.getByPlaceholder('Nhập tên, mã nhân viên').fill('khoa')
  await listed(1)
  await phone.see(page.locator('a[href="tel:0900002001"]', { hasText: 'Lê Minh Khoa' }))
  await phone.see('Nhân viên bán hàng - Siêu thị Nguyễn Trãi, Quận 5')
  await phone.press('Siêu thị')
  await page.getByPlaceholder('Nhập tên, mã siêu thị').fill('502')
  const stranger = { Username: '7', Fullname: 'Lê An', Mobi: 'null', PositionName: null, DepartmentName: 'Kho' }
  // Answers just one search, with the list as JSON text inside `d`. The same store's next search
  // reaches the practice server and finds five.
  await page.route(/SearchUser$/, (route) => route.fulfill({ json: { d: JSON.stringify([stranger]) } }), { times: 1 })
  await phone.press(/Lê Văn Sỹ/)
  await listed(1)
  // Neither the missing position nor the text 'null' for a phone number may show, and no link to
  // call is made.
  expect(await people.innerText()).toMatch(/^Lê An\s+Kho\s+7$/)
  expect(await people.locator('a').count()).toBe(0)
  await phone.press('Siêu thị')
  await listed(5)
})
