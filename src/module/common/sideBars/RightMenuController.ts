import type { App } from '@/app/App'
import { ContentUpdate } from '@/services/phone/ContentUpdate'
import { StartupService } from '@/services/session/StartupService'
import MenuRetryDialog from '../shared/MenuRetryDialog.vue'

/** What the right side bar offers. It outlives the pages, so its work goes on when one is left. */
export class RightMenuController {
  #hasMenu = false
  #closeRetry = () => {}

  constructor(readonly app: App) {}

  /**
   * Works out what the user may open and whether as another person. A sign-in in the online half brings no menu, so
   * the first opening asks for it; an opening that got none from the server leaves that to the next.
   */
  async opened(): Promise<void> {
    const { root, settings, popups, questions } = this.app
    await this.app.use(StartupService).userKnown
    const rights = this.app.use((await import('@/services/session/Rights')).Rights)
    const offerImpersonation = () => (root.ShowImposible = root.Imposibled || rights.CheckRight(1, 'MA_Imposible'))
    offerImpersonation()
    if ((this.#hasMenu && root.lstERPMenu.length > 0) || settings.modules.length === 0) return
    const asksServer = root.IsOnline
    const isAnswered = await rights.BindMenu(false)
    this.#hasMenu = asksServer && isAnswered
    offerImpersonation()
    if (!isAnswered && popups.isOn('sidebarRight'))
      this.#closeRetry = questions.show(MenuRetryDialog, { retry: () => this.opened() })
  }

  /** The dialog goes with the side bar: it would cover whatever page comes next. */
  closed(): void {
    this.#closeRetry()
  }

  /** Unlike the content-update check at start, this one tells what came of it. */
  async fetchUpdate(): Promise<void> {
    const { app } = this
    const error = await app.use(ContentUpdate).checkOnRequest()
    if (error?.code === 2) app.alert('Đang ở phiên bản mới nhất!', 'success')
    else if (error) app.alert(`Lỗi upcode, vui lòng liên hệ IT, Mã lỗi: ${error.code} - ${error.description}`)
  }
}
