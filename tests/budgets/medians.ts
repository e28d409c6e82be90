/**
 * The median of each figure that a round gives. A round takes one sample of every side, so that whatever else the
 * machine does meets them all alike. The first rounds, in which code is still being compiled, don't count.
 */
export async function medians<Name extends string>(
  { warmUp, counted }: { warmUp: number; counted: number },
  round: (index: number) => Promise<Record<Name, number>>,
): Promise<Record<Name, number>> {
  const rounds: Record<Name, number>[] = []
  for (let index = 0; index < warmUp + counted; index++) rounds.push(await round(index))
  const median = (name: Name) =>
    rounds
      .slice(warmUp)
      .map((figures) => figures[name])
      .sort((one, other) => one - other)[Math.floor(counted / 2)]!
  const names = Object.keys(rounds[0]!) as Name[]
  return Object.fromEntries(names.map((name) => [name, median(name)])) as Record<Name, number>
}
