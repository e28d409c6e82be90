import { watch } from 'vue'
import type { App } from '@/app/App'
import type { CurrentUser } from '@/app/SessionRecord'
import { Cache_ServerVersion, Push_token_register } from '@/app/storageKeys'
import { decrypt, encrypt } from '@/lib/cipher'
import { TimeTracker } from '@/lib/TimeTracker'
import { Turns } from '@/lib/Turns'
import { Upgrade } from '@/module/common/shared/Upgrade'
import { NotificationService } from '@/module/notification/shared/NotificationService'
import { readAppVersion } from '@/services/phone/readAppVersion'
import { failed } from '@/services/servers/failed'
import { AuthString } from '@/services/servers/handshake/AuthString'
import { HandShakeSSO, type SharedKey } from '@/services/servers/handshake/HandShakeSSO'
import { CreateIV } from '@/services/servers/handshake/timeStamp'
import { Rights } from '@/services/session/Rights'
import { Session } from '@/services/session/Session'
import { WorkStores } from '@/services/session/WorkStores'
import { Impersonation } from '../shared/Impersonation'
import { RememberedLogin, rememberedPassword } from './RememberedLogin'

/** The signed-in user, or why there is none, in words for the worker. */
export type LoginData = ({ iserror: false; message: string } & CurrentUser) | { iserror: true; message: string }

interface LoginReply {
  IsError: boolean
  ErrorMessage: string
  /** The session's token, encrypted under the shared key. */
  TokenString: string
  UserName: string
  FullName: string
  PhoneNumber?: string
}

/** Number by which the sign-on service knows this app. */
const appNumber = 14

/** Signs in at the sign-on service, without the online half. */
export class AuthenticationService {
  readonly #remembered: RememberedLogin
  readonly #turns = new Turns()
  #awaitNoToken = () => {}

  constructor(readonly app: App) {
    this.#remembered = app.use(RememberedLogin)
  }

