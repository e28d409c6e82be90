/*
 * Builds the session record of a person who signs in at a store: the user with new random tokens
 * and keys, and the description of the store. Two sign-ins of one person therefore never share a
 * session's values by design of the input; they differ only by what is drawn here.
 */
import type { CurrentUser, SessionRecord, StoreInfo } from '@/app/SessionRecord'
import type { Person, Store } from './people'

/** The session record with all that a sign-in gives. */
export interface Session extends SessionRecord {
  currentUser: CurrentUser &
    Required<
      Pick<CurrentUser, 'Token' | 'TokenString' | 'BearerToken' | 'Guidgateway' | 'k1' | 'guid1' | 'k2' | 'guid2'>
    >
  STOREINFO: StoreInfo
}

/** Of a store whose `info` doesn't say otherwise. */
export const usualStore = { BrandID: 3, CompanyID: 2 }

export function newSession(person: Person, storeID: number, store: Store | undefined): Session {
  // A store that isn't known gives empty names and the usual brand and company instead of an
  // error.
  const name = store?.name ?? ''
  // In STOREINFO the store's own `info` is spread last, so it overrides the fields above it.
  return {
    currentUser: {
      UserName: person.UserName,
      username: person.UserName,
      FullName: person.FullName,
      Token: `${person.UserName}.${crypto.randomUUID()}`,
      TokenString: crypto.randomUUID(),
      BearerToken: crypto.randomUUID(),
      Guidgateway: crypto.randomUUID(),
      k1: exchangeKey(),
      guid1: crypto.randomUUID(),
      k2: exchangeKey(),
      guid2: crypto.randomUUID(),
      storeid: storeID,
      Permission: person.rights ?? [],
      data: { UserName: person.UserName, FullName: person.FullName, PhoneNumber: '0900000000' },
    },
    STOREINFO: {
      storeIDField: storeID,
      storeShortNameField: name,
      storeNameField: name,
      siteIDField: 3,
      ...usualStore,
      ...store?.info,
    },
  }
}

/** Base 36 of a number below 2^64, as a key exchange leaves it. */
function exchangeKey(): string {
  // A 64-bit value needs a BigInt, as a number is exact only up to 2^53. Leading zeros are not
  // written, so the length varies up to 13 characters.
  return crypto.getRandomValues(new BigUint64Array(1))[0]!.toString(36).toUpperCase()
}
