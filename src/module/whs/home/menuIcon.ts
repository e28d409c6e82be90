import {
  Apple,
  Archive,
  ClipboardList,
  Forklift,
  Gift,
  Globe,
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
import type { MenuItem } from '@/app/RootState'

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

/** The picture that the item's class names. The server may name classes of any icon font: for an unknown one the route decides. */
export function menuIcon({ CSSClass, URL, IsOffline }: MenuItem): Component {
  return pictureOf(CSSClass ?? '') ?? (IsOffline ? (pictureOf(URL) ?? Package) : Globe)
}

function pictureOf(name: string): Component | undefined {
  return pictures.find(([words]) => words.test(name.toLowerCase()))?.[1]
}
