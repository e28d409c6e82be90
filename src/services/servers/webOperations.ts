import type { WebServiceOperation } from './webServices'

/** The web services that more than one feature asks. */
export const servicePaths = {
  /** Sales, stock and store deliveries. */
  erp: '/ERP/Wendo.asmx/',
  /** Mail, the staff directory and the stores' reports. */
  staffWork: '/Pelqa/Pelqa.asmx/',
  catalogue: '/Common/Search.asmx/',
  system: '/Common/SystemSvc.asmx/',
}

/** What a row, or every row of a table, does otherwise than usual. */
export type OwnRules<Answer = never> = Partial<Omit<WebServiceOperation<never, Answer>, 'path' | 'take' | 'types'>>

/**
 * Words the rows of the service at `path`: `erpOperation<{ iStoreId: number }, Store>('GetStoreByID', 'd', caption)`.
 * The usual row goes with the auth string, and gives null for an empty reply or a failure.
 */
export function operationsAt(path: string, common: OwnRules = {}) {
  return <Fields, Answer>(
    name: string,
    take: WebServiceOperation<Fields, Answer>['take'],
    caption?: string,
    own?: OwnRules<Answer>,
  ): WebServiceOperation<Fields, Answer> => ({
    path: path + name,
    auth: true,
    take,
    caption,
    onEmpty: 'null',
    onFailure: 'null',
    ...common,
    ...own,
  })
}

/** The caller gets `answer` for an empty reply and for a failure alike. */
export function withoutAnswer<Answer>(answer: Answer): OwnRules<Answer> {
  return { onEmpty: { answer }, onFailure: { answer } }
}

export const erpOperation = operationsAt(servicePaths.erp)
export const staffWorkOperation = operationsAt(servicePaths.staffWork)
export const catalogueOperation = operationsAt(servicePaths.catalogue)
export const systemOperation = operationsAt(servicePaths.system)
