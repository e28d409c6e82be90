import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { Part } from '@/app/Part'
import { zorviOTG } from '@/services/phone/serial/zorviOTG'

export interface LinkRules {
  heard: (frame: string) => void
  /** A text could not be sent. */
  lost: () => void
}

/** The cable to the controller of the lights. That it is gone shows only at the next text that is sent. */
export class LightLink extends Part {
  /** From a failed write until the link is open again. */
  IsConnectError = false
  readonly #port = new zorviOTG(this.app)
  readonly #rules: LinkRules

  constructor(app: App, rules: LinkRules) {
    super(app)
    this.#rules = rules
  }

  /** True when it is open. */
  async connect(): Promise<boolean> {
    const tell = (error: unknown) => this.app.alert(failureText(error))
    try {
      await this.app.busy(this.#port.connect(this.#rules.heard, tell), 'Đang kết nối với đèn…')
    } catch (error) {
      tell(error)
      return false
    }
    this.IsConnectError = false
    return true
  }

  /** True when the text has left. */
  async TransferData(text: string): Promise<boolean> {
    try {
      return await this.#port.writeData(text)
    } catch (error) {
      this.#rules.lost()
      this.IsConnectError = true
      this.app.alert('Mất kết nối với đèn LED!!! Lỗi truyền data: ' + failureText(error))
      return false
    }
  }
}
