import { mkdirSync, writeFileSync } from 'node:fs'
import { serverPaths } from '../deployment/settings'
import { webService } from '../operations'
import type { PracticeArea } from '../PracticeArea'

/** One document for the print service. */
export interface Paper {
  /** Letters and digits. */
  Name: string
  PaperSize: string
  /** HTML. */
  Content: string
}

const folder = '.cache/prints'

/** The printers of the practice warehouse: paper is a file. */
export class Printers {
  readonly names = ['Máy in kho A', 'Máy in kho B', 'Máy in đang tắt']
  /** Files, the first one first. */
  readonly printed: string[] = []

  /** Answers as the print service does. */
  print(printer: string, { Name, Content }: Paper): string {
    if (!this.names.includes(printer) || printer === 'Máy in đang tắt') return `Invalid printer: ${printer}`
    const file = `${folder}/${Name.replace(/\W/g, '')}.html`
    mkdirSync(folder, { recursive: true })
    writeFileSync(file, Content)
    this.printed.push(file)
    return 'succeed'
  }
}

/** The print service on the warehouse's network. */
export const printing: PracticeArea = {
  routes(routes, world) {
    const printers = world.use(Printers)
    webService<{ strData: string; lstPrinter: { PrinterName: string }[] }>(
      routes,
      serverPaths.print + '/PrinterService/PrinterSvc.asmx/Print',
      'record',
      ({ strData, lstPrinter }) => {
        const answers = (JSON.parse(strData) as Paper[]).flatMap((paper) =>
          lstPrinter.map(({ PrinterName }) => printers.print(PrinterName, paper)),
        )
        return answers.find((answer) => answer !== 'succeed') ?? 'succeed'
      },
    )
  },
}
