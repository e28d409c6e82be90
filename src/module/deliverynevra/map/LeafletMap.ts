import {
  divIcon,
  latLngBounds,
  layerGroup,
  map,
  marker,
  polyline,
  tileLayer,
  type LatLngBounds,
  type Map,
} from 'leaflet'
import type { Point } from '@/device/maps'
import 'leaflet/dist/leaflet.css'

/** Green: the driver, or a guide's point. Red: the customer. */
export interface Pin {
  at: Point | null
  color: 'green' | 'red'
}

/** Closer than this, tile servers have no pictures; theirs are enlarged. */
const closestTiles = 19

/** A road map in an element, without controls of its own. */
export class LeafletMap {
  readonly #map: Map
  readonly #marks = layerGroup()
  readonly #size = new ResizeObserver(() => this.#resize())
  #way: LatLngBounds | undefined
  /** What the map showed when the way was brought into sight; absent until then. */
  #whole: LatLngBounds | undefined

  constructor(element: HTMLElement, tiles: string | undefined, moved: (centre: Point) => void) {
    // Leaflet's own zoom animation and size tracking would still run after the map is taken off the page.
    this.#map = map(element, {
      zoomControl: false,
      attributionControl: false,
      zoomAnimation: false,
      trackResize: false,
      maxZoom: 20,
    })
    if (tiles) tileLayer(tiles, { maxZoom: 20, maxNativeZoom: closestTiles }).addTo(this.#map)
    this.#marks.addTo(this.#map)
    this.#map.on('move moveend', () => moved({ ...this.#map.getCenter().wrap() }))
    this.#size.observe(element)
  }

  /** Forgets that the driver has moved the map: that was for another way. */
  lookAt(centre: Point, zoom: number): void {
    this.#map.setView(centre, zoom, { animate: false })
    this.#whole = undefined
  }

  /**
   * Replaces what is drawn. A route is brought into sight as a whole, and without one the ends of the way, unless the driver
   * has moved the map.
   */
  draw(pins: Pin[], route: Point[] | null | undefined): void {
    this.#marks.clearLayers()
    for (const { at, color } of pins)
      if (at) marker(at, { icon: pinSymbol(color), interactive: false, keyboard: false }).addTo(this.#marks)
    if (route?.length) polyline(route, { color: '#0b57d0', weight: 5, interactive: false }).addTo(this.#marks)
    const way = route?.length ? route : pins.flatMap(({ at }) => at ?? [])
    // A single point stays in the middle.
    if (way.length < 2) return
    this.#way = latLngBounds(way)
    if (this.#whole?.equals(this.#map.getBounds()) ?? true) this.#showWay()
  }

  #showWay(): void {
    // A page that scrolls has no room for all of the map: its next step covers the end.
    const { scrollHeight, clientHeight } = document.documentElement
    const below = scrollHeight > clientHeight ? 60 : 10
    this.#map.fitBounds(this.#way!, { paddingTopLeft: [30, 100], paddingBottomRight: [66, below], animate: false })
    this.#whole = this.#map.getBounds()
  }

  /** The way stays in sight as a whole, unless the driver has moved the map. */
  #resize(): void {
    const isUnmoved = this.#whole?.equals(this.#map.getBounds())
    this.#map.invalidateSize()
    if (isUnmoved) this.#showWay()
  }

  remove(): void {
    this.#size.disconnect()
    this.#map.remove()
  }
}

function pinSymbol(color: Pin['color']) {
  const drop = 'M15 48C13 33 2 27 2 15a13 13 0 0 1 26 0c0 12-11 18-13 33z'
  return divIcon({
    className: `pin-${color}`,
    html: `<svg viewBox="0 0 30 50"><path d="${drop}" fill="${color}" stroke="black" stroke-width="2"/></svg>`,
    iconSize: [24, 40],
    iconAnchor: [12, 40],
  })
}
