/** `work`, one run at a time: who calls while it runs gets the outcome of that run. */
export function joined<Outcome>(work: () => Promise<Outcome>): () => Promise<Outcome> {
  let running: Promise<Outcome> | undefined
  return () =>
    (running ??= work().finally(() => {
      running = undefined
    }))
}
