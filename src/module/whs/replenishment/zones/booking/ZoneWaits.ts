import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { HeldSteps } from '@/module/whs/shared/gates/HeldSteps'
import { queueUnreadable, toldAndLogged } from '@/module/whs/shared/gates/SyncGate'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'

interface WaitRules {
  /** Follows a wait that a put has begun. */
  returnPallet: () => unknown
  /** Follows every other wait, also one whose product was left meanwhile. */
  loadAreas: () => unknown
  /** The queue can't be read before the areas are loaded. */
  areasBlocked: (why: string) => void
  log: ServerLog
}

/** The waits for the phone's queue and the server's, and what each of them ends in. */
export class ZoneWaits extends Part {
  readonly held: HeldSteps<'resume'>
  #isAfterPut = false

  constructor(app: App, engine: OfflineAppController, { returnPallet, loadAreas, areasBlocked, log }: WaitRules) {
    super(app)
    this.held = new HeldSteps(app, engine, {
      steps: { resume: () => (this.#isAfterPut ? returnPallet() : loadAreas()) },
      every: 500,
      endless: false,
      unreadable: (reason, during) =>
        during === 'step' && !this.#isAfterPut ? areasBlocked(queueUnreadable) : toldAndLogged(app, log)(reason),
    })
  }

  beforeAreas(): Promise<boolean> {
    return this.held.queueEmpty('resume')
  }

  /** True when the server has executed all at once. */
  afterPut(): Promise<boolean> {
    this.#isAfterPut = true
    this.held.hold('resume')
    return this.held.upToDate()
  }

  productLeft(): void {
    this.#isAfterPut = false
  }
}
