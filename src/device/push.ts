/** Registration with the device's push service. It calls the app back through global functions. */
export interface Push {
  /** `options` are those of the platform, the names of the callbacks among them. Rejects when there is no push service. */
  register(options: Record<string, unknown>): Promise<unknown>
  /** Short sound of a notification. */
  beep(times: number): void
  /** Plays a sound that came with a notification. */
  play(sound: string): void
  /** Number on the app's icon, where the push service keeps it. */
  setBadge(count: number): void
}
