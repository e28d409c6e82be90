import { vi } from 'vitest'

/** Lets fake time pass; what databases and servers do takes real time, and gets it. */
export async function pass(ms = 0): Promise<void> {
  await vi.advanceTimersByTimeAsync(ms)
  for (let turn = 0; turn < 30; turn++) await new Promise(setImmediate)
}
