import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { SingleWrite } from '@/services/servers/SingleWrite'
import type { Write } from '@/services/servers/submit'
import type { ShownDevice } from './ShownDevice'

/** One way to change the shown device. After a change it is read again, since the server decides its status. */
export abstract class DeviceChange extends Part {
  readonly #write: SingleWrite

  constructor(
    app: App,
    protected readonly device: ShownDevice,
    private readonly reload: () => Promise<void>,
  ) {
    super(app)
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
