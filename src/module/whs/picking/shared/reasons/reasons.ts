/** Why a picker may take other than what was asked for. */
export const reasonTexts = {
  shelfEmpty: {
    name: 'Xác nhận hết tồn kệ',
    desc: '(Hoàn tất lấy hàng, hệ thống ghi nhận bạn [KIỂM KỆ] về 0 và báo châm ưu tiên sản phẩm này)',
  },
  wrongPacks: { name: 'Sản phẩm sai quy cách', desc: '(Không điều chỉnh tồn Logistic)' },
  boxFull: { name: 'Đầy thùng, quét thùng mới', desc: '(Bắt buộc quét thùng xanh mới)' },
  otherPacks: { name: 'Điều chỉnh lại quy cách gợi ý', desc: '(Không thay đổi số lượng lượng gợi ý)' },
  damaged: { name: 'Sản phẩm hư, móp méo, không đạt chất lượng', desc: '(Không thay đổi số lượng lượng gợi ý)' },
}
export type Reason = keyof typeof reasonTexts

/** The reasons that are offered, in their order, and whether each is ticked. */
export type Ticks = Partial<Record<Reason, boolean>>

/** `note` describes the wrong packs. */
export type GivenReasons = Ticks & { note: string }

/** What the picker reads when they agree to reasons that aren't complete. */
export function missingReason(ticks: Ticks, note: string): string | undefined {
  if (!Object.values(ticks).includes(true))
    return 'Vui lòng chọn ít nhất một lý do thay đổi số lượng gợi ý lấy hàng, xin cảm ơn!'
  if (ticks.wrongPacks && !note)
    return 'Để hỗ trợ chỉnh quy cách đúng. Bạn vui lòng mô tả thêm lý do báo sai quy cách, xin cảm ơn!'
}
