import type { Device } from '@/device/Device'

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
