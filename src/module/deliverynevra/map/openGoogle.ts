import type { App } from '@/app/App'
import type { Point } from '@/device/maps'

/** Hands the way to this point over to the phone's maps app. */
export function openGoogle({ settings, device }: App, { lat, lng }: Point): void {
  const place = `${Number(lat)},${Number(lng)}`
  const directions = settings.maps?.directions
  device.webView.openOutside(
    directions ? `${directions}/maps/dir/?api=1&destination=${place}` : `geo:${place}?q=${place}`,
  )
}
