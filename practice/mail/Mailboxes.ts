import { foldVietnamese } from '@/lib/text'
import type { MailFilter } from '@/module/email/shared/mailOperations'
import type { World } from '../World'
import { isNamed, Staff } from './Staff'

/** Where a recipient keeps a mail; a number is one of the custom folders. */
export type Place = 'inbox' | 'spam' | 'trash' | 'gone' | number

/** What one recipient has of a mail. */
export interface Copy {
  username: string
  place: Place
  readAt?: number
  isHandled?: boolean
}

export interface Mail {
  id: number
  from: string
  title: string
  contents: string
  files: { name: string; storedName: string }[]
  writtenAt: number
  /** Only a sent one reaches its recipients. */
  status: 'draft' | 'waiting' | 'refused' | 'sent'
  approval?: { approver: string; date: string }
  copies: Copy[]
}

/** The `GroupID` by which the trash is asked for. */
export const trashGroup = -1

/** Everyone's mail. */
export class Mailboxes {
  /** The oldest first. */
  mails: Mail[] = []
  /** The portal's file store, by stored name. */
  readonly files = new Map<string, Uint8Array<ArrayBuffer>>()
  /** Sending, saving and uploading fail. */
  refuses = false
  /** An answer of 1 would not count as sent. */
  #lastId = 100
  readonly #staff: Staff

  constructor(world: World) {
    this.#staff = world.use(Staff)
  }

  add(mail: Pick<Mail, 'from' | 'title' | 'contents'> & Partial<Mail>, to: string[] = []): Mail {
    const copies = [...new Set(to)].map((username): Copy => ({ username, place: 'inbox' }))
    const added: Mail = { files: [], writtenAt: Date.now(), status: 'sent', copies, ...mail, id: ++this.#lastId }
    this.mails.push(added)
    return added
  }

  remove(mail: Mail | undefined): void {
    this.mails = this.mails.filter((other) => other !== mail)
  }

  /** Gives the stored name, with a backslash as the portal writes it. */
  store(content: Uint8Array, extension: string): string {
    const storedName = `${new Date().getFullYear()}\\${crypto.randomUUID()}.${extension}`
    this.files.set(storedName, new Uint8Array(content))
    return storedName
  }

  byId(id: number | string): Mail | undefined {
    return this.mails.find((mail) => mail.id === Number(id))
  }

  /** A mail that the user wrote, or got and still has. */
  readable(id: number, user: string): Mail | undefined {
    const mail = this.byId(id)
    return mail?.from === user || copyOf(mail, user) ? mail : undefined
  }

  draft(id: number | string, user: string): Mail | undefined {
    const mail = this.byId(id)
    return mail?.status === 'draft' && mail.from === user ? mail : undefined
  }

  /** The newest first. */
  listed(user: string, filter: MailFilter): Mail[] {
    return this.mails.filter((mail) => isInFolder(mail, user, filter) && this.#holdsKeyword(mail, filter)).reverse()
  }

  waitingFor(approver: string): Mail[] {
    return this.mails
      .filter(({ status, approval }) => status === 'waiting' && approval?.approver === approver)
      .reverse()
  }

  #holdsKeyword({ from, title, copies }: Mail, { keyword, SearchOption }: MailFilter): boolean {
    if (SearchOption === 2) return foldVietnamese(title).includes(foldVietnamese(keyword))
    const people = SearchOption === 1 ? [from] : copies.map(({ username }) => username)
    return people.some((username) => isNamed(this.#staff.person(username), keyword))
  }
}

export function copyOf(mail: Mail | undefined, user: string): Copy | undefined {
  if (mail?.status !== 'sent') return undefined
  return mail.copies.find(({ username, place }) => username === user && place !== 'gone')
}

/** Whom the user's answer to all reaches. */
export function othersOf({ from, copies }: Mail, user: string): string[] {
  return [...new Set([from, ...copies.map(({ username }) => username)])].filter((username) => username !== user)
}

function isInFolder(mail: Mail, user: string, filter: MailFilter): boolean {
  const copy = copyOf(mail, user)
  const isOwn = mail.from === user
  if (filter.IsDraf === 1) return isOwn && mail.status === 'draft'
  if (filter.Issend === 1) return isOwn && mail.status !== 'draft'
  if (filter.Issend === -1) return isOwn || Boolean(copy && copy.place !== 'trash')
  const place = filter.IsSpam === 1 ? 'spam' : filter.GroupID === trashGroup ? 'trash' : filter.GroupID || 'inbox'
  return copy?.place === place && !(filter.Isnew === 1 && copy.readAt) && !(filter.Isresponce === 0 && copy.isHandled)
}
