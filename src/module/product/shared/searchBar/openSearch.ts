import type { App } from '@/app/App'
import type { DebouncedSearch } from '@/controls/search/DebouncedSearch'

/** Enter in a box that suggests products: the page of all that its text finds. */
export async function openSearch<Row>(
  app: App,
  search: DebouncedSearch<Row>,
  mayLeave = () => Promise.resolve(true),
): Promise<void> {
  const keyword = search.text.trim()
  if (keyword.length < 2 || !(await mayLeave())) return
  search.close()
  app.pages.open(`/search/${encodeURIComponent(keyword)}/page/0`)
}
