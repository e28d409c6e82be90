/** The signed-in user, as the online half writes it into the session file. */
export interface CurrentUser {
  /** Account name: the user of logistics calls and of queued messages. */
  UserName: string
  /** User name for the mobile web services; another person's while impersonating. */
  username: string
  FullName: string
  /** Sign-on token; its text contains `username`. */
  Token?: string
  /** Password of the delivery service's token request. */
  TokenString?: string
  BearerToken?: string
  Guidgateway?: string
  /** Key and GUID of the sign-on key exchange. */
  k1?: string
  guid1?: string
  /** Key and GUID of the mobile web services' key exchange. */
  k2?: string
  guid2?: string
  Permission?: Permission[]
  data?: { UserName?: string; FullName?: string; PhoneNumber?: string }
  /** Store chosen on this device. */
  storeid?: number | string
  /** Token reply of the delivery service. */
  authAPI?: { access_token: string; '.expires': string }
}

export interface Permission {
  ProjectID: number
  /** Function names framed by commas. */
  FunctionIDs: string
}

export interface StoreInfo {
  storeIDField: number
  storeShortNameField: string
  storeNameField?: string
  siteIDField?: number
  BrandID?: number
  CompanyID?: number
}

/** The session file's record; members beyond these stay in it unchanged. */
export interface SessionRecord {
  currentUser?: CurrentUser
  STOREINFO?: StoreInfo
  lstAddProductLocation?: unknown
}
