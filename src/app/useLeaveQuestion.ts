import { onBeforeUnmount } from 'vue'
import { onBeforeRouteLeave, onBeforeRouteUpdate } from 'vue-router'
import { joined } from '@/lib/joined'
import { useApp } from './useScreen'

/**
 * `mayLeave` asks, once, before the page that calls this is left: for another page, from a menu for the online half, or
 * for a new release of the app.
 */
export function useLeaveQuestion(mayLeave: () => Promise<boolean>): void {
  const { pages } = useApp()
  const ask = joined(mayLeave)
  pages.leaveQuestion = ask
  onBeforeRouteLeave(ask)
  // The page of another order replaces this one too. Back on its own address after a "no", this one isn't left.
  onBeforeRouteUpdate((to, from) => to.fullPath === from.fullPath || ask())
  onBeforeUnmount(() => delete pages.leaveQuestion)
}
