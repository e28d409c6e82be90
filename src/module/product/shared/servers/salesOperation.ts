import { webOperation, type WebServiceOperation } from '@/services/servers/webServices'

export const erp = '/ERP/Wendo.asmx/'
export const catalogue = '/Common/Search.asmx/'

/** A row of the sales counter's services: signed, and null for an empty reply or a failure unless `own` says otherwise. */
export function salesOperation<Fields, Answer>(
  path: string,
  take: 'd' | 'json' | 'reply',
  caption: string,
  own: Partial<WebServiceOperation<Fields, Answer>> = {},
) {
  return webOperation<Fields, Answer>({ path, auth: true, take, caption, onEmpty: 'null', onFailure: 'null', ...own })
}
