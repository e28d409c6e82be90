/** What `make` gives, made when it is first asked for and then kept. After a failure the next caller has it made again. */
export function kept<Made>(make: () => Promise<Made>): () => Promise<Made> {
  let made: Promise<Made> | undefined
  return () =>
    (made ??= make().catch((reason) => {
      made = undefined
      throw reason
    }))
}
