/** Why there is nothing to install, or why an installation failed. Code 2: the content is the newest already. */
export interface UpdateError {
  code: number
  description: string
}

/** Replaces the page's own files on the device, only when the app asks for it. */
export interface ContentUpdates {
  /** Looks for a newer release. Null: one has been fetched and waits to be installed. */
  fetch(manifestAddress: string): Promise<UpdateError | null>
  /** Installs the release that waits. Null: done. A page that is replaced by the new release gets no answer any more. */
  install(): Promise<UpdateError | null>
}

const newest: UpdateError = { code: 2, description: 'Đang ở phiên bản mới nhất' }
const failed = (reason: unknown): UpdateError => ({ code: 1, description: `Không tải được phiên bản mới (${reason})` })
const unfinished = failed('tải chưa xong')

const installedLater: UpdateError = { code: 1, description: 'Phiên bản mới sẽ có ở lần mở ứng dụng sau' }

/** Milliseconds that a check may take. The rest of a slow download goes on, for the next check to find. */
const longestCheck = 10_000
/** Milliseconds for the old release to give way. The browser lets it first answer what the page has asked for. */
const longestChange = 10_000

/**
 * A service worker keeps the page's files on the device. It serves a release unchanged until the app installs the next
 * one; where that release comes from is the page's own address, not the manifest's.
 */
export const browserContentUpdates: ContentUpdates = {
  fetch: () =>
    Promise.race([
      findRelease().catch(failed),
      new Promise<UpdateError>((resolve) => setTimeout(() => resolve(failed('mạng chậm')), longestCheck)),
    ]),

  async install() {
    const registration = await navigator.serviceWorker?.getRegistration()
    // The release that waits would delete the files of a still newer one.
    if (registration?.installing) return unfinished
    const waiting = registration?.waiting
    if (!waiting) return newest
    return new Promise((resolve) => {
      const giveUp = setTimeout(() => {
        // Whenever it comes now, the page would be in the middle of a step.
        waiting.onstatechange = null
        resolve(installedLater)
      }, longestChange)
      waiting.onstatechange = () => {
        clearTimeout(giveUp)
        if (waiting.state === 'activated') location.reload()
        else if (waiting.state === 'redundant') resolve(failed('không cài đặt được'))
      }
      waiting.postMessage({ type: 'SKIP_WAITING' })
    })
  },
}

async function findRelease(): Promise<UpdateError | null> {
  // The development server has no service worker: its pages are always new.
  if (import.meta.env.DEV) return newest
  const registration = await navigator.serviceWorker.register('sw.js')
  if (!registration.active) return newest
  if (!registration.waiting) {
    await registration.update()
    const { installing } = registration
    if (installing) await new Promise((resolve) => installing.addEventListener('statechange', resolve, { once: true }))
    if (installing?.state === 'redundant') return unfinished
  }
  return registration.waiting ? null : newest
}
