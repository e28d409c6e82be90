import { expect } from 'vitest'

/** The step at which a screen stands, with the data of that step. Fails when it stands at another one. */
export function stepAt<Step extends { at: string }, At extends Step['at']>(
  { step }: { step: Step },
  at: At,
): Step & { at: At } {
  expect(step.at).toBe(at)
  return step as Step & { at: At }
}
