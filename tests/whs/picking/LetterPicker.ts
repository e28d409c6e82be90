/*
 * Adds to the voice picker the steps for proving a shelf by letter, filling boxes, sealing them
 * and ending the order. The steps act through the phone and wait for what the screen shows, while
 * `packed` reads the result from the practice world.
 */
import { checkLetter, parse } from '@/lib/locationCode'
import { Packages } from '@practice/greenBoxPicking/Packages'
import { LetterStore, type StoreRule } from '@practice/letterPicking/LetterStore'
import { VoicePicker } from './VoicePicker'

/** The steps of the screen on which a letter proves each shelf. */
export class LetterPicker extends VoicePicker {
  /** Opens it in a store with these rules. */
  async start(...rules: StoreRule[]): Promise<void> {
    // The rules must be in the world before the tool starts, so that it opens under them.
    for (const rule of rules) this.phone.world.use(LetterStore).rules.add(rule)
    await this.phone.startTool('Lấy hàng thùng xanh (chữ cái)')
  }

  async proveShelf(shelf: string): Promise<void> {
    await this.phone.see(this.phone.button(`${shelf} (1488)`))
    // The letter is computed from the shelf's code and store 1488 with the app's own functions, so
    // tests needn't list letters.
    await this.phone.press(checkLetter(parse(shelf, 1488)!)!)
  }

  async scanBox(code: string): Promise<void> {
    await this.phone.press('Quét thùng xanh để bỏ sản phẩm vào')
    await this.phone.showCamera(code)
  }

  async seal(box: string, ...seals: string[]): Promise<void> {
    await this.phone.see(`Niêm 2 seal cho thùng xanh ${box}`)
    for (const seal of seals) {
      await this.phone.scan(seal, 'Quét mã seal')
      // Waits until this seal is listed before the next is scanned.
      await this.phone.see(this.phone.button('Xóa ' + seal))
    }
    await this.phone.press('Niêm seal')
  }

  async endOrder(): Promise<void> {
    await this.phone.press('KẾT THÚC LỆNH CHIA')
    await this.phone.answer('Bạn có chắc muốn hoàn tất việc lấy hàng?')
  }

  /** What the server has in each package, by product. */
  packed(): Record<string, Record<string, number>> {
    const { world } = this.phone
    const contents: Record<string, Record<string, number>> = {}
    for (const { number, productId, quantity } of world.use(Packages).parcels) {
      const { name } = world.warehouse.products.find(({ id }) => id === productId)!
      const inside = (contents[number] ??= {})
      // Parcels of one product in one package add up: 2 and then 3 give 5.
      inside[name] = (inside[name] ?? 0) + quantity
    }
    return contents
  }
}
