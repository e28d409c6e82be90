import { failureText, networkText } from '@/app/failures'
import { RefusedSession } from './authAPIService'

/** Why a step of the delivery run failed, in words. A call that nobody answered fails without a reason. */
export function reasonText(reason: unknown): string {
  if (reason === undefined) return networkText
  if (reason instanceof RefusedSession) return reasonText(reason.answer)
  return failureText(reason) || JSON.stringify(reason)
}

/** The same work, failing with the text that the driver reads: the step's name and the reason. */
export function failsAs<Outcome>(name: string, work: Promise<Outcome>): Promise<Outcome> {
  return work.catch((reason) => {
    throw `${name}: ${reasonText(reason)}`
  })
}
