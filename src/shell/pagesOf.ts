import type { Router } from 'vue-router'
import type { Pages } from '@/app/pages'

export function pagesOf(router: Router): Pages {
  const { history } = router.options
  const place = () => Number(history.state.position)
  /** Of the open page, in the browser's history. */
  let openPlace = 0
  /** The page before is on its way. */
  let isGoingBack = false
  router.beforeEach(() => void (isGoingBack = place() < openPlace))
  router.afterEach((_to, _from, failure) => {
    isGoingBack = false
    if (!failure) openPlace = place()
  })
  router.onError(() => void (isGoingBack = false))
  const pages: Pages = {
    open: (path) => void router.push(path),
    replace: (path) => void router.replace(path),
    mayLeave: async () => (await pages.leaveQuestion?.()) ?? true,
    async back(otherwise) {
      // Who asks once more still means that one.
      if (isGoingBack) return
      if (history.state.back) router.back()
      else if (otherwise) pages.replace(otherwise)
      // The router asks the open page only on the way to another one. Before place 0 lies nothing at all.
      else if (place() > 0 && (await pages.mayLeave())) router.back()
    },
  }
  return pages
}
