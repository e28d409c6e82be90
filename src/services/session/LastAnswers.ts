import type { App } from '@/app/App'

/** How long the server may be silent before its last answer serves. */
const patience = 3_000

/** When the server gave the answer that serves; never: there is none. */
export type Answered = 'now' | 'before' | 'never'

/**
 * What the server told a user last about their store. It serves until the server answers again, so that a dead zone takes
 * no tool away. The phone keeps one answer to each question, of whoever asked last.
 */
export class LastAnswers {
  constructor(readonly app: App) {}

  /**
   * Gives `take` the answer to `request` whenever it comes, and the last one while the server is silent. Resolves with the
   * first that was taken. Rejects when there is none, and with whatever `take` throws at a new one, which isn't kept then.
   */
  async ask<Reply>(
    question: string,
    request: Promise<Reply>,
    take: (reply: Reply) => void,
    wait = patience,
  ): Promise<'now' | 'before'> {
    const { $localstorage, life } = this.app
    const owner = this.#owner
    const taken = request.then((reply): 'now' => {
      // Somebody else may work by now.
      if (owner === this.#owner) {
        take(reply)
        $localstorage.setObject(question, { owner, reply })
      }
      return 'now'
    })
    const failed = taken.then(
      () => false,
      () => true,
    )
    const isSilent = this.last(question) !== null && (await Promise.race([failed, life.wait(wait).then(() => true)]))
    // Another request may have got a newer one by now.
    const reply = isSilent && this.last<Reply>(question)
    if (!reply) return taken
    taken.catch(() => {})
    take(reply)
    return 'before'
  }

  /** Null when the server has never answered this user in this store. */
  last<Reply>(question: string): Reply | null {
    const kept = this.app.$localstorage.getObject<{ owner: string; reply: Reply }>(question)
    return kept?.owner === this.#owner ? kept.reply : null
  }

  get #owner(): string {
    const { user, globals } = this.app.root
    return `${user?.UserName} in ${globals?.STOREINFO?.storeIDField}`
  }
}
