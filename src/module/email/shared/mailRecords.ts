// The mail service calls a mail a report.

/** A folder, with the filter that lists it. -1 in a filter's field narrows nothing. */
export interface MailFolder {
  /** Its position in the menu. */
  Index: number
  /** Which operation counts it: 4 spam, 5 drafts, 7 approval, any other the general one. */
  index: number
  Title: string
  NumberReport: number
  Issend: number
  IsDraf: number
  Isnew: number
  SearchOption: number
  Isresponce: number
  GroupID: number
  isSpam: number
}

export interface MailListRow {
  IDReport: number
  /** HTML, but that of a draft is as it was typed. */
  Title: string
  /** The sender. */
  Fullname: string
  UpdateTime: string
  /** Not empty when the mail has attachments. */
  AttachFile1?: string | null
  /** Unread. */
  IsNew: boolean
  IsDraft: boolean
}

export interface MailRecord {
  IDReport: number
  /** HTML. */
  Title: string | null
  /** HTML. */
  Contents: string | null
  /** The sender, as are the next four. */
  username: string
  Fullname: string
  DepartmentName: string | null
  ImagePath: string | null
  Mobi: string | null
  CreatedDate: string
  TotalReceive: number
  /** The user has marked it as handled. */
  IsResponse: boolean
  IsDraft: boolean
  /** Stored names of the attachments, each after a ":". */
  AttachFile1?: string | null
  /** Their names for the reader, in the same form and order. */
  AttachDisplay1?: string | null
}

/** A folder that the user has made. */
export interface CustomFolder {
  ReportsGroupID: number
  Title: string
}

export interface MailPerson {
  username: string
  Fullname: string
}

export interface Recipient extends MailPerson {
  PositionName: string
  /** Empty while unread. */
  ReadTime?: string | null
}
