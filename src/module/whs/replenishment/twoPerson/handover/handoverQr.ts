import { readJson } from '@/lib/readJson'
import { LongPropertyNameObject, ShortPropertyNameObject } from '@/module/whs/data/replenishment/shortKeys'
import { createCode } from '@/module/whs/shared/createCode'
import type { Group } from '../../shared/rows/groupOf'
import { inPacks, productOf, remainder } from '../../shared/rows/suggestions'
import {
  fits,
  handBackShape,
  membersOf,
  taskShape,
  type Confirmed,
  type HandBack,
  type Shape,
  type Task,
} from './payloads'

// The two codes are all that passes between the phones. `images` is the base address of the products' pictures, which
// both phones know and the codes leave out.

/** What was asked for, or the text for the worker. */
export type Outcome<Value> = { value: Value } | { refusal: string }

/** No hand-back is as short as this; a shelf's label or a barcode is. */
const shortestHandBack = 50

/** What was put before is not asked for again. */
export function writeTask({ lines, total }: Omit<Group, 'others'>, images = ''): Outcome<string> {
  const head = lines[0]!
  const { EXCHANGEDQUANTITY, BASICQUANTITY } = lines.length > 1 ? inPacks(remainder(total), head) : head
  const task: Task = {
    ...head,
    EXCHANGEDQUANTITY,
    BASICQUANTITY,
    QUANTITY: remainder(total),
    FROMLOCATIONINSTOCKQUANTITY: total.FROMLOCATIONINSTOCKQUANTITY,
    LSTEXCHANGEQUANTITYTOLOCATION: head.LSTEXCHANGEQUANTITY,
    lstinfoProductLocation: lines.map((line) => ({ EXPIREDDATE: line.EXPIREDDATE, QUANTITY: remainder(line) })),
  }
  return write(task, taskShape, images)
}

export function writeHandBack(
  task: Task,
  confirmed: Confirmed[],
  { UserName, FullName }: Pick<HandBack, 'UserName' | 'FullName'>,
  images = '',
): Outcome<string> {
  const handBack: HandBack = {
    ...task,
    INPUTEDQUANTITY: task.QUANTITY,
    UserName,
    FullName,
    lstinfoProductLocation: task.lstinfoProductLocation?.map((date) => ({ ...date, INPUTEDQUANTITY: date.QUANTITY })),
    listProductGroupInPallet: confirmed,
  }
  return write(handBack, handBackShape, images)
}

/** A hand-back passes for a task too: the codes don't say what they are. */
export function readTask(code: string, images = ''): Outcome<Task> {
  return read(code, taskShape, images, 0)
}

export function readHandBack(code: string, images = ''): Outcome<HandBack> {
  return read(code, handBackShape, images, shortestHandBack)
}

function write(task: Task, shape: Shape, images: string): Outcome<string> {
  const IMAGELOCATION = task.IMAGELOCATION && task.IMAGELOCATION.replace(images, '')
  const payload = membersOf({ ...task, PRODUCTID: productOf(task), IMAGELOCATION }, shape)
  const value = createCode(ShortPropertyNameObject(JSON.stringify(payload)))
  return value ? { value } : { refusal: 'Dữ liệu quá dài, không tạo được mã QR.' }
}

function read<Payload extends Task>(code: string, shape: Shape, images: string, shortest: number): Outcome<Payload> {
  // A refusal shows the text as far as it could be read.
  let text = code
  try {
    text = decodeURI(text)
    if (text.length >= shortest) {
      text = LongPropertyNameObject(text)
      const payload = readJson(text)
      if (fits(payload, shape)) {
        const value = membersOf(payload as Payload, shape) as Payload
        return { value: { ...value, IMAGELOCATION: value.IMAGELOCATION && images + value.IMAGELOCATION } }
      }
    }
  } catch {
    // The same as a code that holds something else.
  }
  return { refusal: 'Mã Qr vừa quét bị sai định dạng. Nội Dung: ' + text }
}
