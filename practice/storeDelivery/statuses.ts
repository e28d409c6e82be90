import type { StatusRow } from '@/module/delivery/shared/portal/rows'

/** Number, name, colour and the status that follows; after a finished delivery none does. */
const table: [number, string, string | null, number][] = [
  [1, 'Đơn mới', null, 0],
  [2, 'Chờ giao', '#92400e', 10],
  [10, 'Bắt đầu đi giao', '#0b57d0', 11],
  [11, 'Tới nhà khách', '#6d28d9', 3],
  [3, 'Đã giao xong', '#14702f', 0],
  [4, 'Đổi giờ giao', '#92400e', 10],
  [5, 'Khách không nghe máy', '#b91c1c', 10],
  [6, 'Khách hủy đơn', '#b91c1c', 0],
]

export const statuses: (StatusRow & { COLOR: string | null })[] = table.map(([STATUSID, STATUSNAME, COLOR, next]) => ({
  STATUSID,
  STATUSNAME,
  COLOR,
  NEXTSTATUSID: next,
  NEXTSTATUSNAME: table.find(([id]) => id === next)?.[1] ?? '',
  ISFINAL: Number(STATUSID === 3 || STATUSID === 6),
}))

/** What a driver may set beside the next step. */
export const otherStatuses = statuses
  .filter(({ STATUSID }) => [4, 5, 6].includes(STATUSID))
  .map(({ STATUSID, STATUSNAME }) => ({ STATUSID, STATUSNAME }))

export function statusOf(id: number) {
  return statuses.find(({ STATUSID }) => STATUSID === id)
}
