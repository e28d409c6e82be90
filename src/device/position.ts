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
