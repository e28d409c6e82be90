import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { MenuItem, MenuProject } from '@/app/RootState'
import { WHSService } from '@/services/servers/WHSService'
import { OnlineApp } from '@/services/session/OnlineApp'
import { Session } from '@/services/session/Session'
import { WorkStores } from '@/services/session/WorkStores'

const notRenewedText = 'Tạo mới dữ liệu thất bại. Vui lòng thử lại sau giây lát!'
const evidenceText =
  'Trên máy còn hình chưa gửi lên hệ thống. Người đăng nhập sau sẽ gửi bằng tên của họ. Bạn muốn gửi trước khi đăng xuất?'

/** What the left side bar offers. It outlives the pages, so its work goes on when one is left. */
export class LeftController {
  constructor(readonly app: App) {}

  async RefeshStoreGROVI(): Promise<void> {
    try {
      await this.app.use(WorkStores).loadAnew()
      this.app.alert('Tạo mới dữ liệu thành công!', 'success')
    } catch {
      this.app.alert(notRenewedText)
    }
  }

  /** Loads the warehouse menu again; it stays as it was when that fails. */
  async LoadMenuWHS(): Promise<void> {
    const { app } = this
    const strUserName = app.root.globals?.currentUser?.UserName ?? ''
    try {
      const reply = await app.busy(app.use(WHSService).LoadMenuWHS({ strUserName }), 'Đang tải danh sách chức năng…')
      if (reply.IsError) throw { Message: reply.MessageDetail }
      app.root.lstMenuModel = itemsOf(reply.lstMenuModel)
    } catch (failure) {
      console.warn('Lỗi lấy danh sách menu ' + failureText(failure))
      app.alert(notRenewedText)
    }
  }

  /** To the warehouse home, where the work stores are chosen. */
  StoreChange(): void {
    this.app.pages.replace('/whs')
  }

  async RetunToOnlineApp(path: '#/about' | '#/login'): Promise<void> {
    const online = this.app.use(OnlineApp)
    if (!(await online.mayLeavePage())) return
    if (path === '#/login') {
      // The network may be gone by the time of the answer.
      if (!(await this.#mayLeaveEvidence()) || !online.canLeave()) return
      // The online half signs out, and knows nothing of whom the user acts as here, nor of the tokens kept here.
      const session = this.app.use(Session)
      session.forgetImpersonation()
      await session.forgetTokens()
    }
    online.open(path)
  }

  /** Evidence of deliveries names nobody: it is booked for whoever sends it. */
  async #mayLeaveEvidence(): Promise<boolean> {
    const { EvidenceUpload } = await import('@/module/delivery/shared/evidence/EvidenceUpload')
    const upload = new EvidenceUpload(this.app)
    await upload.look()
    if (!upload.isWaiting) return true
    const sendsFirst = await this.app.choose(evidenceText)
    if (sendsFirst) upload.RetunToDeliveryOfflineWebApp()
    return sendsFirst === false
  }
}

/** The server sends the items themselves or projects that hold them; the menu shows the first project's. */
function itemsOf(menu: (MenuItem | MenuProject)[] = []): MenuItem[] {
  const [first] = menu
  return first && 'MenuList' in first ? first.MenuList : (menu as MenuItem[])
}
