import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { SingleWrite } from '@/services/servers/SingleWrite'
import type { Write } from '@/services/servers/submit'
import type { ShownDevice } from './ShownDevice'

/** One way to change the shown device. It is read again whatever comes, since the server decides its status. */
export abstract class DeviceChange extends Part {
  readonly #write = new SingleWrite(this.app)

  constructor(
    app: App,
    protected readonly device: ShownDevice,
  ) {
    super(app)
  }

  get isWriting(): boolean {
    return this.#write.isRunning
  }

  /** True when the server has it. Until then what was entered stays. `isShown`: the device, as it was just read, has it. */
  protected change(write: Write, isShown: () => boolean): Promise<boolean> {
    const isDone = async () => ((await this.device.loadInfo()) ? isShown() : undefined)
    return this.#write.submit({ ...write, isDone })
  }
}
