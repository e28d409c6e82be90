import { mkdirSync, writeFileSync } from 'node:fs'
import { serverPaths } from '../deployment/settings'
import type { Switch } from '../guide/Guide'
import { toggle } from '../guide/switches'
import { logistics, webService } from '../operations'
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
/** The store's print box: where it answers, its one printer, and what it asks of those who print. */
const box = { path: '/box/', printer: 'lp1', key: 'practice-box' }

/** The printers of the practice warehouse: paper is a file. */
export class Printers {
  readonly names = ['Máy in kho A', 'Máy in kho B', 'Máy in đang tắt']
  /** Files, the first one first. */
  readonly printed: string[] = []

  /** The store has a print box, whose printer is offered in place of the others. */
  hasBox = false

  get boxSwitch(): Switch {
    return toggle('Kho có máy in Linux', this.hasBox, (isOn) => (this.hasBox = isOn))
  }

  /** Answers as the print service does. */
  print(printer: string, paper: Paper): string {
    if (!this.names.includes(printer) || printer === 'Máy in đang tắt') return `Invalid printer: ${printer}`
    this.write(paper)
    return 'succeed'
  }

  write({ Name, Content }: Paper): void {
    const file = `${folder}/${Name.replace(/\W/g, '')}.html`
    mkdirSync(folder, { recursive: true })
    writeFileSync(file, Content)
    this.printed.push(file)
  }
}

/** The print service on the warehouse's network, and the store's print box. */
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

    logistics(routes, 'GetPrintByLinux', 'text', (_fields, _session, origin) => {
      const printer = {
        PRINTERNAME: 'Máy in Linux cửa xuất',
        PRINTERSHORTNAME: box.printer,
        IPPRINTER: origin + box.path,
      }
      return { IsError: false, lstLinuxPrint: printers.hasBox ? [printer] : [] }
    })
    logistics<{ strData: string }>(routes, 'ConvertDataPrintLinux', 'record', ({ strData }) => ({
      Success: true,
      Data: (JSON.parse(strData) as Paper[]).map((paper) => ({
        SECRETKEY: box.key,
        DOCTYPE: 'HTML',
        DATA: Buffer.from(JSON.stringify(paper)).toString('base64'),
      })),
    }))
    routes.post(box.path + 'printArr', async (c) => {
      const { apiSecretKey, printArr } = await c.req.json<{
        apiSecretKey: string
        printArr: { printerName: string; docData: string }[]
      }>()
      if (apiSecretKey !== box.key || printArr.some(({ printerName }) => printerName !== box.printer))
        return c.json({ responseCode: 1, responseMessage: 'Máy in từ chối lệnh in' })
      for (const { docData } of printArr) printers.write(JSON.parse(Buffer.from(docData, 'base64').toString()))
      return c.json({ responseCode: 0 })
    })
  },
}
