export interface PositionOptions {
  /** Milliseconds. */
  timeout: number
  enableHighAccuracy: boolean
}

/** The system's own position service. */
export interface Position {
  /** In degrees. Rejects with the service's error. */
  getCurrentPosition(options: PositionOptions): Promise<{ latitude: number; longitude: number }>
}

export const browserPosition: Position = {
  getCurrentPosition: (options) =>
    new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, options)
    }),
}

/** Stands in for the shell's position client. A page can't tell whether the device's location service is off. */
export const browserGeoLocationClient = {
  checkGPS: () => 1,
  async getCurrentLocation() {
    const { latitude, longitude } = await browserPosition.getCurrentPosition({
      timeout: 10_000,
      enableHighAccuracy: true,
    })
    return `${latitude},${longitude}`
  },
}
