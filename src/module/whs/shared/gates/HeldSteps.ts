import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { ServerSync, syncDone, type HeldStep, type ServerSyncRules } from './ServerSync'
import { checkingSync, type SyncGate } from './SyncGate'

/** The server may refuse a step as too early a moment before its count says that it is done. */
const answersMayDiffer = 1_000

export interface HeldStepRules<Step extends string> extends Pick<ServerSyncRules, 'every' | 'endless'> {
  /** What can be held, the most urgent first. Null resumes nothing: the worker is told to go on. */
  steps: Record<Step, (() => unknown) | null>
}

/**
 * Remembers the steps that had to wait for the phone's queue or the server's, and takes up the most urgent one when both
 * are done. The others stay held for the next wait.
 */
export class HeldSteps<Step extends string> extends ReactiveState {
  /** Shown by `SyncWaitPanel`. */
  readonly server: ServerSync
  readonly #app: App
  readonly #gate: SyncGate
  readonly #steps: HeldStepRules<Step>['steps']
  readonly #held = new Set<Step>()

  constructor(app: App, gate: SyncGate, { steps, every, endless }: HeldStepRules<Step>) {
    super()
    this.#app = app
    this.#gate = gate
    this.#steps = steps
    const factory = app.use(PickingProductFactory)
    this.server = new ServerSync(app, {
      count: () => factory.GetCountSyncMessageNonExecByUser({ strUsername: app.root.UserName }),
      execute: () => factory.SyncMessageNonExecByUser({ strUsername: app.root.UserName }),
      every,
      endless,
    })
  }

  /** The page shows only that it is waiting. */
  get Syncing(): boolean {
    return this.#gate.Syncing || this.server.Syncing
  }

  hold(step: Step): void {
    this.#held.add(step)
  }

  release(step: Step): void {
    this.#held.delete(step)
  }

  /** The gate of the phone's queue. When work waits there, `step` is held. */
  async queueEmpty(step?: Step): Promise<boolean> {
    if (await this.#gate.queueEmpty()) return true
    if (step && this.#gate.lstWarningSyncData.length > 0) this.hold(step)
    return false
  }

  /** The gate of the server's queue. When it is shut the wait begins, unless `refusal` words an unreadable count. */
  executed(refusal?: HeldStep['refusal']): Promise<boolean> {
    return this.#app.busy(this.server.executed({ resume: () => this.#resume(), refusal }), checkingSync)
  }

  /** For a `SyncGate` whose push goes on to the server's queue: `resume: () => held.pushed()`. */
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
    if (await this.executed()) this.#gate.repeatAfter(answersMayDiffer, () => this.#resume())
  }

  #resume(): void {
    const step = (Object.keys(this.#steps) as Step[]).find((name) => this.#held.delete(name))
    const run = step && this.#steps[step]
    if (run) run()
    else this.#app.alert(syncDone, 'success')
  }
}
