import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import type { OfflineAppController } from '@/module/offlineapp/engine/OfflineAppController'
import { ServerSync, syncDone, type Refusal, type ServerSyncRules } from './ServerSync'
import { checkingSync, SyncGate, type SyncGateRules } from './SyncGate'

/** The server may refuse a step as too early a moment before its count says that it is done. */
const answersMayDiffer = 1_000

export interface HeldStepRules<Step extends string> extends Omit<ServerSyncRules & SyncGateRules, 'resume'> {
  /** What can be held, the most urgent first. Null resumes nothing: the worker is told to go on. */
  steps: Record<Step, (() => unknown) | null>
}

/**
 * The gates of the phone's queue and of the server's. Remembers the steps that had to wait at either, and takes up the most
 * urgent one when both are done. The others stay held for the next wait.
 */
export class HeldSteps<Step extends string> extends Part {
  /** Shown by `PendingMessagesDialog`. */
  readonly gate: SyncGate
  /** Shown by `SyncWaitPanel`. */
  readonly server: ServerSync
  readonly #steps: HeldStepRules<Step>['steps']
  readonly #held = new Set<Step>()

  /** Without `afterPush` the dialog shows the push. Only such a push goes on to the server's queue. */
  constructor(app: App, engine: OfflineAppController, rules: HeldStepRules<Step>) {
    super(app)
    const { steps, every, endless, afterPush = 'recountInDialog', ...texts } = rules
    const resume = afterPush === 'recountInDialog' ? () => this.pushed() : undefined
    this.#steps = steps
    this.gate = new SyncGate(app, engine, { ...texts, afterPush, resume })
    this.server = new ServerSync(app, { every, endless, resume: () => this.#resume() })
  }

  /** The page shows only that it is waiting. */
  get Syncing(): boolean {
    return this.gate.Syncing || this.server.Syncing
  }

  hold(step: Step): void {
    this.#held.add(step)
  }

  release(step: Step): void {
    this.#held.delete(step)
  }

  /** The gate of the phone's queue. When work waits there, `step` is held. */
  async queueEmpty(step?: Step): Promise<boolean> {
    if (await this.gate.queueEmpty()) return true
    if (step && this.gate.lstWarningSyncData.length > 0) this.hold(step)
    return false
  }

  /** The gate of the server's queue. When it is shut the wait begins, unless `refusal` words an unreadable count. */
  executed(refusal?: Refusal): Promise<boolean> {
    return this.app.busy(this.server.executed(refusal), checkingSync)
  }

  /** Both gates, for a step that the worker repeats after a wait. */
  async upToDate(refusal?: Refusal): Promise<boolean> {
    return (await this.queueEmpty()) && this.executed(refusal)
  }

  /** The phone's queue is empty: what is held goes on as soon as the server is done. */
  async pushed(): Promise<void> {
    if (await this.executed()) this.#resume()
  }

  /** For a step that only the gate starts: at once when the server is done, else after the wait. */
  whenExecuted(step: Step): Promise<void> {
    this.hold(step)
    return this.pushed()
  }

  /** The server answered `step` with "NONEXEC". */
  async notExecuted(step: Step): Promise<void> {
    this.hold(step)
    if (await this.executed()) this.gate.repeatAfter(answersMayDiffer, () => this.#resume())
  }

  #resume(): void {
    const step = (Object.keys(this.#steps) as Step[]).find((name) => this.#held.delete(name))
    const run = step && this.#steps[step]
    if (run) run()
    else this.app.alert(syncDone, 'success')
  }
}
