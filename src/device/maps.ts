export interface Point {
  /** Degrees. */
  lat: number
  lng: number
}

/** Answer of the maps service: a row for each origin, in it an element for each destination. */
export interface DistanceMatrix {
  /** "OK", "OVER_QUERY_LIMIT", or why there is no answer. */
  status: string
  rows: { elements: { status: string; distance?: { /** Metres. */ value: number } }[] }[]
}

export interface Maps {
  /** Distances on foot. Null while no maps service is loaded. */
  walkingDistances(origins: Point[], destinations: Point[]): Promise<DistanceMatrix | null>
  /** The way on foot, point by point. Null when none is known. */
  walkingRoute(from: Point, to: Point): Promise<Point[] | null>
}

/** What the routing service answers, as far as it is read. */
interface RoutingReply {
  code: string
  /** Metres; null where there is no way. */
  distances?: (number | null)[][]
  routes?: { geometry: { coordinates: [lng: number, lat: number][] } }[]
}

const patience = 15_000

/** Asks the service at `address`, which has OSRM's `table` and `route` calls. Without one there are no maps. */
export function browserMaps(address: string | undefined, send = fetch): Maps {
  async function ask(call: string, points: Point[], query: string): Promise<RoutingReply> {
    const places = points.map(({ lat, lng }) => `${Number(lng)},${Number(lat)}`).join(';')
    try {
      const reply = await send(`${address}/${call}/v1/foot/${places}?${query}`, {
        signal: AbortSignal.timeout(patience),
      })
      return reply.status === 429 ? { code: 'OVER_QUERY_LIMIT' } : await reply.json()
    } catch {
      return { code: 'Không kết nối được với dịch vụ bản đồ.' }
    }
  }

  return {
    async walkingDistances(origins, destinations) {
      if (!address) return null
      const numbers = (points: Point[], first: number) => points.map((_, index) => first + index).join(';')
      const { code, distances = [] } = await ask(
        'table',
        [...origins, ...destinations],
        `sources=${numbers(origins, 0)}&destinations=${numbers(destinations, origins.length)}&annotations=distance`,
      )
      const element = (value: number | null) =>
        value === null ? { status: 'ZERO_RESULTS' } : { status: 'OK', distance: { value } }
      return { status: code === 'Ok' ? 'OK' : code, rows: distances.map((row) => ({ elements: row.map(element) })) }
    },

    async walkingRoute(from, to) {
      if (!address) return null
      const { routes } = await ask('route', [from, to], 'overview=full&geometries=geojson')
      return routes?.[0]?.geometry.coordinates.map(([lng, lat]) => ({ lat, lng })) ?? null
    },
  }
}
