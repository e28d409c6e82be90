/*
 * Checks the order in which menuIcon decides: a class that pictureOf knows wins, an offline item
 * then falls back to its route and last to a parcel, and an item of the online half gets the globe
 * without a look at its route.
 */
import { Forklift, Globe, Mic, Package, Truck } from '@lucide/vue'
import { expect, test } from 'vitest'
import type { MenuItem } from '@/app/RootState'
import { menuIcon } from './menuIcon'

test.each([
  ['the class, whatever the route', { CSSClass: 'fa fa-Truck', URL: 'voicepickingproduct', IsOffline: true }, Truck],
  ['the route for an unknown class', { CSSClass: 'icon-17', URL: 'voicepickingproduct', IsOffline: true }, Mic],
  ['the route without a class', { URL: 'addproductlocation', IsOffline: true }, Forklift],
  ['a parcel for an unknown tool', { CSSClass: '', URL: 'other', IsOffline: true }, Package],
  ['a parcel without class and route', { CSSClass: null, URL: null, IsOffline: true }, Package],
  ['a globe for the online half', { CSSClass: '', URL: 'picking', IsOffline: false }, Globe],
])('a menu icon: %s', (_, item, icon) => {
  expect(menuIcon(item as unknown as MenuItem)).toBe(icon)
})
