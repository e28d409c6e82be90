export interface Network {
  /** "wifi", "4g", … ; "none" without a network, "unknown" when the device can't tell. */
  type(): string
}

/** A device that can't tell counts as one without. */
export function hasNetwork(network: Network): boolean {
  return !['none', 'unknown'].includes(network.type())
}

/** The parts of it that TypeScript doesn't know. */
interface Connection {
  type?: string
  effectiveType?: string
}

export async function browserNetwork(): Promise<Network> {
  const { connection } = navigator as { connection?: Connection }
  // A computer without any network is "offline" for the browser, also when the app's servers run on that very computer.
  const servedHere =
    !navigator.onLine &&
    (await fetch('.', { method: 'HEAD' }).then(
      () => true,
      () => false,
    ))
  return {
    type() {
      if (!navigator.onLine && !servedHere) return 'none'
      return connection?.type === 'wifi' ? 'wifi' : (connection?.effectiveType ?? 'online')
    },
  }
}
