import type { CountUnit, SuggestionRow } from '@/module/whs/data/replenishment/records'

// What the two codes hold. Other phones read them, so the members and their order are fixed.

type Unit = Pick<CountUnit, 'EXCHANGEQUANTITYUNITID' | 'QUANTITYUNIT' | 'EXCHANGEQUANTITY'>

interface DateEntry {
  EXPIREDDATE?: string | null
  QUANTITY: number
  INPUTEDQUANTITY?: number
}

/** How much of a product the driver has taken. */
export interface Confirmed {
  PRODUCTID: string
  QUANTITY: number
}

/** From the floor worker to the driver: what is still to be moved of one product between two shelves. */
export interface Task extends Pick<SuggestionRow, keyof typeof goods | keyof typeof request> {
  LSTEXCHANGEQUANTITY?: Unit[] | null
  LSTEXCHANGEQUANTITYTOLOCATION?: Unit[] | null
  lstinfoProductLocation?: DateEntry[] | null
}

/** From the driver to the floor worker: the task once more, who drove, and what the pallet brings. */
export interface HandBack extends Task {
  INPUTEDQUANTITY: number
  UserName: string
  FullName?: string | null
  listProductGroupInPallet?: Confirmed[] | null
}

interface Member {
  /** Whether a scanned code may hold this value. */
  takes: (value: unknown) => boolean
  /** Of a list's entries. */
  entries?: Shape
}
export type Shape = Record<string, Member>

export function fits(source: unknown, shape: Shape): boolean {
  if (typeof source !== 'object' || source === null) return false
  return Object.entries(shape).every(([key, { takes }]) => takes(Reflect.get(source, key)))
}

/** The members that a shape names, in its order, and no others. */
export function membersOf(source: object, shape: Shape): object {
  const members = Object.entries(shape).map(([key, { entries }]) => {
    const value = Reflect.get(source, key)
    return [key, entries && value ? value.map((entry: object) => membersOf(entry, entries)) : value]
  })
  return Object.fromEntries(members)
}

const text: Member = { takes: (value) => typeof value === 'string' }
const name: Member = { takes: (value) => typeof value === 'string' && value.trim() !== '' }
const number: Member = { takes: Number.isFinite }
const quantity: Member = { takes: (value) => Number.isFinite(value) && Number(value) >= 0 }
const id: Member = { takes: (value) => text.takes(value) || number.takes(value) }

function optional(member: Member): Member {
  return { ...member, takes: (value) => value === undefined || value === null || member.takes(value) }
}

function listOf(entries: Shape): Member {
  return { entries, takes: (value) => Array.isArray(value) && value.every((entry) => fits(entry, entries)) }
}

const goods = {
  BASICQUANTITY: optional(quantity),
  EXCHANGEDQUANTITY: optional(number),
  EXCHANGEDQUANTITYUNIT: optional(text),
  EXCHANGEDQUANTITYUNITRATE: optional(text),
  EXPIREDDATE: optional(text),
  FROMLOCATIONID: number,
  FROMLOCATIONINSTOCKQUANTITY: quantity,
  FROMLOCATIONSYMBOL: name,
  IMAGELOCATION: optional(text),
  INSTOCKQUANTITY: optional(number),
  LACKQUANTITY: optional(number),
}
const request = {
  MINSTOCKQUANTITY: optional(number),
  ORDERQUANTITY: optional(number),
  PRODUCTID: name,
  PRODUCTNAME: text,
  QUANTITY: quantity,
  QUANTITYUNIT: optional(text),
  REALQUANTITY: optional(number),
  TOLOCATIONID: number,
  TOLOCATIONSYMBOL: name,
  WarningLevel: optional(number),
}
const units = optional(
  listOf({ EXCHANGEQUANTITYUNITID: optional(id), QUANTITYUNIT: optional(text), EXCHANGEQUANTITY: quantity }),
)
const date = { EXPIREDDATE: optional(text), QUANTITY: quantity }

export const taskShape: Shape = {
  ...goods,
  ...request,
  LSTEXCHANGEQUANTITY: units,
  LSTEXCHANGEQUANTITYTOLOCATION: units,
  lstinfoProductLocation: listOf(date),
}

export const handBackShape: Shape = {
  ...goods,
  INPUTEDQUANTITY: quantity,
  ...request,
  UserName: name,
  FullName: optional(text),
  LSTEXCHANGEQUANTITY: units,
  LSTEXCHANGEQUANTITYTOLOCATION: units,
  lstinfoProductLocation: optional(listOf({ ...date, INPUTEDQUANTITY: quantity })),
  listProductGroupInPallet: optional(listOf({ PRODUCTID: name, QUANTITY: quantity })),
}
