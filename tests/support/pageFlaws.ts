import axe from 'axe-core'
import type { Page } from 'playwright-core'

/** What would trouble a worker on the page as it is now: sideways overflow, and whatever `axe-core` finds serious. */
export async function pageFlaws(page: Page): Promise<string[]> {
  await page.evaluate(() => pageClock.endAnimations())
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  return [...(await page.evaluate(overflows, page.viewportSize()!.width)), ...(await page.evaluate(seriousFindings))]
}

/** A phone widens its window to fit a page that is too wide, so the screen's own width has to be given. */
function overflows(screenWidth: number): string[] {
  const scrollsSideways = (element: Element) =>
    /auto|scroll/.test(getComputedStyle(element).overflowX) && element.scrollWidth > element.clientWidth + 1
  const named = (element: Element) => element.outerHTML.slice(0, 120)
  const all = [...document.body.querySelectorAll('*')]
  const flaws = all.filter(scrollsSideways).map((element) => `scrolls sideways: ${named(element)}`)
  if (document.documentElement.scrollWidth <= screenWidth) return flaws
  const sticksOut = all.findLast((element) => element.getBoundingClientRect().right > screenWidth)
  return [...flaws, `wider than the screen: ${sticksOut ? named(sticksOut) : 'a text'}`]
}

async function seriousFindings(): Promise<string[]> {
  // A control that is half scrolled under the pinned actions, or a pinned scan box, would count as too small.
  const unpinned = new CSSStyleSheet()
  unpinned.replaceSync('#app :is(.actions, .awaited-scan) { position: static }')
  document.adoptedStyleSheets.push(unpinned)
  const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({
    resultTypes: ['violations'],
    rules: { 'label-content-name-mismatch': { enabled: true }, 'target-size': { enabled: true } },
  })
  document.adoptedStyleSheets.pop()
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
}
