import type { App } from '@/app/App'
import type { SessionRecord, StoreInfo } from '@/app/SessionRecord'
import { Cache_CurrentUser, Cache_Imposible, Cache_ImposibledMenu, Cache_StoreInfo } from '@/app/storageKeys'
import { DeviceFiles } from '../phone/files/DeviceFiles'
import { OnlineApp } from './OnlineApp'

/** Another member of staff whose name the user works under. */
export interface ImpersonationRecord {
  fullname: string
  username: string
  /** Account name of who chose to; records of older releases don't have it. */
  madeBy?: string
}

/** The signed-in user. The online half writes the record into a file; the app reads it at every start. */
export class Session {
  constructor(readonly app: App) {}

  /** Takes the session file over. False, and on to the online half where that can be reached, when there is no user. */
  async ReadContentFile(path: string): Promise<boolean> {
    const { app } = this
    const text = await app.use(DeviceFiles).ReadContentFile(path)
    const record = this.#parse(text)
    if (record) {
      app.root.globals = record
      app.root.lstAddProductLocation = record.lstAddProductLocation ?? ''
      this.save()
      app.root.STOREINFO = app.root.globals.STOREINFO ?? null
    }
    if (record?.currentUser) return true
    if (record || app.root.IsOnline) app.use(OnlineApp).open()
    return false
  }

  #parse(text: string | null): SessionRecord | null {
    if (!text) return null
    try {
      const record: unknown = JSON.parse(text)
      if (record && typeof record === 'object') return record
    } catch (error) {
      this.app.errorLog.AddErrorLocal('Lỗi đọc phiên đăng nhập - Session.ReadContentFile', String(error), '')
    }
    return null
  }

  /** Keeps the record as it is now for the parts that read it back. */
  save(): void {
    this.app.$localstorage.setObject(Cache_CurrentUser, this.app.root.globals)
  }

  /** What the user chose on this device holds on: the store, and the person worked for. Only in memory. */
  applyChoices(): void {
    const { root, $localstorage } = this.app
    const user = root.globals?.currentUser
    if (!user) return
    const store = $localstorage.getObject<StoreInfo>(Cache_StoreInfo)
    if (store) user.storeid = store.storeIDField
    const other = $localstorage.getObject<ImpersonationRecord>(Cache_Imposible)
    if (other?.madeBy && other.madeBy !== user.UserName) {
      $localstorage.remove(Cache_Imposible)
    } else if (other) {
      root.Imposibled = true
      root.Imposible_Fullname = other.fullname
      user.username = other.username
    }
    root.FullName = root.Imposible_Fullname || user.FullName
  }

  /** From the next start on the user works under their own name again. */
  forgetImpersonation(): void {
    this.app.$localstorage.remove(Cache_Imposible)
    this.app.$localstorage.remove(Cache_ImposibledMenu)
  }
}
