import type { KeyValueStore } from '@/device/storage/keyValueStore'

/** Where the record of somebody waits who isn't at work on this phone. */
export const waitingKey = (key: string, owner: string) => `${key} of ${owner}`
const ownerKey = (key: string) => `${key} owner`

/**
 * Gives a record to its owner alone. The record of whoever wrote last stands under the key that earlier releases and the
 * online half know, with its owner's name in a key beside; the former owner's waits under a key of its own.
 */
export class PersonalStore implements KeyValueStore {
  constructor(
    private readonly plain: KeyValueStore,
    /** Names the user; undefined while nobody is signed in. */
    private readonly user: () => string | undefined,
    /** Whose the records are that name no owner. */
    private readonly formerUser: string,
  ) {}

  getItem(key: string): string | null {
    const user = this.user()
    if (!user) return null
    return this.plain.getItem(waitingKey(key, user)) ?? (this.#ownerOf(key) === user ? this.plain.getItem(key) : null)
  }

  /** Whichever step finds no more room, both records can be read as they were. */
  setItem(key: string, value: string): void {
    const user = this.user() ?? ''
    const owner = this.#ownerOf(key)
    if (owner !== user) {
      const theirs = this.plain.getItem(key)
      if (theirs !== null && this.plain.getItem(waitingKey(key, owner)) === null)
        this.plain.setItem(waitingKey(key, owner), theirs)
      // No value stands under another one's name for a moment.
      this.plain.removeItem(key)
      this.plain.setItem(ownerKey(key), user)
    }
    this.plain.setItem(key, value)
    this.plain.removeItem(waitingKey(key, user))
  }

  removeItem(key: string): void {
    const user = this.user() ?? ''
    if (this.#ownerOf(key) === user) this.plain.removeItem(key)
    this.plain.removeItem(waitingKey(key, user))
  }

  #ownerOf(key: string): string {
    return this.plain.getItem(ownerKey(key)) ?? this.formerUser
  }
}
