import type { Device } from '@/device/Device'
import type { MemoryDevice } from './memoryDevice'

/** What a write is told when a test lets it fail. */
export const diskFull = 'database or disk is full'

/** A write that queues work for the server, of the warehouse or of a delivery. */
export const queuesWork = /INTO OFFLINE_SYNC_MESSAGEPUSH|UPDATE LSM_DELIVERY_JSON/i

/** From now on nothing more can be kept in local storage. */
export function fillLocalStorage({ localStorage }: Pick<Device, 'localStorage'>): void {
  localStorage.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
}

/** From now on local storage has no room for a character more than it holds. */
export function limitLocalStorage({ localStorage }: MemoryDevice): void {
  const { content, setItem } = localStorage
  const size = () => JSON.stringify(content).length
  const limit = size()
  localStorage.setItem = (key, value) => {
    const before = content[key]
    setItem(key, value)
    if (size() <= limit) return
    if (before === undefined) delete content[key]
    else content[key] = before
    throw new DOMException('full', 'QuotaExceededError')
  }
}
