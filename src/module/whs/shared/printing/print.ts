import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import type { LinuxPrinter } from '@/services/phone/StoreBox'

/** A printer behind a box of the store. */
export type BoxPrinter = LinuxPrinter & { IsPrintLinux: true }

/** A printer as it was chosen: by its name one of the print service, or one behind a box. */
export type Printer = string | BoxPrinter

/** Where papers come out that the app can't print. */
export const printAtPos = 'Vui lòng truy cập vào POS để in.'

export interface PrintTerms {
  /** What the worker reads when it is printed, and when it isn't for a reason without a text of its own. */
  printed: string
  failed: string
  /** Paper size whose documents the print service gets with `PaperOrientation` false. */
  unturned?: 'A4' | 'A5'
}

/** How one request to print ended, with the text for the worker. */
export interface PrintOutcome {
  isPrinted: boolean
  text: string
  /** Nothing says whether it came through. */
  isUnanswered?: boolean
}

/**
 * Prints documents, given as the JSON text of a list: on the print service each by a request of its own, all at once; on
 * a box together. One outcome for each request.
 */
export function print(app: App, documents: string, printer: Printer, terms: PrintTerms): Promise<PrintOutcome>[] {
  const factory = app.use(PickingProductFactory)
  if (typeof printer !== 'string') {
    const outcome = factory.PrintLinuxGROVI(documents, printer).then(
      ({ Success, ...reason }) => ({
        isPrinted: Success,
        text: Success ? terms.printed : failureText(reason) || terms.failed,
      }),
      (failure) => ({ isPrinted: false, text: failureText(failure), isUnanswered: true }),
    )
    return [outcome]
  }
  const records = reportRecords(documents)
  if (!records?.length) return [Promise.resolve({ isPrinted: false, text: terms.failed })]
  return records.map((document) => {
    const isUnturned = terms.unturned !== undefined && document.PaperSize === terms.unturned
    return factory.Print(isUnturned ? { ...document, PaperOrientation: false } : document, printer).then(
      (answer) => ({ isPrinted: answer === 'succeed', text: answerText(answer, terms) }),
      () => ({ isPrinted: false, text: `Không kết nối được máy in. ${printAtPos}`, isUnanswered: true }),
    )
  })
}

/**
 * Prints one paper after another, and stops at the first that fails. Of each paper's documents the print service gets only
 * the first.
 */
export async function printInTurn(
  app: App,
  papers: string[],
  printer: Printer,
  terms: PrintTerms,
): Promise<PrintOutcome> {
  for (const paper of papers) {
    const documents = typeof printer === 'string' ? JSON.stringify(reportRecords(paper)?.slice(0, 1) ?? []) : paper
    const outcome = await print(app, documents, printer, terms)[0]!
    if (!outcome.isPrinted) return outcome
  }
  return { isPrinted: true, text: terms.printed }
}

/** Undefined when the print data is no list of records. */
function reportRecords(documents: string): { PaperSize?: string }[] | undefined {
  try {
    const records: unknown = JSON.parse(documents)
    return Array.isArray(records) && records.every((record) => record instanceof Object) ? records : undefined
  } catch {
    return undefined
  }
}

/** What an answer of the print service means. */
function answerText(answer: string | undefined, { printed, failed }: PrintTerms): string {
  if (answer === 'succeed') return printed
  if (answer?.includes('Invalid printer')) return 'Không kết nối được với máy in'
  if (answer?.includes('CrystalReports')) return 'File CrystalReports bị lỗi'
  return failed
}

/** The documents of an answer, which names them by themselves or as the only entry of a list; empty when it has none. */
export function documentsOf(listObj: string | string[] | undefined): string {
  return (Array.isArray(listObj) ? listObj[0] : listObj) ?? ''
}
