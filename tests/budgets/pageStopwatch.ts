import type { Statement } from '@/device/database/database'
import type { Request } from '@/device/database/databaseWorker'

/**
 * Times what a worker waits for, in milliseconds: from an action until the frame that shows the text `shown` is painted.
 * The time for which the finished page only waits for that frame to begin is left out: it would hide the work.
 */
export interface PageStopwatch {
  /** From the first key of a code, which is typed with its Enter into the box that has the focus. */
  scan(code: string, shown: string): Promise<number>
  press(button: string, shown: string): Promise<number>
  open(path: string, shown: string): Promise<number>
  /** The same where the time doesn't matter. */
  visit(path: string, shown: string): Promise<unknown>
  /** How much of the last action a server took to begin its answers. */
  serverTime(): number
  /** The last transaction that queued work once more, straight in the database's worker and with no page to show. */
  transaction(): Promise<number>
}

declare global {
  var stopwatch: PageStopwatch
}

/** Runs in the page. */
export function installStopwatch(): void {
  const nextTask = () =>
    new Promise<void>((resolve) => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(port1.close())
      port2.postMessage(null)
    })
  const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(() => resolve(performance.now())))
  // A dialog lies above the cover.
  const isCovered = () => document.querySelector('.cover') && !document.querySelector('dialog:modal')
  const shows = (text: string) => !isCovered() && document.body.textContent.includes(text)

  /** What came before is not this action's work. */
  async function comeToRest(pause = 300): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve, pause))
    pageClock.endAnimations()
    await nextFrame()
    await nextTask()
  }

  async function time(act: () => unknown, shown: string, pause?: number): Promise<number> {
    await comeToRest(pause)
    if (shows(shown)) throw new Error(`"${shown}" is there before the action`)
    performance.clearResourceTimings()
    const painted = new Promise<number>((resolve, reject) => {
      const giveUp = setTimeout(
        () => reject(new Error(`Waited in vain for "${shown}": ${document.body.innerText}`)),
        60_000,
      )
      new MutationObserver(async (_, observer) => {
        if (!shows(shown)) return
        observer.disconnect()
        clearTimeout(giveUp)
        // This timer comes after those that the action has set.
        let idleSince = Infinity
        setTimeout(() => (idleSince = performance.now()))
        const frameBegan = await nextFrame()
        const idle = Math.max(0, frameBegan - idleSince)
        await nextTask()
        resolve(performance.now() - idle)
      }).observe(document.body, { childList: true, characterData: true, subtree: true })
    })
    const began = performance.now()
    await act()
    return (await painted) - began
  }

  async function type(code: string): Promise<void> {
    const send = (event: Event) => document.activeElement!.dispatchEvent(event)
    const like = { bubbles: true, cancelable: true }
    for (const key of code) {
      send(new KeyboardEvent('keydown', { key, ...like }))
      send(new InputEvent('beforeinput', { inputType: 'insertText', data: key, ...like }))
      document.execCommand('insertText', false, key)
      // The page has its say after each key, but no frame comes between them: how many would is a matter of chance.
      for (let turn = 0; turn < 10; turn++) await Promise.resolve()
    }
    send(new KeyboardEvent('keydown', { key: 'Enter', ...like }))
  }

  let queued: [database: string, statements: Statement[]]
  const queuesMessage = ({ sql }: Statement) => /INSERT INTO OFFLINE_SYNC_MESSAGEPUSH\b/.test(sql)
  const { postMessage } = Worker.prototype
  Worker.prototype.postMessage = function (request: Request) {
    const given = request.given as typeof queued
    if (request.operation === 'batch' && given[1].some(queuesMessage)) queued = given
    postMessage.call(this, request)
  }

  window.stopwatch = {
    scan: (code, shown) => time(() => type(code), shown),
    press(name, shown) {
      const button = [...document.querySelectorAll('button')].find((one) => one.textContent.trim() === name)!
      return time(() => button.click(), shown)
    },
    open: (path, shown) => time(() => (location.hash = path), shown),
    visit: (path, shown) => time(() => (location.hash = path), shown, 0),
    serverTime: () =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ initiatorType }) => initiatorType === 'fetch')
        .reduce((sum, { requestStart, responseStart }) => sum + responseStart - requestStart, 0),
    async transaction() {
      const [database, statements] = queued
      // Its messages make room for themselves. One that has been sent meanwhile is known to the server by its ID.
      const removals = statements.filter(queuesMessage).flatMap(({ values }) => [
        { sql: 'DELETE FROM OFFLINE_SYNC_MESSAGEPUSH WHERE ID = ?', values: [values![0]] },
        { sql: 'DELETE FROM OFFLINE_SYNC_MESSAGEPUSHDETAIL WHERE TRANID = ?', values: [values![0]] },
      ])
      await pageDatabase.ask('batch', database, removals)
      await comeToRest()
      const began = performance.now()
      await pageDatabase.ask('batch', database, statements)
      return performance.now() - began
    },
  }
}
