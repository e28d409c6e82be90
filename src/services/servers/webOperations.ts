import type { Readable, WebServiceOperation } from './webServices'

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
type OwnRules<Answer extends Readable = never> = Partial<
  Omit<WebServiceOperation<never, Answer>, 'path' | 'take' | 'types'>
>

/**
 * Words the rows of the service at `path`: `erpOperation<{ iStoreId: number }, Store>('GetStoreByID', 'd', caption)`.
 * The usual row goes with the auth string.
 */
export function operationsAt(path: string, common: OwnRules = {}) {
  return <Fields, Answer extends Readable>(
    name: string,
    take: WebServiceOperation<Fields, Answer>['take'],
    caption?: string,
    own?: OwnRules<Answer>,
  ): WebServiceOperation<Fields, Answer> => ({ path: path + name, auth: true, take, caption, ...common, ...own })
}

export const erpOperation = operationsAt(servicePaths.erp)
export const staffWorkOperation = operationsAt(servicePaths.staffWork)
export const catalogueOperation = operationsAt(servicePaths.catalogue)
export const systemOperation = operationsAt(servicePaths.system)
