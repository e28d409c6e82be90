import { dashedWords } from '@/lib/text'
import type { MailRecord } from './mailRecords'

export interface Attachment {
  /** For the reader. The sender chooses it. */
  name: string
  /** In the portal's file store. */
  storedName: string
}

/** Only what a viewer shows without running it; anything else is handed over as plain bytes. */
const mediaTypes = new Map([
  ['jpg', 'image/jpeg'],
  ['jpeg', 'image/jpeg'],
  ['png', 'image/png'],
  ['gif', 'image/gif'],
  ['pdf', 'application/pdf'],
  ['txt', 'text/plain'],
  ['zip', 'application/zip'],
  ['doc', 'application/msword'],
  ['xls', 'application/vnd.ms-excel'],
  ['ppt', 'application/vnd.ms-powerpoint'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['pptx', 'application/vnd.openxmlformats-officedocument.presentationml.presentation'],
])

export function attachmentsOf(mail: Pick<MailRecord, 'AttachFile1' | 'AttachDisplay1'>): Attachment[] {
  const split = (list?: string | null) => (list ?? '').trim().replace(/^:/, '').split(':')
  const storedNames = split(mail.AttachFile1)
  return split(mail.AttachDisplay1)
    .map((name, index) => ({ name, storedName: storedNames[index] ?? '' }))
    .filter(({ name }) => name !== '')
}

/** Where the portal keeps it. Throws for a name that leads out of the file store. */
export function attachmentAddress(portal: string, storedName: string): string {
  const path = storedName.replaceAll('\\', '/')
  if (path === '' || path.split('/').includes('..')) throw new Error('not a stored name: ' + storedName)
  return encodeURI(`${portal}/QOMB_Data/Attachments/Reports/${path}`)
}

/** Where the device keeps it, always within the download folder. Throws when the name names no file. */
export function attachmentPath(name: string, isIOS: boolean): string {
  const lastPart = name.split(/[/\\]/).at(-1)!
  const file = isIOS ? dashedWords(lastPart) : lastPart
  if (['', '.', '..'].includes(file.trim())) throw new Error('not a file name: ' + name)
  return `${isIOS ? 'NoCloud' : 'zorvi'}/email/download/${file}`
}

export function mediaTypeOf(path: string): string {
  return mediaTypes.get(path.split('.').at(-1)!.toLowerCase()) ?? 'application/octet-stream'
}
