import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'

/** Words the failure of a step for the picker, and writes it into the server's log under the same text. */
export function loggedAs(log: ServerLog, step: string, text: string): (failure: unknown) => string {
  return (failure) => {
    log(text, failure, step)
    return text
  }
}
