import { formatMoney } from '@/lib/money'
import { inventoryStatusNames } from '@/module/product/shared/ProductERP'
import type { Guide } from '../guide/Guide'
import { toggle } from '../guide/switches'
import { sellerStore, sisterStore } from './catalogue'
import { company, customer } from './customers'
import type { SalesCounter } from './SalesCounter'

export function salesGuide(counter: SalesCounter): Guide {
  const newItems = counter.items.filter(({ status }) => status === 1)
  return {
    id: 'shoppingcart',
    family: 'Bán hàng',
    title: 'Bán hàng',
    steps: [
      'Đăng nhập `2101`, mật khẩu `1`, kho 2101. Mở menu phải và chọn "Bán hàng".',
      'Nhấn "Barcode" rồi scan `2100012`, hoặc gõ `orion` vào ô "Tìm sản phẩm", nhấn Enter và mở điện thoại.',
      'Chọn mức trợ giá 50,000 đ, "Giảm 7%" và một quà. Ở "Phụ kiện giá tốt" tìm `ốp lưng` rồi chọn màu.',
      `Nhấn "Nhập thông tin khách hàng". Xuất hóa đơn: đánh dấu "Khách in hóa đơn công ty", nhập mã số thuế \`${company.TAXNO}\` rồi rời ô.`,
      `Thay số điện thoại bằng \`${customer.MAINMOBILE}\`: tên khách tự điền. Muốn giao hàng thì chọn "Sthị đi giao", phường và giờ. Nhấn "Lưu".`,
      'Tìm `tai nghe`, mở sản phẩm, chọn "Giảm 7%" và nhấn "Thêm vào đơn hàng": máy chủ làm tròn giá phụ kiện.',
      'Tìm `đồng hồ`, mở thẻ "Đã sử dụng", chọn một máy và thêm vào đơn. Trong giỏ hàng nhập nhân viên dán tem `kt-2102` rồi nhấn "Thêm".',
      'Chọn "Giảm 5%" và quầy thanh toán, nhấn "Tạo đơn hàng", rồi "Đồng ý" khi được hỏi đã tư vấn chưa. Bảng dưới so tổng tiền với máy chủ.',
      '`tivi` có quà đi cùng nhau, quà đã hết và hai khuyến mãi loại trừ nhau; máy chủ từ chối nếu khách tự lấy tivi về.',
      'Trang của điện thoại còn có "Fifo", "Xem lock hàng", "Xem siêu thị còn hàng" (chọn kho xuất, "Xin hàng"), "Báo lỗi cho IT" và "Báo giá cao".',
    ],
    codes: [
      {
        title: 'Hàng mới',
        codes: newItems.map(({ code, product, color }) => ({ code, note: `${product.name} ${color}` })),
      },
    ],
    tables: [
      {
        title: 'Đơn hàng đã tạo',
        columns: ['Khách hàng', 'Sản phẩm', 'Giao đến', 'Tổng của ứng dụng', 'Tổng của máy chủ'],
        rows: counter.orders.map(({ order, total }) => [
          order.FULLNAME ?? '',
          order.SALEDETAILBOLIST.map((line) => `${line.QUANTITY} × ${line.PRODUCTNAME}`),
          order.DELIVERYTYPE === 1 ? 'KH lấy về' : `${order.DELIVERYADRRESS}, ${order.DELIVERYDATE}`,
          formatMoney(order.TOTALAMOUNT ?? 0),
          total === order.TOTALAMOUNT ? formatMoney(total) : { refusal: formatMoney(total) },
        ]),
      },
      {
        title: 'Báo cáo đã nhận',
        columns: ['Người gửi', 'Sản phẩm', 'Nội dung'],
        rows: [
          ...counter.errorReports.map((report) => [report.strUsername ?? '', report.strUrl, report.strContent]),
          ...counter.priceReports.map((report) => [
            report.CreatedUser ?? '',
            report.ProductID,
            `${formatMoney(report.SalePrice)} chưa thuế, ${report.Note}`,
          ]),
        ],
      },
      {
        title: 'Tồn kho',
        columns: ['Sản phẩm', 'Trạng thái', `Kho ${sellerStore}`, `Kho ${sisterStore}`],
        rows: counter.items.map(({ product, color, status, stock }) => [
          `${product.name} ${color}`,
          inventoryStatusNames[status]!,
          stock[sellerStore] ?? 0,
          stock[sisterStore] ?? 0,
        ]),
      },
    ],
    switches: [toggle('Làm tròn giá phụ kiện bị lỗi', counter.failsRounding, (isOn) => (counter.failsRounding = isOn))],
  }
}
