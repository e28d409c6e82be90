import type { App } from '@/app/App'

/** How long the server may be silent before its last answer serves. */
const patience = 3_000

/** When the server gave the answer that serves; never: there is none. */
export type Answered = 'now' | 'before' | 'never'

/** The questions, by storage key, and whom an answer serves in its store. */
const serves = { Cache_WHSStoreGROVIGet: 'everybody', Cache_LoadMenuMobileApp: 'the user who asked' } as const
type Question = keyof typeof serves

/**
 * What the server told last about a store. It serves until the server answers again, so that a dead zone takes no tool
 * away. The phone keeps one answer to each question, that of whoever asked last.
 */
export class LastAnswers {
  constructor(readonly app: App) {}

  /**
   * Gives `take` the answer to `request` whenever it comes, and the last one while the server is silent. Resolves with the
   * first that was taken. Rejects when there is none, and with whatever `take` throws at a new one, which isn't kept then.
   */
  async ask<Reply>(
    question: Question,
    request: Promise<Reply>,
    take: (reply: Reply) => void,
    wait = patience,
  ): Promise<'now' | 'before'> {
    const { $localstorage, life } = this.app
    const owner = this.#ownerOf(question)
    const taken = request.then((reply): 'now' => {
      // Somebody else may work by now.
      if (owner === this.#ownerOf(question)) {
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

  /** Null when the server has never answered for this store, or this user in it. */
  last<Reply>(question: Question): Reply | null {
    const kept = this.app.$localstorage.getObject<{ owner: string; reply: Reply }>(question)
    return kept?.owner === this.#ownerOf(question) ? kept.reply : null
  }

  #ownerOf(question: Question): string {
    const { user, globals } = this.app.root
    const store = String(globals?.STOREINFO?.storeIDField)
    return serves[question] === 'everybody' ? store : `${user?.UserName} in ${store}`
  }
}
