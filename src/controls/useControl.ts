import { nextTick, onBeforeUnmount } from 'vue'
import { useApp } from '@/app/useScreen'

/** App and timers of a control. They go silent with it, so that no late answer reaches a page that has moved on. */
export function useControl() {
  const app = useApp().forPage()
  const { life } = app
  onBeforeUnmount(() => app.leave())
  return {
    app,
    life,
    /** Runs `tell` once the values just bound have arrived everywhere, and before the next key. */
    afterUpdate(tell: () => void): void {
      void life.hold(nextTick()).then(tell)
    },
  }
}
