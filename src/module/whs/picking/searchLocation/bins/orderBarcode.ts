import type { OrderEntry } from '../job/HeldOrders'

/** What a printed order says: "SO2619000101-1-M,N". */
export interface OrderBarcode {
  code: string
  /** Null when the barcode names none. */
  printType: number | null
  zones: string
}

/** Null for a text of fewer than three parts. */
export function readOrderBarcode(text: string): OrderBarcode | null {
  const [code, type, zones] = text.split('-')
  if (zones === undefined) return null
  const printType = Number.parseInt(type!, 10)
  return { code: code!.trim(), printType: Number.isNaN(printType) ? null : printType, zones }
}

/** Orders of different print types lie in different parts of the warehouse; type 3 goes with all. */
export function goTogether(held: number | null, scanned: number | null): boolean {
  return held === 3 || scanned === 3 || (held !== null && held === scanned)
}

/** The print type that the first of these orders with a barcode has set. */
export function printTypeOf(entries: OrderEntry[]): number | null {
  const printed = entries.find(({ printType }) => printType !== -1)
  return printed ? printed.printType : 1
}
