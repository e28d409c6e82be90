/** Milliseconds since 1970 as the web services write them. */
export function serverDate(time: number): string {
  return `/Date(${time})/`
}
