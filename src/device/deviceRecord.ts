/** What the device says of itself. */
export interface DeviceRecord {
  /** "Android", "iOS", … */
  platform: string
  model: string
  uuid: string
  /** Version of its operating system. */
  version: string
}