  /**
   * "error_network" when no key could be agreed on or an answer made no sense; null when the login itself got no
   * answer. The session stays as it is until `SetCredentials`.
   */
  Login(username: string, password: string, isremember: boolean): Promise<LoginData | 'error_network' | null> {
    return this.#turns.take(async () => {
      const time = new TimeTracker('Login')
      try {
        const shared = await this.#sharedKey()
        const reply = await this.#send(username, password, isremember, shared)
        if (!reply) return null
        return reply.IsError
          ? { iserror: true, message: await this.#refusal(reply.ErrorMessage, username, shared) }
          : await this.#signedIn(reply, shared)
      } catch {
        return 'error_network'
      } finally {
        time.end()
      }
    })
  }

  /** The session's key while the sign-on service still knows it, otherwise a new one. */
  async #sharedKey(): Promise<SharedKey> {
    const handshake = this.app.use(HandShakeSSO)
    const { k1, guid1 } = this.app.root.globals?.currentUser ?? {}
    return k1 && guid1 && (await handshake.CheckHandShakeSSO(guid1)) ? { key: k1, guid: guid1 } : handshake.HandShake()
  }

  async #send(
    username: string,
    password: string,
    isremember: boolean,
    { key, guid }: SharedKey,
  ): Promise<LoginReply | null> {
    const digest = this.#remembered.begin(username, password, isremember)
    const strData = await encrypt([username, digest, appNumber, '', CreateIV()].join('|'), key)
    let reply: { d: LoginReply }
    try {
      const url = this.app.config.Url_TokenAuthentication_LoginForMobile
      reply = (await this.app.http.PostDataAjaxSync(url, JSON.stringify({ strData, strGUID: guid }))) as {
        d: LoginReply
      }
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Lỗi LoginWendo.Login', String(error), '')
      return null
    }
    if (reply.d.IsError) this.#remembered.forgetPassword()
    else this.#remembered.accepted(username, digest, isremember)
    return reply.d
  }

  async #refusal(reason: string, username: string, shared: SharedKey): Promise<string> {
    if (reason !== 'Login data string has expired') return reason
    if (username === this.app.settings.reviewAccount) return 'Please change your device timezone to UTC +07:00'
    const serviceTime =
      shared.serviceTime ??
      (
        await this.app
          .use(HandShakeSSO)
          .HandShake()
          .catch(() => undefined)
      )?.serviceTime
    return 'Vui lòng điều chỉnh ngày giờ của điện thoại thành: ' + (serviceTime ?? '')
  }

  async #signedIn(reply: LoginReply, { key, guid }: SharedKey): Promise<LoginData> {
    const before = this.app.root.globals?.currentUser
    return {
      storeid: -1,
      // What the online half gave holds on for the same person, and never for another.
      ...(before?.UserName === reply.UserName && before),
      iserror: false,
      message: 'Đăng nhập thành công.',
      UserName: reply.UserName,
      username: reply.UserName,
      FullName: reply.FullName,
      Token: await decrypt(reply.TokenString, key),
      k1: key,
      guid1: guid,
      data: reply,
    }
  }

  /** The session becomes this user's. An impersonation holds on. */
  async SetCredentials(user: CurrentUser): Promise<void> {
    const { root, config } = this.app
    const session = this.app.use(Session)
    const taken = session.become({ currentUser: user })
    // Nothing more goes out under the keys of whoever was signed in before.
    config.objUser = root.user!
    config.LogisticAPIAuthenKey = user.BearerToken ?? ''
    await taken
    if (session.actsAs) await this.app.use(Impersonation).begin(session.actsAs)
    else session.applyChoices()
    this.app.use(WorkStores).mark()
  }

  /** The app becomes this user's: session, key, menus and rights, device. False: there is no key yet, nor what needs one. */
  async enter(user: CurrentUser): Promise<boolean> {
    await this.SetCredentials(user)
    void this.app.use(NotificationService).InsertUserNotifySetting({ strUsername: user.username })
    const agreed = await this.app.use(AuthString).renew()
    if (agreed) await this.app.use(Rights).BindMenu(false)
    this.#nameDevice()
    return agreed
  }

  /** Tells the server which device the user has, as soon as the push service gives it a token. */
  #nameDevice(): void {
    const { root, device } = this.app
    const name = (token: string) => {
      if (token === 'ERROR') return this.app.alert('Không đăng ký được thiết bị, vui lòng thử lại.')
      if (!token) return
      if (!root.IsOnline) return device.dialogs.toast('Vui lòng kết nối internet để đăng nhập.')
      this.#awaitNoToken()
      const time = new TimeTracker('AddDeviceInfo')
      void this.app
        .use(NotificationService)
        .AddDeviceInfo(token)
        .then(() => time.end())
    }
    this.#awaitNoToken()
    this.#awaitNoToken = watch(() => root.global_device_token, name)
    name(root.global_device_token)
  }

  /** Has the server forget the device's user. 1: done, 0: refused, -1: no connection; undefined on a device without push token. */
  async ClearCredentials(): Promise<1 | 0 | -1 | undefined> {
    const strDeviceToken = this.app.$localstorage.get(Push_token_register)
    if (!strDeviceToken) return undefined
    const answer = await this.app.use(NotificationService).DeleteCurrentUser({ strDeviceToken })
    return answer === failed || answer === null ? -1 : answer
  }

  /** False when the app is too old for this user to sign in, or when nobody can tell. */
  async isNewEnough(userName: string): Promise<boolean> {
    const upgrade = this.app.use(Upgrade)
    const time = new TimeTracker('GetServerVersion')
    const newest = await upgrade.GetServerVersion()
    time.end()
    if (newest === undefined) return false
    // Without an answer the version that was kept last counts.
    if (newest !== failed) this.app.$localstorage.setObject(Cache_ServerVersion, newest)
    const isKnown = await readAppVersion(this.app).then(
      () => true,
      () => false,
    )
    return isKnown && !upgrade.ForceUpdateVersion(userName)
  }

  /** Signs the remembered user in again. */
  async AutoLogin(): Promise<void> {
    const { username, digest } = this.#remembered
    if (!this.app.root.IsOnline || !(await this.isNewEnough(username ?? ''))) return
    if (!username || !digest) return
    const answer = await this.Login(username, rememberedPassword, true)
    if (!answer || answer === 'error_network') return
    if (answer.iserror) return this.app.pages.open('/login')
    await this.SetCredentials(answer)
    if (!(await this.app.use(HandShakeSSO).CheckHandShakeMobileService(answer.guid2)))
      await this.app.use(AuthString).renew()
    this.app.use(Session).save()
  }
}
