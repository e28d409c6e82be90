import { watch } from 'vue'

/**
 * Keeps how many pages of its list a page has shown, in `history.state.pages`, for a step back to this visit of it. The
 * number only grows: the page may be left again before all of them have come, and one may fail.
 */
export function keepPages(list: { readonly pages: number }): void {
  watch(
    () => list.pages,
    (pages) => history.replaceState({ ...history.state, pages: Math.max(pages, history.state.pages ?? 1) }, ''),
  )
}
