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
