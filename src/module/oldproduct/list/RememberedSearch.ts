import { Status } from '../shared/records'

/** The last search that found devices, for as long as the app runs. Until then: all that still lack photos. */
export class RememberedSearch {
  productOldKeyWork = ''
  status = String(Status.lacksPhotos)
  catStatus = '-1'
}
