import type { App } from '@/app/App'
import type { SessionRecord } from '@/app/SessionRecord'
import { Cache_CurrentUser, Cache_Imposible } from '@/app/storageKeys'
import { readJson } from '@/lib/readJson'
import { DeviceFiles } from '../phone/files/DeviceFiles'
import { DeliveryTokenFile } from './DeliveryTokenFile'
import { KeptMenus } from './KeptMenus'
import { OnlineApp } from './OnlineApp'
import { PersonalRecords } from './PersonalRecords'
import { SellingStore } from './SellingStore'

/** Another member of staff whose name the user works under. */
export interface ImpersonationRecord {
  fullname: string
  username: string
}

/** The signed-in user. The online half writes the record into a file; the app reads it at every start. */
export class Session {
  /** Made before the first session is taken over: it asks who was signed in until then. */
  readonly #records: PersonalRecords

  constructor(readonly app: App) {
    this.#records = app.use(PersonalRecords)
  }

  /**
   * Takes the session file over. False when there is no user, and on to the online half: without a network only after a
   * file that could be read.
   */
  async ReadContentFile(path: string): Promise<boolean> {
    const { app } = this
    const text = await app.use(DeviceFiles).ReadContentFile(path)
    const record = this.#parse(text)
    if (record) {
      app.root.lstAddProductLocation = record.lstAddProductLocation ?? ''
      await this.become(record)
    }
    if (record?.currentUser) return true
    if (record || app.root.IsOnline) app.use(OnlineApp).open()
    return false
  }

  #parse(text: string | null): SessionRecord | null {
    if (!text) return null
    try {
      const record = readJson(text)
      if (record && typeof record === 'object') return record
    } catch {
      // The error itself quotes the record, which is full of secrets.
      this.app.errorLog.AddErrorLocal('Lỗi đọc phiên đăng nhập - Session.ReadContentFile', '', '')
    }
    return null
  }

  /** The session is this record's from now on. No other user gets the former one's menu, or token for the delivery service. */
  async become(record: SessionRecord): Promise<void> {
    const { root, $localstorage } = this.app
    const before = $localstorage.getObject<SessionRecord>(Cache_CurrentUser)?.currentUser
    root.globals = record
    this.save()
    if (before?.UserName === record.currentUser?.UserName) return
    this.#forgetMenu()
    await this.app.use(DeliveryTokenFile).remove()
  }

  /** Nobody is signed in any more. */
  async end(): Promise<void> {
    const forgotten = this.become({})
    this.app.$localstorage.remove(Cache_CurrentUser)
    await forgotten
  }

  /** Takes the user's tokens off the phone. The open page works on with its session until it is left. */
  async forgetTokens(): Promise<void> {
    // First: if the file can't be removed, the error log needs the session's record.
    await this.app.use(DeliveryTokenFile).remove()
    this.app.$localstorage.remove(Cache_CurrentUser)
  }

  /** Keeps the record as it is now for the parts that read it back. */
  save(): void {
    this.app.$localstorage.setObject(Cache_CurrentUser, this.app.root.globals)
  }

  /** What the user chose on this device holds on: the store, and the person worked for. Only in memory. */
  applyChoices(): void {
    const { root } = this.app
    if (!root.user) return
    this.app.use(SellingStore).restore()
    const other = this.actsAs
    root.Imposibled = other !== null
    root.Imposible_Fullname = other?.fullname ?? ''
    if (other) root.user.username = other.username
    root.FullName = root.Imposible_Fullname || root.user.FullName
  }

  /** Whom the user acts as. */
  get actsAs(): ImpersonationRecord | null {
    return this.#records.getObject(Cache_Imposible)
  }

  set actsAs(other: ImpersonationRecord) {
    this.#records.setObject(Cache_Imposible, other)
    this.#forgetRights()
  }

  /** From the next start on the user works under their own name again. */
  forgetImpersonation(): void {
    if (this.actsAs) this.#forgetRights()
    this.#records.remove(Cache_Imposible)
    this.app.use(KeptMenus).forgetImpersonation()
  }

  /** Another person acts: what the one before might do is unknown again, until `Rights` has asked. */
  #forgetRights(): void {
    this.#forgetMenu()
    this.app.use(KeptMenus).forgetRows()
    if (this.app.root.user) delete this.app.root.user.Permission
    this.save()
  }

  #forgetMenu(): void {
    Object.assign(this.app.root, { lstERPMenu: [], lstQOMBMenu: [], isPosRight: undefined })
  }
}
