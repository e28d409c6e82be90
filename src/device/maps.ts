export interface Point {
  /** Degrees. */
  lat: number
  lng: number
}

/** Answer of the maps service: a row for each origin, in it an element for each destination. */
export interface DistanceMatrix {
  /** "OK", "OVER_QUERY_LIMIT", … */
  status: string
  rows: { elements: { status: string; distance?: { /** Metres. */ value: number } }[] }[]
}

export interface Maps {
  /** Distances on foot. Null while no maps service is loaded. */
  walkingDistances(origins: Point[], destinations: Point[]): Promise<DistanceMatrix | null>
}

/** A plain browser has none. */
export const browserMaps: Maps = { walkingDistances: async () => null }
