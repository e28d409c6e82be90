import { failureText, networkText, unreadableText } from '@/app/failures'
import { endedSessionText, RefusedSession } from './authAPIService'

/** Why a step of the delivery run failed, in words. A call that nobody answered fails without a reason. */
export function reasonText(reason: unknown): string {
  if (reason === undefined) return networkText
  if (reason instanceof RefusedSession) return reasonText(reason.answer)
  return failureText(reason) || JSON.stringify(reason)
}

/** The service has said no. Any other failure leaves open what it did. */
export function isRefusal(reason: unknown): boolean {
  return reason !== undefined && failureText(reason) !== unreadableText
}

/**
 * The same work, failing with the text that the driver reads: the step's name and the reason. An ended session is no
 * step's fault.
 */
export function failsAs<Outcome>(name: string, work: Promise<Outcome>): Promise<Outcome> {
  return work.catch((reason) => {
    const text = reasonText(reason)
    throw text === endedSessionText ? text : `${name}: ${text}`
  })
}
