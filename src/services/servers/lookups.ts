import { networkText, wifiFailure } from '@/app/failures'
import { logisticsService, operation } from './logisticsApi'

/** The server's wall clock. */
export interface ServerTime {
  Year: number
  /** 1 to 12. */
  Month: number
  Day: number
  Hour: number
  Minute: number
  Second: number
}

/** A member of staff at a store. */
export interface StaffRow {
  Username: string
  Fullname: string
  /** 1, "1" or true: may confirm the work of others. */
  PermisionConfirmFinish: number | string | boolean
}

export interface StaffReply {
  IsError: boolean
  Message?: string
  lstSystem_User_StoreBO: StaffRow[]
}

/** A product found; the server's other fields stay with it. */
export interface ProductRow {
  productid: string
  productname: string
}

export interface ProductReply {
  IsError: boolean
  Message?: string
  listpmproduct: ProductRow[]
}

/** Id lists narrow the search; -1 is everything. */
export interface ProductSearch {
  strKeyword: string
  strmaingroupids?: string | number
  strsubgroupids?: string | number
  strproductids?: string | number
  /** Most rows wanted. */
  inttakenumber?: number
}

/** A colleague who can be named as a helper. */
export interface UserRow {
  username: string
  fullname: string
  positionid?: string | number
}

/** What the shared controls look up; picking screens find the same operations at their own service. */
export const lookupOperations = {
  /** "error" when the server can't tell its time. */
  GetServerTime: operation<Record<string, never>, ServerTime | 'error'>({ reply: 'text' }),
  GetUserInfo: operation<{ strUsername: string; strStoreIDs: number | undefined }, StaffReply>({
    reply: 'text',
    lists: ['lstSystem_User_StoreBO'],
  }),
  GetProductHazelCast: operation<ProductSearch, ProductReply>({
    lists: ['listpmproduct'],
    timeout: 600_000,
    failure: wifiFailure,
  }),
}

export const Lookups = logisticsService(
  {
    ...lookupOperations,
    /** `lstUser` is the JSON text of the users found. */
    SearchUser: operation<{ strKeyword: string }, { IsError: boolean; lstUser: string }>({
      path: '/api/WHS/SearchUser',
      reply: 'text',
    }),
  },
  {
    captionPrefix: 'Error: WHSService.',
    failure: () => networkText,
  },
)
