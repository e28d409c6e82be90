/** The page of one tool under `/practice`. It is shown in the order of these members. */
export interface Guide {
  /** Its address is "/practice/" and this. */
  id: string
  /** Heading of the index under which it stands. */
  family: 'Lấy hàng' | 'Châm hàng' | 'Chia hàng' | 'Giao hàng' | 'Bán hàng' | 'Siêu thị' | 'Văn phòng' | 'Máy chủ'
  /** As the menu names the tool. */
  title: string
  /** What to scan and press, from the sign-in to the end. A code between backticks is copied by a tap. */
  steps: string[]
  /** Further pages that the tool needs. */
  links?: Link[]
  codes?: CodeGroup[]
  /** What the server holds. */
  tables?: Table[]
  switches?: Switch[]
}

export interface Link {
  text: string
  href: string
}

/** Codes of one kind, each as text to copy and as a picture to scan. */
export interface CodeGroup {
  title: string
  codes: { code: string; note?: string }[]
}

export interface Table {
  title: string
  columns: string[]
  rows: Cell[][]
}

/** A list is shown one below the other. */
export type Cell = string | number | string[] | Link | { refusal: string }

/** Something of the world that the page changes. `switches.ts` makes the usual ones. */
export interface Switch {
  /** Tells it from the others of its page. */
  label: string
  /** How things stand, where the value doesn't say it. */
  note?: string
  /** The texts of its buttons by the value that each sets. Without them the value is typed. */
  options?: Record<string, string>
  value?: string
  set(value: string): void
}
