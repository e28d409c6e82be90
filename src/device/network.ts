export interface Network {
  /** "wifi", "4g", … ; "none" without a network, "unknown" when the device can't tell. */
  type(): string
}
