import type { App } from '@/app/App'
import { ReactiveState } from '@/app/ReactiveState'
import { SingleWrite } from '@/services/servers/SingleWrite'
import type { Write } from '@/services/servers/submit'
import type { ShownDevice } from './ShownDevice'

/** One way to change the shown device. After a change it is read again, since the server decides its status. */
export abstract class DeviceChange extends ReactiveState {
  readonly #write: SingleWrite

  constructor(
    protected readonly app: App,
    protected readonly device: ShownDevice,
    private readonly reload: () => Promise<void>,
  ) {
    super()
    this.#write = new SingleWrite(app)
  }

  get isWriting(): boolean {
    return this.#write.isRunning
  }

  /** True when the server has booked it. */
  protected async change(write: Write): Promise<boolean> {
    const isDone = await this.#write.submit(write)
    if (isDone) await this.reload()
    return isDone
  }
}
