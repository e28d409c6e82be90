import {
  Apple,
  Archive,
  ClipboardList,
  Forklift,
  Gift,
  Info,
  Lightbulb,
  Mic,
  Package,
  Printer,
  ScanBarcode,
  Search,
  ShoppingBasket,
  ShoppingCart,
  Truck,
} from '@lucide/vue'
import type { Component } from 'vue'

/** Pictures by the words that stand for them; the first that fits. */
const pictures: [RegExp, Component][] = [
  [/addproduct|forklift|dolly/, Forklift],
  [/shelf|archive/, Archive],
  [/online|basket/, ShoppingBasket],
  [/preparation|gift/, Gift],
  [/divide|apple/, Apple],
  [/error|bulb/, Lightbulb],
  [/voice|microphone/, Mic],
  [/picking|cart/, ShoppingCart],
  [/truck/, Truck],
  [/barcode|qrcode/, ScanBarcode],
  [/print/, Printer],
  [/search/, Search],
  [/list|tasks/, ClipboardList],
  [/box|cube/, Package],
  [/info/, Info],
]

/** For an icon that the server names, in the words of whatever icon font. */
export function pictureOf(name: string | null | undefined): Component | undefined {
  return pictures.find(([words]) => words.test((name ?? '').toLowerCase()))?.[1]
}
