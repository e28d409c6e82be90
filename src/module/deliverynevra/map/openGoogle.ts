import type { App } from '@/app/App'
import type { Point } from '@/device/maps'

/** Hands the way to this point or address over to the phone's maps app. */
export function openGoogle({ settings, device }: App, to: Point | string): void {
  const isAddress = typeof to === 'string'
  const place = isAddress ? encodeURIComponent(to) : `${Number(to.lat)},${Number(to.lng)}`
  const directions = settings.maps?.directions
  device.webView.openOutside(
    directions ? `${directions}/maps/dir/?api=1&destination=${place}` : `geo:${isAddress ? '0,0' : place}?q=${place}`,
  )
}
