import { NamedRecords } from '@/services/servers/NamedRecords'

/** The packages that were registered from this phone, each by its number and its product. */
export class RegisteredPackages extends NamedRecords<true> {
  protected readonly storageKey = 'registered_packages'
}
