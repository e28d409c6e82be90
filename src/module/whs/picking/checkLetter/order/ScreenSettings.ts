import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { answerOf } from '@/module/whs/shared/answerOf'
import { getWorkStore, oneWorkStore } from '@/module/whs/shared/workStores'
import { isStorePackageTool } from '../../shared/storeKinds'

/** The lists of stores come with the warehouse's home page, and are waited for so long. */
const listWait = { tries: 4, every: 500 }

/** How the user's store picks, as it is asked when the page opens. */
export class ScreenSettings extends Part {
  /** Orders are suggested by the server, not scanned. */
  isPickingRP = false
  /** Goods may be left outside the green box. */
  isNotPutInPackageNumber = false
  /** An order's answer may switch these two on as well. */
  isStoreEcommerce = false
  isStoreAffiliate = false
  /** Kinds of requests whose goods go to a waiting line, framed by commas. */
  strRequestPickupTypeOnlineChangeToLine = ''
  /** The pallet's code is scanned again at the waiting line. */
  isCheckPalletCode = false
  /** Without green boxes the store has to use another tool. Undefined until that is known. */
  isStorePackageTool: boolean | undefined

  async GetConfig(): Promise<void> {
    const app = this.app
    const strStoreIDs = getWorkStore(app)
    const request =
      strStoreIDs &&
      app.use(PickingProductFactory).GetConfigPickingProductSymbol({ strStoreIDs, strUsername: app.root.UserName })
    const reply = request && (await answerOf(app, request, 'Đang tải cấu hình…'))
    if (!reply) return app.pages.replace('/home')
    if (reply.IsError) {
      this.isStorePackageTool = false
      return app.alert(failureText(reply))
    }
    this.isPickingRP = Boolean(reply.isPickingRP)
    this.isNotPutInPackageNumber = Boolean(reply.isNotPutInPackageNumber)
    this.isStoreEcommerce = Boolean(reply.isStoreEcommerce)
    this.isStoreAffiliate = Boolean(reply.isStoreAffiliate)
    this.strRequestPickupTypeOnlineChangeToLine = reply.strRequestPickupTypeOnlineChangeToLine || ',-404,'
    this.isCheckPalletCode = Boolean(reply.isCheckPalletCode)
    await this.#Initialize()
  }

  async #Initialize(): Promise<void> {
    const app = this.app
    for (let tries = 0; tries < listWait.tries && !app.root.lstStorePackageTool; tries++)
      await app.life.wait(listWait.every)
    if (oneWorkStore(app)) this.isStorePackageTool = isStorePackageTool(app)
  }
}
