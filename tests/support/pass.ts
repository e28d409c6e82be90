import { vi } from 'vitest'

/** Lets fake time pass; what databases and servers do takes real time, and gets it. */
export async function pass(ms = 0): Promise<void> {
  await vi.advanceTimersByTimeAsync(ms)
  for (let turn = 0; turn < 30; turn++) await new Promise(setImmediate)
}

/** Waits for what a screen started by itself. No fake time passes. */
export async function passUntil(reached: () => unknown): Promise<void> {
  const end = performance.now() + 20_000
  while (!reached()) {
    if (performance.now() > end) throw new Error(`Waited in vain for ${reached}`)
    await pass()
  }
}

/** Waits until a step that makes pauses has ended, or is held at the gate. Fake time passes meanwhile. */
export async function settled<Result>(step: Promise<Result>): Promise<Result | undefined> {
  let ended = false
  const watched = step.finally(() => (ended = true))
  watched.catch(() => {})
  for (let ms = 0; !ended && ms < 5_000; ms += 10) await pass(10)
  return ended ? watched : undefined
}

/** The gate looks again, as it does each second, and the step that it lets through goes on. */
export async function nextTry(): Promise<void> {
  await pass(1_000)
  await pass(1)
}
