import type { Phone } from '@tests/support/Phone'

export interface Visit {
  path: string
  /** A text by which the page is known to be there. */
  shown: string
}

/** Goes to and fro between two pages; gives the nodes and listeners that are alive after that, in the document or not. */
export async function leftAfterVisits(phone: Phone, count: number, page: Visit, home: Visit) {
  const browser = await phone.page.context().newCDPSession(phone.page)
  // How long they take doesn't matter here.
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  for (let visit = 0; visit < count; visit++) {
    for (const { path, shown } of [page, home])
      await phone.page.evaluate(([path, shown]) => stopwatch.visit(path, shown), [path, shown] as const)
  }
  const alive = async () => {
    await browser.send('HeapProfiler.collectGarbage')
    const { nodes, jsEventListeners: listeners } = await browser.send('Memory.getDOMCounters')
    return { nodes, listeners }
  }
  // What is still under way at one look, such as a request or the loading bar, is not left behind.
  const looks = []
  for (let look = 0; look < 5; look++) looks.push(await phone.page.waitForTimeout(200).then(alive))

  return {
    nodes: Math.min(...looks.map(({ nodes }) => nodes)),
    listeners: Math.min(...looks.map(({ listeners }) => listeners)),
  }
}
