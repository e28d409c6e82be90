import { Part } from '@/app/Part'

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

export const reasonDialog = 'modalChangeReasons'

/** Asks the picker for reasons, in `ChangeReasonsDialog.vue`. */
export class ChangeReasons extends Part {
  question = ''
  listreason: Ticks = {}
  note = ''
  #given: (reasons: GivenReasons) => void = () => {}

  /** Never resolves when the picker closes the dialog: they are back at their stop. */
  OpenPopupChoiceReason(change: string, product: string, offered: Ticks): Promise<GivenReasons> {
    this.question = `Bạn ${change} của sản phẩm ${product}. Vui lòng chọn lý do điều chỉnh:`
    this.listreason = offered
    this.note = ''
    this.app.popups.turnOn(reasonDialog)
    return new Promise((resolve) => (this.#given = resolve))
  }

  /** "Đồng ý" */
  ContinuePickingProduct(): void {
    if (!Object.values(this.listreason).includes(true))
      return this.app.alert('Vui lòng chọn ít nhất một lý do thay đổi số lượng gợi ý lấy hàng, xin cảm ơn!')
    if (this.listreason.wrongPacks && !this.note)
      return this.app.alert(
        'Để hỗ trợ chỉnh quy cách đúng. Bạn vui lòng mô tả thêm lý do báo sai quy cách, xin cảm ơn!',
      )
    this.app.popups.turnOff(reasonDialog)
    this.#given({ ...this.listreason, note: this.note.trim() })
  }
}
