import { Globe, Package } from '@lucide/vue'
import type { Component } from 'vue'
import type { MenuItem } from '@/app/RootState'
import { pictureOf } from '../shared/pictureOf'

/** The picture that the item's class names. The server may name classes of any icon font: for an unknown one the route decides. */
export function menuIcon({ CSSClass, URL, IsOffline }: MenuItem): Component {
  return pictureOf(CSSClass) ?? (IsOffline ? (pictureOf(URL) ?? Package) : Globe)
}
