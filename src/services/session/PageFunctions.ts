import type { App } from '@/app/App'
import { pagePath } from '@/app/pages'
import { Push_token_register } from '@/app/storageKeys'
import { readUrl } from '@/lib/readUrl'

interface AndroidNotification {
  event: 'registered' | 'message' | 'error'
  regid?: string
  foreground?: boolean
  payload?: { title?: string; msgcnt?: number | string; url?: string }
}

interface IosNotification {
  /** 1: the app was in front. */
  foreground?: number | string
  Title?: string
  sound?: string
  badge?: number | string
}

/**
 * What the push service and the native shell call by name on the page. The start puts every function here on the
 * window as it is called.
 */
export class PageFunctions {
  readonly #app: App

  constructor(app: App) {
    this.#app = app
  }

  onNotification = ({ event, regid, foreground, payload = {} }: AndroidNotification): void => {
    const { dialogs, push } = this.#app.device
    if (event === 'registered' && regid) this.#keepToken(regid)
    if (event === 'error') this.#app.root.global_device_token = 'ERROR'
    if (event !== 'message') return
    dialogs.toast(payload.title ?? '')
    if (foreground) {
      this.#writeBadge(payload.msgcnt)
      push.beep(2)
    } else void this.#visit(payload.url)
  }
  androidSuccessHandler = (): void => {}
  androidErrorHandler = (): void => {}

  iosTokenHandler = (token: string): void => this.#keepToken(token)
  iosErrorHandler = (): void => {}
  onNotificationAPN = ({ foreground, Title, sound, badge }: IosNotification): void => {
    const { dialogs, push } = this.#app.device
    if (Number(foreground) === 1) {
      dialogs.toast(Title ?? '')
      push.beep(2)
    }
    if (sound) push.play(sound)
    this.#writeBadge(badge)
  }

  successHandler = ({ uri }: { uri: string }): void => {
    this.#app.root.global_device_token = uri
  }
  errorHandler = (error: unknown): void => console.log('error###' + error)
  /** Notifications of Windows carry no count. */
  onNotificationWindows = (): void => {
    this.#writeBadge(10)
    this.#app.device.push.beep(2)
  }

  /** Opens the module that the shell names. */
  customeRedirect = ({ data }: { data: string }): void => {
    setTimeout(() => this.#app.pages.open(pagePath(data)), 1000)
  }

  /** Whichever way it leads, the open page is asked before. */
  async #visit(url: string | undefined): Promise<void> {
    const { config, device, pages } = this.#app
    const address = ownAddress(url, document.baseURI, [config.UrlWebApps, config.UrlVersion])
    if (!address) return
    const [place, module = ''] = address.split('#')
    if (place === document.baseURI.split('#')[0]) pages.open(pagePath(module))
    else if (await pages.mayLeave()) device.webView.leaveFor(address)
  }

  #keepToken(token: string): void {
    this.#app.$localstorage.set(Push_token_register, token)
    this.#app.root.global_device_token = token
  }

  /** The header shows a count only while something is unread. */
  #writeBadge(count: number | string | undefined): void {
    const number = Number.parseInt(String(count), 10)
    if (this.#app.root.totalnotify > 0 && !Number.isNaN(number)) this.#app.root.totalnotify = number
  }
}

/**
 * Whole address for what a notification asks to open: a page of this app, or one on the group's own `servers`.
 * Null for anything else, which would run or be shown with the rights of the app.
 */
export function ownAddress(url: string | undefined, page: string, servers: string[]): string | null {
  const address = url && readUrl(url, page)
  if (!address) return null
  const { href, origin } = address
  const inThisApp = href.startsWith(new URL('.', page).href)
  const onOwnServer = origin !== 'null' && servers.some((server) => new URL(server).origin === origin)
  return inThisApp || onOwnServer ? href : null
}
