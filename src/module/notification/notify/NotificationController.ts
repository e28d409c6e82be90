import type { PageApp } from '@/app/App'
import { pagePath } from '@/app/pages'
import { Screen } from '@/app/Screen'
import { failed, type Failed } from '@/services/servers/failed'
import { NotificationService, type Notification, type NotificationSetting } from '../shared/NotificationService'

/** The user's notifications, and which types of them are on. */
export class NotificationController extends Screen {
  notifications: Notification[] = []
  /** They could not be had. */
  hasFailed = false
  /** NotifyID of the rows chosen for deletion. */
  ticked: number[] = []
  settings: NotificationSetting[] | Failed = []
  loadingSettings = false
  saving = false
  #loads = 0

  constructor(app: PageApp, { notifyid, redirecturl }: { notifyid?: string; redirecturl?: string } = {}) {
    super(app)
    if (notifyid && redirecturl) {
      void this.#service.markRead(notifyid)
      this.app.pages.replace(pagePath(redirecturl))
    } else void this.load()
    void this.loadSettings()
  }

  /** The list. Also once more after it failed. */
  load(): Promise<void> {
    return this.app.busy(this.#loadList(), 'Đang tải thông báo…')
  }

  get #service() {
    return this.app.use(NotificationService)
  }

  /** Opens the page that a notification is about. */
  RedirectNotify({ NotifyID, RedirectURL }: Notification): void {
    void this.#service.markRead(NotifyID)
    this.app.pages.open(pagePath(RedirectURL))
  }

  get allTicked(): boolean {
    return this.ticked.length > 0 && this.ticked.length === this.notifications.length
  }

  SelectAllNotify(): void {
    this.ticked = this.allTicked ? [] : this.notifications.map(({ NotifyID }) => NotifyID)
  }

  /** Deletes the ticked rows. One that the server still has stays in the list, ticked. */
  async DeleteNoAll(): Promise<void> {
    if (this.ticked.length === 0) return this.app.alert('Vui lòng chọn thông báo muốn xóa.')
    if (!(await this.app.confirm('Bạn chắc chắn muốn xóa thông báo này?'))) return
    const remove = async () => {
      await Promise.all(this.ticked.map((NotifyID) => this.#service.DeleteNotify(NotifyID)))
      await this.#loadList()
    }
    await this.app.busy(remove, 'Đang xóa thông báo…')
  }

  async #loadList(): Promise<void> {
    const load = ++this.#loads
    void this.#service.GetAllNotifyNotRead()
    const notifications = await this.#service.GetNotifyByUser()
    if (load !== this.#loads) return
    this.hasFailed = notifications === failed
    if (notifications === failed) return
    this.notifications = notifications
    this.ticked = this.ticked.filter((id) => notifications.some(({ NotifyID }) => NotifyID === id))
  }

  /** Also once more after it failed. */
  async loadSettings(): Promise<void> {
    this.loadingSettings = true
    this.settings = await this.#service.GetNotifySetting()
    this.loadingSettings = false
  }

  async UpdateNotifySetting(): Promise<void> {
    if (this.settings === failed) return
    this.saving = true
    const answer = await this.#service.UpdateUserNotifySetting({ arrNotifySettingBo: this.settings })
    this.saving = false
    if (answer === failed || answer === null) return this.app.alert('Lỗi kết nối server. Vui lòng thử lại sau.')
    if (answer !== 'succeed') return this.app.alert(answer)
    this.app.alert('Cập nhật tùy chỉnh thông báo thành công!', 'success')
    this.backToList()
  }

  backToList(): void {
    this.app.pages.back('/notify')
  }
}
