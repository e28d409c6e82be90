import { Output } from '@practice/picking/output'
import { test } from '@tests/support/browser'
import { refusals } from '@tests/support/refusals'
import { Picker } from './picking/Picker'

test.for(['swallows requests', 'answers too late'])(
  'on a network that %s the picker ends each wait, and finishes the order',
  async (fault, { phone, expect }) => {
    const { page, world } = phone
    const picker = new Picker(phone)
    /** Its request stays without an answer until the worker stops waiting. */
    async function endWait(operation: string, step: () => Promise<unknown>) {
      let isLost = true
      // It stays to the end: `unroute` would let a request that it holds go on to the server.
      await page.route(`**/${operation}`, async (route) => {
        if (!isLost) await route.fallback()
        else if (fault === 'answers too late') await route.fetch()
      })
      await step()
      await phone.press('Ngừng chờ')
      isLost = false
      await phone.closeAlert()
      await step()
    }
    await phone.startTool('Lấy hàng theo lệnh chia')
    await endWait('GetAllocatedProductGroupByParentLocation', () => phone.scan('SC2603000103', 'Scan mã lệnh chia'))
    await endWait('GetAllocatedProductByParentLocationID', () => picker.goPicking())
    await picker.take(await picker.shelf(), 'Hộp thủy tinh 640 ml')
    await phone.closeAlert('Đã hoàn tất lấy hàng')
    await phone.press('XUẤT HÀNG')
    await phone.scan('S01-01-01')
    await endWait('CreateOutputVoucher', async () => {
      await phone.press('TẠO PHIẾU XUẤT')
      await phone.press('Đồng ý')
    })
    if (fault === 'answers too late') await phone.closeAlert('Phiếu xuất đã được tạo, nhưng')
    else {
      // The dialog shuts off the page's button, and has one of its own.
      await endWait('Print*', async () => {
        await phone.press(page.getByLabel('Máy in kho A'))
        await phone.press('Xác nhận')
      })
      await phone.closeAlert('In phiếu xuất thành công')
    }
    await phone.press('KẾT THÚC LỆNH CHIA')
    await phone.press('Đồng ý')
    await phone.seeNo('SC2603000103')
    await phone.sent()
    expect([world.use(Output).vouchers.length, refusals(world)]).toEqual([1, []])
  },
)
