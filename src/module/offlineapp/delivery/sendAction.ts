import type { App } from '@/app/App'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { isJudged } from './authAPIService'
import { DeliveryNevraFactory } from './DeliveryNevraFactory'
import type { DeliveryAction, DeliverySaleOrder } from './DeliverySaleOrder'

/** unjudged: the network or the user's session is at fault, not the action; or the user is another than who did it. */
export type Outcome = 'accepted' | 'unjudged' | { refusal: unknown }

/** Sends one action of an order. */
export async function sendAction(app: App, { driver }: DeliverySaleOrder, action: DeliveryAction): Promise<Outcome> {
  const isOwn = app.use(PersonalRecords).isOwn(driver)
  try {
    await post(app.use(DeliveryNevraFactory), action)
    return 'accepted'
  } catch (answer) {
    return isOwn && isJudged(answer) ? { refusal: answer } : 'unjudged'
  }
}

/** Notes on an action that the service refused it. */
export function countRefusal(action: DeliveryAction, refusal: unknown): void {
  action.countError = (action.countError ?? 0) + 1
  action.errorMsg = [...(action.errorMsg ?? []), refusal]
}

function post(factory: DeliveryNevraFactory, action: DeliveryAction): Promise<unknown> {
  switch (action.ActionName) {
    case 'DeliveryUpdateStatus':
      return factory.DeliveryUpdateStatus(action)
    case 'RatingDelivery':
      return factory.DeliveryTutorialRating(action)
    case 'DeliverySavePoint':
      return factory.DeliverySavePoint(action)
    default:
      return Promise.reject(`no operation for ${String(action.ActionName)}`)
  }
}
