/** A row of the server's one list of menus and rights; further members travel unchanged. */
export interface MenuRight {
  /** 0: a menu entry. Anything else: a right. */
  IsPermission: number
  /** For menu entries 1 is the ERP, 4 the CRM, any other the report portal. */
  ProjectID: number
  MenuID?: number
  MenuName?: string
  /** Route without "#/". */
  URL?: string
  /** 1: lets the user sell, with the product search in the header. */
  IsHome?: number
  /** Works without a network. */
  IsOffline?: boolean
  /** Of a right: function names framed by commas. */
  FunctionIDs?: string
}

/** `MenuID` of the entry that leads to acting as another person. */
export const impersonationMenu = 13
