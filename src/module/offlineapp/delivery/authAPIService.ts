import type { App } from '@/app/App'
import { unreadableText } from '@/app/failures'
import { FailedRequest, type RequestOptions } from '@/app/Http'
import type { CurrentUser } from '@/app/SessionRecord'
import { DeliveryTokenFile } from '@/services/session/DeliveryTokenFile'

type TokenReply = NonNullable<CurrentUser['authAPI']>

/** A token is used until this long after its end; the service refuses it earlier when it minds. */
const grace = 4 * 3_600_000

/** What the driver reads once the session has ended. */
export const endedSessionText =
  'Phiên đăng nhập đã hết hạn. Vui lòng đăng xuất và đăng nhập lại, nếu vẫn gặp lỗi hãy báo IT. Dữ liệu giao hàng chưa gửi vẫn còn trên máy.'

/** The service refused the user's session, and has not looked at what the call carried. */
export class RefusedSession {
  constructor(
    /** Body of the refusing answer, or `endedSessionText`. */
    readonly answer: unknown,
  ) {}
}

/** The service has looked at what the call carried. Neither a lost call nor a refused session gets so far. */
export function isJudged(reason: unknown): boolean {
  return reason !== undefined && !(reason instanceof RefusedSession)
}

/**
 * The delivery service, with the token that it wants. Failures reject with the body of the refusing answer, with a
 * `RefusedSession`, or with undefined when nobody answered.
 */
export class authAPIService {
  /** Who was refused a new token. The service has judged no call of theirs since. */
  #refused?: CurrentUser

  constructor(readonly app: App) {}

  /** Only a new sign-in helps: until then nothing reaches the service. */
  get sessionHasEnded(): boolean {
    return this.#refused === this.#user()
  }

  /** The session's token, or a new one. */
  async login(getNew = false): Promise<TokenReply> {
    const user = this.#user()
    if (!getNew && user.authAPI && Date.parse(user.authAPI['.expires']) > Date.now() - grace) return user.authAPI
    const form = new URLSearchParams({
      grant_type: 'password',
      username: user.UserName,
      password: user.TokenString ?? '',
    })
    const beforeSend = (headers: Headers) => headers.set('Content-Type', 'application/x-www-form-urlencoded')
    const reply = (await this.app.http
      .PostDataAjax(this.#address('token'), form.toString(), { beforeSend })
      .catch((reason: FailedRequest) => {
        if (reason.status !== 400 && reason.status !== 401) return refuse(reason)
        this.#refused = user
        throw endedSessionText
      })) as TokenReply | null
    if (!reply?.access_token) throw undefined
    this.#refused = undefined
    user.authAPI = reply
    void this.app.use(DeliveryTokenFile).write(reply)
    return reply
  }

  httpGet(url: string): Promise<unknown> {
    return this.#call((options) => this.app.http.StartGetDataAjaxAPI(this.#address(url), '', options))
  }

  httpPost(url: string, data: unknown): Promise<unknown> {
    return this.#call((options) => this.app.http.PostDataAjax(this.#address(url), JSON.stringify(data), options))
  }

  /** A call that is refused for what it carried shows too that the session is good. */
  async #call(send: (options: RequestOptions) => Promise<unknown>): Promise<unknown> {
    const answer = this.#answer(send)
    if (await answer.then(() => true, isJudged)) this.#refused = undefined
    return answer
  }

  /** A refused token is renewed once. */
  async #answer(send: (options: RequestOptions) => Promise<unknown>): Promise<unknown> {
    const beforeSend = (headers: Headers) =>
      headers.set('Authorization', `Bearer ${this.#user().authAPI?.access_token ?? ''}`)
    try {
      return await send({ beforeSend })
    } catch (reason) {
      if (!refusesSession(reason)) return refuse(reason)
    }
    await this.login(true).catch((answer) => {
      throw answer === undefined ? undefined : new RefusedSession(answer)
    })
    return send({ beforeSend }).catch(refuse)
  }

  #address(path: string): string {
    return `${this.app.settings.servers.logistics}/${path}`
  }

  #user(): CurrentUser {
    return this.app.root.globals!.currentUser!
  }
}

/** Answers of a server on the way to the service, which was not reached. */
const onTheWay = [502, 503, 504]

function refusesSession(reason: unknown): reason is FailedRequest {
  return reason instanceof FailedRequest && reason.status === 401
}

/**
 * An accepted call may answer without any JSON. A web page comes from elsewhere than the service. Only with status 400 the
 * service has refused, and its web server has put the page in place of the reason.
 */
function refuse(reason: unknown): unknown {
  if (!(reason instanceof FailedRequest)) throw reason
  const { status, responseText = '', responseJSON } = reason
  const isPage = responseText.trimStart().startsWith('<')
  if (isPage && status === 400) throw unreadableText
  if (isPage || onTheWay.includes(status)) throw undefined
  if (status >= 200 && status < 300) return responseText
  const answer = responseJSON ?? reason.responseText
  throw refusesSession(reason) ? new RefusedSession(answer) : answer
}
