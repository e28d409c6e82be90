export interface StaffMember {
  username: string
  fullname: string
  mobi: string
}

/** The people of "1401-Trần Văn Tài-0901000001;…". What an entry lacks is empty. */
export function staffOf(text: string | null | undefined): StaffMember[] {
  return entriesOf(text).map(([username = '', fullname = '', mobi = '']) => ({ username, fullname, mobi }))
}

/** The full names, each followed by "; ". An entry that has no name stands for itself. */
export function FormatUserDelivery(text: string | null | undefined): string {
  return staffOf(text)
    .map(({ username, fullname }) => `${fullname || username}; `)
    .join('')
}

/** The people who can be called; null when an entry lacks a part, and the text is to be shown as it is. */
export function FormatStaffuser(text: string | null | undefined): StaffMember[] | null {
  return entriesOf(text).every((parts) => parts.length >= 3) ? staffOf(text) : null
}

/** Where nobody is named, a server may write "null". */
function entriesOf(text: string | null | undefined): string[][] {
  return (text ?? '')
    .split(';')
    .filter((entry) => entry.trim() && entry.trim() !== 'null')
    .map((entry) => entry.split('-').map((part) => part.trim()))
}
