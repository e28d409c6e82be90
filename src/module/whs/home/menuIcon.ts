import {
  Apple,
  Archive,
  Forklift,
  Gift,
  Globe,
  Lightbulb,
  Mic,
  Package,
  ShoppingBasket,
  ShoppingCart,
} from '@lucide/vue'
import type { Component } from 'vue'
import type { MenuItem } from '@/app/RootState'

/** Pictures by what stands in a tool's route; the first that fits. */
const pictures: [string, Component][] = [
  ['addproduct', Forklift],
  ['shelf', Archive],
  ['online', ShoppingBasket],
  ['preparation', Gift],
  ['divide', Apple],
  ['error', Lightbulb],
  ['voice', Mic],
  ['picking', ShoppingCart],
]

export function menuIcon({ URL, IsOffline }: MenuItem): Component {
  if (!IsOffline) return Globe
  const route = URL.toLowerCase()
  return pictures.find(([part]) => route.includes(part))?.[1] ?? Package
}
