import { readJson } from '@/lib/readJson'
import type { App } from './App'
import { SlowRequests } from './SlowRequests'

/** A request that brought no usable answer. */
export class FailedRequest extends Error {
  constructor(
    /** HTTP status; 0 when nothing answered in time. */
    readonly status: number,
    /** Body of the answer; absent when nothing answered. */
    readonly responseText?: string,
    /** The body decoded, when it is JSON. */
    readonly responseJSON?: unknown,
    /** The time for it ran out, or the worker has stopped waiting. */
    readonly timedOut = false,
  ) {
    super(`request failed with status ${status}`)
  }
}

export interface RequestOptions {
  /** May add or replace headers just before the request goes out. */
  beforeSend?: (headers: Headers) => void
  /** Milliseconds that the whole exchange may take; 120000 when absent or 0. */
  timeout?: number
  /** "Ngừng chờ" doesn't end it, and isn't offered for it. */
  inBackground?: boolean
}

const guidRefusal = 'com.kaltu.app.exception.GUIDException: GUID invalid !: GUID invalid !'

/**
 * Requests to the group's servers. Each resolves with the decoded JSON of the answer or rejects with a
 * `FailedRequest`; nothing is retried, shown or recorded here.
 */
export class Http {
  readonly slow = new SlowRequests()
  readonly #app: App

  constructor(app: App) {
    this.#app = app
  }

  /** JSON post without authentication header: web services and services on the distribution centre's network. */
  PostDataAjax(url: string, data?: string, options?: RequestOptions): Promise<unknown> {
    return this.#send('POST', url, data, { Accept: 'application/json; charset=utf-8;' }, options)
  }

  /** The post for the steps that others wait for: it may take 10 seconds. */
  PostDataAjaxSync(url: string, data?: string, beforeSend?: RequestOptions['beforeSend']): Promise<unknown> {
    return this.#send(
      'POST',
      url,
      data,
      { Accept: 'application/json', 'Content-Type': 'application/json; charset=utf-8;' },
      { beforeSend, timeout: 10_000 },
    )
  }

  /** Post to the logistics API, through the gateway or straight, as the gateway lists say. */
  PostDataAjaxAPI(url: string, data?: string, options?: RequestOptions): Promise<unknown> {
    const gateway = this.#gatewayAddress(url)
    return gateway
      ? this.#throughGateway('POST', gateway, data, 'application/json;charset=utf-8;', options)
      : this.StartPostDataAjaxAPI(url, data, options)
  }

  /** Get from the logistics API. Through the gateway only what the address's query holds reaches the server. */
  GetDataAjaxAPI(url: string, data?: string, options?: RequestOptions): Promise<unknown> {
    const gateway = this.#gatewayAddress(url)
    return gateway
      ? this.#throughGateway('GET', gateway, undefined, 'application/json', options)
      : this.StartGetDataAjaxAPI(url, data, options)
  }

  StartPostDataAjaxAPI(url: string, data?: string, options?: RequestOptions): Promise<unknown> {
    return this.#send('POST', url, data, { Accept: 'application/json;charset=utf-8;', ...this.#bearer() }, options)
  }

  StartGetDataAjaxAPI(url: string, data?: string, options?: RequestOptions): Promise<unknown> {
    const address = data ? url + (url.includes('?') ? '&' : '?') + data : url
    return this.#send(
      'GET',
      address,
      undefined,
      { Accept: 'application/json; charset=utf-8;', ...this.#bearer() },
      options,
    )
  }

  /** Address on the gateway for one of the logistics API; empty when `url` is no address. */
  GetControllerSSO(url: string): string {
    if (typeof url !== 'string') return ''
    const { UrlLogisticAPI, UrlGateway } = this.#app.config
    const moved = url.replace(UrlLogisticAPI, () => UrlGateway)
    const question = moved.indexOf('?')
    const path = question < 0 ? moved : moved.slice(0, question)
    const query = question < 0 ? '' : moved.slice(question + 1)
    const steps = path.split('/')
    if (steps.length > 1) steps[steps.length - 2] = 'AppofflineSSO'
    return steps.join('/') + (query ? '?' + query : '')
  }

  #gatewayAddress(url: string): string {
    const { strListUserNameSSOConfig, strListStoreSSOConfig, objUser, storeIDField } = this.#app.config
    const listed = [
      [strListUserNameSSOConfig, String(objUser.UserName)],
      [strListStoreSSOConfig, storeIDField],
    ].some(([list, id]) => list === ',-1,' || `,${list},`.includes(`,${id},`))
    return listed ? this.GetControllerSSO(url) : ''
  }

  async #throughGateway(
    method: string,
    url: string,
    data: string | undefined,
    accept: string,
    options?: RequestOptions,
  ) {
    const Guidgateway = this.#app.config.objUser.Guidgateway
    try {
      return await this.#send(method, url, data, { Accept: accept, ...(Guidgateway && { Guidgateway }) }, options)
    } catch (failed) {
      if (failed instanceof FailedRequest) this.CheckErrorToken(failed)
      throw failed
    }
  }

  /** A session that the gateway no longer knows has to sign in again in the online half. */
  CheckErrorToken(failed: FailedRequest): FailedRequest {
    const answer = failed.responseJSON as { error?: unknown; toastMessage?: string } | null | undefined
    if ([0, 401, 403].includes(failed.status) && answer?.error && answer.toastMessage === guidRefusal) {
      this.#app.device.webView.leaveFor(this.#app.config.UrlWebApps + '/#/login')
    }
    return failed
  }

  #bearer() {
    return { Authorization: 'Bearer ' + this.#app.config.LogisticAPIAuthenKey }
  }

  async #send(
    method: string,
    url: string,
    body: string | undefined,
    given: Record<string, string>,
    options: RequestOptions = {},
  ) {
    const headers = new Headers({ 'Content-Type': 'application/json', ...given })
    options.beforeSend?.(headers)
    const cancel = new AbortController()
    const giveUp = () => cancel.abort()
    const timer = setTimeout(giveUp, options.timeout || 120_000)
    const unwatch = options.inBackground ? () => {} : this.slow.watch(giveUp)
    let status = 0
    let text: string
    try {
      const reply = await this.#app.fetch(url, { method, headers, body, signal: cancel.signal })
      text = await reply.text()
      status = reply.status
    } catch {
      throw new FailedRequest(0, undefined, undefined, cancel.signal.aborted)
    } finally {
      clearTimeout(timer)
      unwatch()
    }
    const decoded = decode(text)
    if (decoded && ((status >= 200 && status < 300) || status === 304)) return decoded.value
    throw new FailedRequest(status, text, decoded?.value)
  }
}

function decode(text: string): { value: unknown } | null {
  try {
    return { value: readJson(text) }
  } catch {
    return null
  }
}
