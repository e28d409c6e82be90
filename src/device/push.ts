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
  /** Takes away the notifications that the device still shows. */
  clear(): void
}

/** Beeps last and pause for this many seconds. */
const beepLength = 0.15

/** A browser can't be pushed to without the key of a push server, so there is no service here. */
export const browserPush: Push = {
  register: () => Promise.reject('Không có dịch vụ thông báo đẩy'),

  beep(times) {
    const sound = new AudioContext()
    for (let beep = 0; beep < times; beep++) {
      const tone = new OscillatorNode(sound, { frequency: 880 })
      tone.connect(sound.destination)
      tone.start(2 * beep * beepLength)
      tone.stop((2 * beep + 1) * beepLength)
    }
    // Also when the browser kept it silent because nobody has touched the page yet.
    setTimeout(() => void sound.close(), 2 * times * beepLength * 1000 + 500)
  },

  play: (sound) => void new Audio(sound).play().catch(() => {}),
  setBadge: (count) => void navigator.setAppBadge?.(count).catch(() => {}),
  clear: () => {},
}
