/** Lets a road leave out the pauses in which the app does nothing. */
export interface PageClock {
  /** A number that stays the same for as long as the app rests; null while it waits for a server or its database. */
  rest(): number | null
  /** Moves on to the end of the next pause, if the app has rested since `rest` gave this number. */
  skip(rest: number): void
  /** No pause of so many milliseconds or more ends for now. */
  heldFrom: number
  /** Ends those that would end by themselves, and the time in which what is new takes no tap. */
  endAnimations(): void
  /** Until `endAnimations`, taps come as fast as those of a thumb, however slow the machine is. Others take their time. */
  expectDoubleTap(): void
  /** The next tap comes so many milliseconds after the last one, once what the page shows by then isn't new any more. */
  expectSecondTap(after: number): void
  /** Where the thumb of the last tap hits it, should it come down again; null: it lies elsewhere. */
  underThumb(element: Element): { x: number; y: number } | null
  /** Since then no tap has pressed anything. */
  isTapRefused(): boolean
}

declare global {
  var pageClock: PageClock
}

/**
 * Runs in the page, before the app. Timers keep their order, and none is hurried while an answer is on its way, so no
 * time-out strikes that would not have struck anyway. Timers of more than ten seconds and the date are left alone.
 */
export function installPageClock(): void {
  const longestPause = 10_000
  /** Pixels between two taps at one place, so that no gap between two buttons is wide enough for a thumb. */
  const thumb = 15
  const start = window.setTimeout.bind(window)
  const stop = window.clearTimeout.bind(window)
  const pauses = new Map<number, { due: number; timer: number; run: () => void }>()
  let events = 0
  let underWay = 0

  function count(change: 1 | -1): void {
    underWay += change
    events++
  }

  Object.assign(window, {
    setTimeout(work: (...given: unknown[]) => void, ms = 0, ...given: unknown[]) {
      if (ms > longestPause) return start(work, ms, ...given)
      const run = () => {
        if (ms >= window.pageClock.heldFrom) return void (pauses.get(id)!.timer = start(run, 50))
        pauses.delete(id)
        events++
        work(...given)
      }
      const id = start(run, ms)
      pauses.set(id, { due: performance.now() + ms, timer: id, run })
      events++
      return id
    },
    clearTimeout(id: number) {
      stop(pauses.get(id)?.timer ?? id)
      pauses.delete(id)
    },
  })

  const answersAwaited: [owner: object | undefined, ...methods: string[]][] = [
    [window, 'fetch'],
    [Response.prototype, 'text', 'json', 'blob', 'arrayBuffer'],
    [window.ServiceWorkerContainer?.prototype, 'register'],
    [window.ServiceWorkerRegistration?.prototype, 'update'],
  ]
  for (const [owner, ...methods] of answersAwaited) {
    if (!owner) continue
    for (const method of methods) {
      const original = Reflect.get(owner, method) as (...given: unknown[]) => Promise<unknown>
      Reflect.set(owner, method, function (this: unknown, ...given: unknown[]) {
        count(1)
        return original.apply(this, given).finally(() => count(-1))
      })
    }
  }

  window.Worker = class extends Worker {
    constructor(...given: ConstructorParameters<typeof Worker>) {
      super(...given)
      this.addEventListener('message', ({ data }) => data.id > 0 && count(-1))
    }

    override postMessage(request: { id: number }): void {
      if (request.id > 0) count(1)
      super.postMessage(request)
    }
  }

  // A hand that comes from elsewhere has taken its time. The browser also tells of moves when only the page has moved.
  let place = ''
  function moved({ clientX, clientY }: PointerEvent) {
    if (place !== (place = `${clientX} ${clientY}`)) window.pageClock.endAnimations()
  }
  window.addEventListener('pointermove', moved, true)

  /** So many milliseconds later than by the machine's clock are taps. */
  let ahead = 0
  /** When they are instead, and how much later each further one is. */
  let handTime: { now: number; pace: number } | undefined
  const ownTime = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp')!.get!
  Object.defineProperty(MouseEvent.prototype, 'timeStamp', {
    get(this: MouseEvent) {
      return handTime?.now ?? (ownTime.call(this) as number) + ahead
    },
  })
  function tapped() {
    if (handTime) handTime.now += handTime.pace
    else ahead += longestPause
  }
  window.addEventListener('pointerdown', tapped, true)
  const { animate } = Element.prototype
  Element.prototype.animate = function (frames, options) {
    return animate.call(this, frames, handTime ? longestPause : options)
  }

  /** The last click that the app has let through to its page. */
  let last = { x: 0, y: 0, at: 0 }
  let isRefused: boolean | undefined
  window.addEventListener('click', () => (isRefused ??= true), true)
  document.addEventListener(
    'click',
    ({ clientX: x, clientY: y, timeStamp: at }) => {
      last = { x, y, at }
      isRefused = false
    },
    true,
  )

  window.pageClock = {
    heldFrom: Infinity,
    rest: () => (underWay > 0 ? null : events),
    skip(rest) {
      if (rest !== events) return
      const inOrder = [...pauses.values()].sort((one, other) => one.due - other.due)
      const now = performance.now()
      const leftOut = Math.max(0, (inOrder[0]?.due ?? now) - now)
      for (const pause of inOrder) {
        stop(pause.timer)
        pause.due -= leftOut
        pause.timer = start(pause.run, pause.due - now)
      }
    },
    expectDoubleTap: () => void (handTime = { now: performance.now() + (ahead += longestPause), pace: 100 }),
    expectSecondTap(after) {
      window.pageClock.endAnimations()
      handTime = { now: last.at + after, pace: 0 }
    },
    underThumb(element) {
      const { left, right, top, bottom } = element.getBoundingClientRect()
      const x = Math.min(Math.max(last.x, left + 1), right - 1)
      const y = Math.min(Math.max(last.y, top + 1), bottom - 1)
      const isHit = Math.hypot(x - last.x, y - last.y) < thumb && element.contains(document.elementFromPoint(x, y))
      return isHit ? { x, y } : null
    },
    isTapRefused: () => isRefused ?? false,
    endAnimations() {
      handTime = isRefused = undefined
      for (const animation of document.getAnimations()) {
        if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish()
      }
    },
  }
}
