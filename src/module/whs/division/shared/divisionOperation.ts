import { asRefusal, wifiText } from '@/app/failures'
import type { WebServiceOperation } from '@/services/servers/webServices'

export interface DivisionReply<Result = never> {
  IsError?: boolean
  Message?: string
  Result?: Result
}

/** A row of the web services that know the division of goods: no auth string, and without an answer it rejects. */
export function divisionOperation<Fields, Answer>(
  server: 'UrlMobileService' | 'UrlMobileLocalService',
  path: string,
  caption: string,
): WebServiceOperation<Fields, Answer> {
  const noAnswer = { rejectWith: asRefusal(wifiText) }
  return { server, path, caption, auth: false, alwaysBody: true, take: 'json', onEmpty: noAnswer, onFailure: noAnswer }
}
