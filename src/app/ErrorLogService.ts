import { internetServer } from '@/device/internetServer'
import { hasNetwork } from '@/device/network'
import type { App } from './App'
import { Secrets } from './Secrets'
import type { SessionRecord } from './SessionRecord'
import { Cache_AppVersion, Cache_CurrentUser, Cache_Errorlog } from './storageKeys'

/** One failure, as it is kept and uploaded. Absent values are left out. */
export interface ErrorLogData {
  storeIDField?: number | string
  errorCaptionField: string
  errorContentField?: string
  iPErrorField: string
  actionErrorField: string
  projectIDField: number
  isFixField: boolean
  moduleNameField: string
  createdUserField?: string
  paraContentField?: string
}

const mostOfOneCaption = 10
/** More would fill local storage, which the work in progress needs too. */
const mostRecords = 500
const mostCharacters = 500_000
const longestText = 4096
const longestPause = 3_600_000
const probeAgainAfter = 10_000

/**
 * The app-wide record of failures, kept in local storage. Each failure also asks whether the internet can still
 * be reached, which drives `IsOnline` and the offline banner.
 */
export class ErrorLogService {
  readonly #app: App
  readonly #moduleName: string
  #missedProbes = 0
  #probeAgain: ReturnType<typeof setTimeout> | undefined
  /** How many records, from the oldest on, are on their way to the server. */
  #leaving = 0

  constructor(app: App) {
    this.#app = app
    this.#moduleName = 'Mobile App - Wendo version: ' + app.$localstorage.get(Cache_AppVersion)
  }

  /** Queues one record. Never throws. */
  AddErrorLocal(caption: string, content: string | undefined, parameters: string | undefined): void {
    if (this.#app.root.OSId !== 3) void this.#probe()
    const user = this.#app.$localstorage.getObject<SessionRecord>(Cache_CurrentUser)?.currentUser
    if (!user) return
    this.#store([
      ...this.#queue(),
      {
        storeIDField: user.storeid,
        errorCaptionField: this.#keepable(caption),
        errorContentField: content && this.#keepable(content),
        iPErrorField: '',
        actionErrorField: '',
        projectIDField: 12,
        isFixField: false,
        moduleNameField: this.#moduleName,
        createdUserField: user.username,
        paraContentField: parameters && this.#keepable(parameters),
      },
    ])
  }

  /** Uploads records; true when the server has them. What it answers says nothing. */
  AddErrorLog(lstErrLog: ErrorLogData[]): Promise<boolean> {
    const url = this.#app.config.UrlVersion + '/Common/SystemSvc.asmx/AddErrorLog'
    // An older release may have kept some of them with their secrets.
    const body = this.#app.use(Secrets).hide(JSON.stringify({ lstErrLog }))
    return this.#app.http.PostDataAjax(url, body, { inBackground: true }).then(
      () => true,
      () => false,
    )
  }

  /**
   * Uploads the queue from now on, first after `timeout` milliseconds. Records leave it once the server has them. A
   * server that doesn't know the operation is asked ever more seldom.
   */
  AddErrorToDB(timeout: number): void {
    setTimeout(async () => {
      // The former app kept all that it ever logged.
      const records = this.#store(this.#queue())
      this.#leaving = records.length
      const areTaken = records.length > 0 && (await this.AddErrorLog(records))
      if (areTaken) this.#store(this.#queue().slice(this.#leaving))
      this.#leaving = 0
      this.AddErrorToDB(Math.min(areTaken ? timeout + 5000 : 2 * timeout, longestPause))
    }, timeout)
  }

  /** Does without its records while `write` looks for room. Of those that were in its way, the older half stays out. */
  giveWayTo(write: () => void): void {
    const records = this.#queue()
    let most = mostRecords
    this.#app.savedStorage.remove(Cache_Errorlog)
    try {
      write()
      most = Math.ceil(records.length / 2)
    } finally {
      this.#store(records, most)
    }
  }

  /** Not longer than local storage can bear. */
  #keepable(text: string): string {
    return this.#app.use(Secrets).hide(text).slice(0, longestText)
  }

  #queue(): ErrorLogData[] {
    return this.#app.savedStorage.getObject<ErrorLogData[]>(Cache_Errorlog) ?? []
  }

  /** Keeps the newest records that there is room for, and gives them. */
  #store(records: ErrorLogData[], most = mostRecords): ErrorLogData[] {
    let kept = newestOfEach(records).slice(-most)
    while (!this.#fits(kept)) kept = kept.slice(Math.ceil(kept.length / 4))
    this.#leaving = records.slice(0, this.#leaving).filter((record) => kept.includes(record)).length
    return kept
  }

  #fits(records: ErrorLogData[]): boolean {
    if (records.length > 0 && JSON.stringify(records).length > mostCharacters) return false
    try {
      this.#app.savedStorage.setObject(Cache_Errorlog, records)
      return true
    } catch {
      return records.length === 0
    }
  }

  async #probe(): Promise<void> {
    const { root, device, settings } = this.#app
    const server = internetServer(settings.internetCheckHost)
    const answer = await device.native.exec('InternetChecker', 'CheckInternet', [server]).catch(() => null)
    root.IsOnline = answer === 'OK'
    if (root.IsOnline) return this.#app.popups.turnOff('networkoffline')
    this.#app.popups.turnOn('networkoffline')
    this.#probeLater()
    if (answer !== null && ++this.#missedProbes === 1) {
      this.AddErrorLocal('Lỗi không có internet', '', JSON.stringify({ type: device.network.type() }))
    }
  }

  /** One missed probe must not keep the queue of a phone with good Wi-Fi waiting until the next failure. */
  #probeLater(): void {
    clearTimeout(this.#probeAgain)
    this.#probeAgain = setTimeout(() => {
      if (this.#app.root.IsOnline) return
      if (hasNetwork(this.#app.device.network)) void this.#probe()
      else this.#probeLater()
    }, probeAgainAfter)
  }
}

/** The newest ten of each caption: an outage adds a record each second, and would leave no other. */
function newestOfEach(records: ErrorLogData[]): ErrorLogData[] {
  const counts = new Map<string, number>()
  const isKept = ({ errorCaptionField: caption }: ErrorLogData) => {
    counts.set(caption, (counts.get(caption) ?? 0) + 1)
    return counts.get(caption)! <= mostOfOneCaption
  }
  return records.toReversed().filter(isKept).toReversed()
}
