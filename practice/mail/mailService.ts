import type { Hono } from 'hono'
import { mailOperations } from '@/module/email/shared/mailOperations'
import type { WebServiceOperation } from '@/services/servers/webServices'
import { webService } from '../operations'

type Answering<Row> =
  Row extends WebServiceOperation<infer Fields, infer Answer> ? (fields: Fields) => Answer | null : never

/** Declares operations of the mail service, by the app's own names for them and with their fields and answers. */
export function mailService(routes: Hono) {
  return <Name extends keyof typeof mailOperations>(
    name: Name,
    answer: Answering<(typeof mailOperations)[Name]>,
  ): void => {
    const { path, take } = mailOperations[name]
    const isRecord = take === 'd' || name === 'GetReportMenuByUser'
    webService<never>(routes, '/mobile' + path, isRecord ? 'record' : 'text', answer)
  }
}
