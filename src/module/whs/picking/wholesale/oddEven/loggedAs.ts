import { failureText } from '@/app/failures'
import type { ServerLog } from '@/module/whs/shared/serverLog/serverLog'

/** Words the failure of a step for the picker, in its own text if no other is given, and logs it at the server under that. */
export function loggedAs(log: ServerLog, step: string, given?: string): (failure: unknown) => string {
  return (failure) => {
    const text = given ?? failureText(failure)
    log(text, failure, step)
    return text
  }
}
