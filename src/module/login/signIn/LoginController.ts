import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { NotificationService } from '@/module/notification/shared/NotificationService'
import { Rights } from '@/services/session/Rights'
import { Session } from '@/services/session/Session'
import { Impersonation } from '../shared/Impersonation'
import { AuthenticationService } from './AuthenticationService'
import { RememberedLogin } from './RememberedLogin'

const longestWait = 10_000

/** Signs in. Coming here while signed in signs out first. */
export class LoginController extends Screen {
  username = ''
  password = ''
  waiting = false
  error = ''
  /** The box that waits for the worker. */
  awaited: 'username' | 'password' | null = 'username'
  /** Counts the attempts: the answer of an earlier one must not overtake the latest. */
  #attempt = 0

  constructor(app: PageApp) {
    super(app)
    void this.#signOut()
  }

  async #signOut(): Promise<void> {
    const { app, root } = this
    const remembered = app.use(RememberedLogin)
    if (!root.globals?.currentUser) {
      if (!root.IsOnline && !root.globals) this.#fillIn(remembered.username)
      return
    }
    if (!root.IsOnline) return this.#refuseSignOut()
    const wasSomeoneElse = root.Imposibled
    app.use(Impersonation).end()
    const answer = await app.busy(app.use(AuthenticationService).ClearCredentials(), 'Đang đăng xuất…')
    if (answer !== 1) {
      if (wasSomeoneElse) void app.use(Rights).BindMenu(false)
      if (answer !== undefined) this.#refuseSignOut()
      return
    }
    await app.use(Session).end()
    remembered.forgetPassword()
    this.#fillIn(remembered.CheckRemember())
    app.device.push.clear()
  }

  #fillIn(remembered: string | null | false): void {
    // Whoever types already isn't interrupted.
    if (!remembered || this.username) return
    this.username = remembered
    this.awaited = 'password'
  }

  #refuseSignOut(): void {
    this.app.pages.open('/')
    this.app.device.dialogs.toast('Chỉ được đăng xuất khi có internet.')
  }

  async login(): Promise<void> {
    const { app, root } = this
    if (!root.IsOnline) return app.device.dialogs.toast('Vui lòng kết nối internet để đăng nhập.')
    const attempt = ++this.#attempt
    this.error = ''
    this.waiting = true
    this.awaited = null
    const stopClock = this.app.life.after(longestWait, () =>
      this.#failed('Không thể kết nối đến server. Vui lòng kiểm tra lại kết nối internet'),
    )
    const service = app.use(AuthenticationService)
    // A keyboard leaves a blank after a word that it has suggested.
    const username = this.username.trim()
    void app.use(NotificationService).RegisterNotification()
    if (app.settings.productionServers?.includes(app.config.UrlVersion) && !(await service.isNewEnough(username)))
      return

    const answer = await service.Login(username, this.password, true)
    if (attempt !== this.#attempt || !answer) return
    stopClock()
    if (answer !== 'error_network' && !answer.iserror) {
      if (!(await service.enter(answer))) app.alert('Lỗi kết nối server. Vui lòng thử lại sau.')
      return app.pages.open('/')
    }
    this.#failed(answer === 'error_network' ? '' : answer.message)
  }

  #failed(error: string): void {
    this.error = error
    this.waiting = false
    this.awaited = 'password'
  }
}
