import { Part } from '@/app/Part'
import { submit, type Write } from './submit'

/** Lets one write run at a time, so that a second tap never books twice. */
export class SingleWrite extends Part {
  /** From the tap, a question included, until the answer. */
  isRunning = false

  /** True when the server has booked it. While another runs nothing is sent. */
  async submit(write: Write): Promise<boolean> {
    if (this.isRunning) return false
    this.isRunning = true
    try {
      return await submit(this.app, write)
    } finally {
      this.isRunning = false
    }
  }
}
