/** The packages that were registered while the app has been running, each by its number and its product. */
export class RegisteredPackages {
  readonly keys = new Set<string>()
}
