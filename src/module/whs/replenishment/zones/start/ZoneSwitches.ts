import { failureText, unreadableText } from '@/app/failures'
import { Part } from '@/app/Part'
import { AddProductLocationFactory } from '@/module/whs/data/replenishment/AddProductLocationFactory'
import { accepted } from '@/services/servers/listIn'

/** How the server wants this store to work. Its last answer holds until the next; both are off before the first. */
export class ZoneSwitches extends Part {
  /** One start for all shelves, in place of a second one for those that come first. */
  IsMergeAddProductAlphabelt = false
  /** Each reserve shelf holds a pallet whose code has to be scanned. */
  IsHardPalletCode = false
  #isAnswered = false

  /**
   * For a page that was opened without a network. The work goes on without an answer too, and without a text: some servers
   * may never give one, and the worker has read so when the page opened.
   */
  async askUnlessAnswered(): Promise<void> {
    if (!this.#isAnswered) await this.#ask().catch(() => {})
  }

  async GetConfig(): Promise<void> {
    try {
      await this.#ask()
    } catch (failure) {
      this.app.alert(failure instanceof SyntaxError ? unreadableText : failureText(failure))
    }
  }

  async #ask(): Promise<void> {
    const { storeIDField, BrandID, CompanyID } = this.app.root.globals!.STOREINFO!
    const request = this.app.use(AddProductLocationFactory).GetConfigForAddProductAlphabelt({
      strUsername: this.app.root.UserName,
      intStoreID: storeIDField,
      intBrandID: BrandID,
      intCompanyID: CompanyID,
    })
    const switches = JSON.parse(accepted(await this.app.busy(request, 'Đang tải cấu hình châm hàng…')).Data!)
    this.IsMergeAddProductAlphabelt = Boolean(switches?.IsMergeAddProductAlphabelt)
    this.IsHardPalletCode = Boolean(switches?.IsHardPalletCode)
    this.#isAnswered = true
  }
}
