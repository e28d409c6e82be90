import { onBeforeUnmount } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { joined } from '@/lib/joined'
import { useApp } from './useScreen'

/** `mayLeave` asks, once, before the page that calls this is left: for another page, or from a menu for the online half. */
export function useLeaveQuestion(mayLeave: () => Promise<boolean>): void {
  const { pages } = useApp()
  pages.mayLeave = joined(mayLeave)
  onBeforeRouteLeave(pages.mayLeave)
  onBeforeUnmount(() => delete pages.mayLeave)
}
