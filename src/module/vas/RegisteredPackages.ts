import { DayRecords } from '@/services/servers/DayRecords'

/** The packages that were registered from this phone, each by its number and its product. */
export class RegisteredPackages extends DayRecords<true> {
  protected readonly storageKey = 'registered_packages'
}
