import type { Locator, Page } from 'playwright-core'

/** A box by the words in it: the caption of one for scans, the placeholder of any other. */
export function textBox(page: Page, words: string | RegExp): Locator {
  return page.getByLabel(words).and(page.locator('[data-for-scans]')).or(page.getByPlaceholder(words))
}
