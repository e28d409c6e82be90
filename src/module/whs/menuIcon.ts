import type { MenuItem } from '@/app/RootState'

/** Pictures by what stands in a tool's route; the first that fits. */
const pictures = { addproduct: '📥', shelf: '🗄️', online: '🧺', preparation: '🎁', divide: '🥬', error: '💡', picking: '🛒' }

export function menuIcon({ URL, IsOffline }: MenuItem): string {
  if (!IsOffline) return '🌐'
  const route = URL.toLowerCase()
  return Object.entries(pictures).find(([part]) => route.includes(part))?.[1] ?? '📦'
}
