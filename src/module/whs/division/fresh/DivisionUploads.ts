import { reactive } from 'vue'
import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { joined } from '@/lib/joined'
import { failed } from '@/services/servers/failed'
import { DivideProductFreshFactory, type DivisionLine } from './DivideProductFreshFactory'
import { isOfEarlierShift, type StoredLine } from './storedLine'

const slots = Array.from({ length: 100 }, (_, number) => `lstSync_${number}`)
/** Between two requests. */
const pause = 500
const longestRest = 60_000

/** Earlier versions didn't store who confirmed the line. It then goes in the name of whoever is signed in. */
type ConfirmedLine = StoredLine & { username?: string }

/** A line that the server doesn't have yet. */
export interface Upload {
  line: ConfirmedLine
  /** Why the server hasn't taken it; absent while it hasn't refused. */
  refusal?: string
  /** Still refused after its shift, as when its division was made anew. Where no slot is free, a new line takes this one's. */
  givesWay?: boolean
  /** After the latest try, in milliseconds. Each is twice as long as the one before. */
  rest: number
  isResting: boolean
}

const newUpload = (line: ConfirmedLine): Upload => ({ line, rest: pause, isResting: false })

/**
 * Confirmed lines on their way to the server, each in a slot of local storage until it is accepted. None waits for
 * another. A service, so that they are sent whichever page is open.
 */
export class DivisionUploads {
  /** By slot. */
  readonly waiting = reactive(new Map<string, Upload>())
  /** Lines on which the server is deciding. A newer value of one isn't sent before the answer has come. */
  readonly #asked = new Set<number>()

  constructor(readonly app: App) {
    for (const slot of slots) {
      const line = app.savedStorage.getObject<ConfirmedLine>(slot)
      if (line) this.waiting.set(slot, newUpload(line))
    }
    void this.#run()
  }

  /** Stores the line, in place of an older value that still waits. False when the slots or the storage are full. */
  put(line: DivisionLine): boolean {
    const { savedStorage, root } = this.app
    // Earlier versions may have stored several values of one line.
    const [own, ...older] = slots.filter(
      (one) => this.waiting.get(one)?.line.productdevisiondetailid === line.productdevisiondetailid,
    )
    const free = slots.find((one) => !this.waiting.has(one))
    const slot = own ?? free ?? slots.find((one) => this.waiting.get(one)!.givesWay)
    if (!slot) return false
    const confirmed = { ...line, username: root.UserName, storedAt: Date.now() }
    try {
      savedStorage.setObject(slot, confirmed)
    } catch {
      return false
    }
    this.waiting.set(slot, newUpload(confirmed))
    for (const other of older) this.#free(other)
    void this.#run()
    return true
  }

  readonly #run = joined(async () => {
    while (this.waiting.size > 0) {
      if (this.app.root.IsOnline) this.#sendNext()
      await this.app.life.wait(pause)
    }
  })

  /** What was tried least goes first. */
  #sendNext(): void {
    const isDue = ({ line, isResting }: Upload) =>
      !isResting && !this.#asked.has(line.productdevisiondetailid) && this.#userOf(line)
    const [next] = [...this.waiting]
      .filter(([, upload]) => isDue(upload))
      .sort(([, one], [, other]) => one.rest - other.rest)
    if (next) void this.#ProductdivisionDetailUpdate(...next)
  }

  async #ProductdivisionDetailUpdate(slot: string, upload: Upload): Promise<void> {
    const { productdevisiondetailid: id, realquantity } = upload.line
    const request = this.app.use(DivideProductFreshFactory).ProductdivisionDetailUpdate({
      PRODUCTDEVISIONDETAILID: id,
      REALDIVQUANTITY: realquantity,
      username: this.#userOf(upload.line)!,
    })
    this.#asked.add(id)
    const reply = await request
    this.#asked.delete(id)
    // The answer is for an older value.
    if (this.waiting.get(slot) !== upload) return
    if (reply && reply !== failed && !reply.IsError) return this.#free(slot)
    if (reply && reply !== failed) {
      upload.refusal = failureText(reply)
      upload.givesWay = isOfEarlierShift(upload.line)
    }
    upload.isResting = true
    upload.rest = Math.min(2 * upload.rest, longestRest)
    this.app.life.after(upload.rest, () => (upload.isResting = false))
  }

  #userOf({ username }: ConfirmedLine): string | undefined {
    return username ?? this.app.root.user?.UserName
  }

  #free(slot: string): void {
    this.waiting.delete(slot)
    this.app.savedStorage.remove(slot)
  }
}
