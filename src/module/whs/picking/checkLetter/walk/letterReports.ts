/*
 * Words the reports that picking sends to the feedback list, each with its own category number.
 * The functions only build objects from what they are given; queueing is left to the caller.
 * `reasonReports` turns the reasons ticked for one pick into a list, while the exported ones
 * further down each serve a single event outside that question.
 */
import type { ShortProduct } from '@/module/whs/data/picking/records'
import type { Report } from '@/module/whs/shared/feedback'
import { codeFirst, nameFirst, packsNamed } from '@/module/whs/shared/reportWords'
import { filledWith, type BoxFill } from '../../shared/boxes/boxFill'
import { shelfEmptyReport, wrongPacksReport } from '../../shared/reasons/pickReports'
import type { GivenReasons } from '../../shared/reasons/reasons'
import { loadOf } from '../boxes/capacity'
import type { LetterStop } from './letterStop'

// What this screen tells the warehouse's feedback list. Odd blanks are as the server's readers know them.

type Box = BoxFill & { boxnumberID: string }

/** One for each reason, in the order in which they are queued. `box` is the open one, before the pick. */
export function reasonReports(given: GivenReasons, stop: LetterStop, order: string, box: Box | null): Report[] {
  // Opens with a blank because it is put straight behind other text, as after the note in the
  // report on wrong packs.
  const where = ` tại vị trí [${stop.LocationSymbol}], lệnh chia ${order.trim()}`
  const units = packsNamed(stop.listExchangeQuantityUnit)
  // Each entry is a report or something falsy, and the `flatMap` at the end drops the latter
  // without changing the order. A box reported as full with no open box at hand gives null, and so
  // no report. The two shared builders get `order` added here.
  return [
    given.wrongPacks && { ...wrongPacksReport(stop, `[${units}]${given.note}${where}`), order },
    given.boxFull && box && boxFullReport(stop, order, box),
    given.shelfEmpty && { ...shelfEmptyReport(stop, where), order },
    given.otherPacks && otherPacksReport(stop, order),
    given.damaged && damagedReport(stop, order),
  ].flatMap((report) => report || [])
}

function boxFullReport(stop: LetterStop, order: string, box: Box): Report {
  // `box` is as it was before the pick, so the stop's load is added first: the report shows how
  // full the box would be with these goods.
  const { weight, volume, weightused, volumeused } = filledWith(box, loadOf(stop))
  // Gives two decimals: 3 used of 8 becomes 37.50. It isn't capped, so a load beyond the capacity
  // shows as more than 100. The capacity has to be above 0 for a usable figure.
  const percent = (used: number, capacity: number) => ((used / capacity) * 100).toFixed(2)
  return {
    category: 4,
    action: 'Thực thi lệnh người dùng báo thùng đầy',
    detailAction: `Cập nhật Feedback thùng xanh [${box.boxnumberID}] đầy`,
    notes: 'Nội dung báo cáo thùng xanh đầy',
    content:
      `(Lấy hàng) Báo thùng xanh [${box.boxnumberID}] đầy khi lấy sản phẩm ${nameFirst(stop)} tại vị trí [${stop.LocationSymbol}]` +
      `[Trọng lượng(${percent(weightused, weight)}%) - Thể tích(${percent(volumeused, volume)}%)]`,
    order,
  }
}

/**
 * Sets the suggestion beside the picker's choice. The suggestion comes from `ConvertQuantityUnit`,
 * which the picker's entries in `listExchangeQuantityUnit` leave as it was.
 */
function otherPacksReport(stop: LetterStop, order: string): Report {
  const { ExchangeQuantityUnitName, ExchangeQuantity } = stop.ConvertQuantityUnit
  // A pack has to be both ticked and counted: one ticked with 0, or one with a quantity but no
  // tick, isn't named. If none is left, the text ends in empty brackets.
  const chosen = stop.listExchangeQuantityUnit
    .filter(({ ISCHECK, QUANTITY }) => ISCHECK && QUANTITY > 0)
    .map((unit) => `Quy cách chọn: ${unit.EXCHANGEQUANTITYUNITNAME} Số lượng: ${unit.QUANTITY}`)
  return {
    category: 20,
    action: 'Thực thi lệnh người dùng điều chỉnh quy cách sản phẩm gợi ý',
    detailAction: `Cập nhật Feedback ${codeFirst(stop)}`,
    notes: 'Nội dung điều chỉnh quy cách gợi ý',
    content:
      `(Lấy hàng)[Mã lệnh chia: ${order}] [Sản phẩm: ${stop.ProductID} - ${stop.ProductName}][Vị trí : ${stop.LocationSymbol}] ` +
      `[Quy cách gợi ý: ${ExchangeQuantityUnitName} Số lượng: ${ExchangeQuantity}] [${chosen.join(', ')}]`,
  }
}

/**
 * One phrase serves as action, notes and content, so a change to it shows in all of them.
 */
function damagedReport(stop: LetterStop, order: string): Report {
  const damaged = 'Sản phẩm hư, móp méo, không đạt chất lượng'
  return {
    category: 52,
    action: damaged,
    detailAction: `Cập nhật Feedback ${damaged}`,
    notes: damaged,
    content: `(Lấy hàng) ${damaged} ${nameFirst(stop)}, lệnh chia [${order.trim()}], tại vị trí [${stop.LocationSymbol}]`,
    order,
  }
}

/**
 * Names the goods and the order but not the shelf, unlike the reports on damaged goods or a full
 * box.
 */
export function outsideBoxReport(stop: LetterStop, order: string): Report {
  return {
    category: 23,
    action: 'Thực thi lệnh người dùng báo bỏ ngoài thùng xanh',
    detailAction: 'Cập nhật Feedback bỏ ngoài thùng xanh',
    notes: 'Nội dung người dùng báo bỏ ngoài thùng xanh',
    content: `(Lấy hàng) Báo bỏ ngoài thùng xanh khi lấy sản phẩm ${nameFirst(stop)} lệnh chia [${order.trim()}]`,
    order,
  }
}

/**
 * Meant for at least one product: `PickList` doesn't call it for an empty list, which would give
 * empty brackets.
 */
export function notSuggestedReport(missing: ShortProduct[], order: string): Report {
  const soldOut = 'Sản phẩm hết tồn kệ không gợi ý lấy'
  // A product may be missing in several rows, and its code may carry blanks. Trimmed first, 'P1 '
  // and 'P1' fall together and are named once, in the order in which they first appear.
  const products = new Set(missing.map(({ ProductID }) => ProductID.trim()))
  return {
    category: 53,
    action: soldOut,
    detailAction: `Cập nhật Feedback  ${soldOut}`,
    notes: ` ${soldOut}`,
    content: `(Lấy hàng) ${soldOut} lệnh chia [${order.trim()}], Sản phẩm [${[...products].join(', ')}]`,
    order,
  }
}

/**
 * Its content begins with the user, not with "(Lấy hàng)" as the other texts built here do.
 */
export function boxHasRoomReport(user: string, box: string, order: string): Report {
  const hasRoom = 'xác nhận thùng còn có thể chứa hàng'
  return {
    category: 54,
    action: `Feedback ${hasRoom}`,
    detailAction: `Cập nhật Feedback  ${hasRoom}`,
    notes: ` ${hasRoom}`,
    content: `${user} - ${box}-${order}- NV ${hasRoom} `,
    order,
  }
}

/** `line`: the main waiting line that was suggested. */
export function subLineReport(user: string, line: string, order: string): Report {
  // Shared by the detail and the content; only the content goes on to name the main line that was
  // passed over.
  const choice = `Nhân viên [${user}] xác nhận chuyển line chờ phụ cho lệnh chia [${order.trim()}]`
  return {
    category: 13,
    action: 'Xác nhận chuyển line chờ phụ',
    detailAction: `[Cập nhật Feedback] ${choice}`,
    notes: 'Nội dung xác nhận chuyển line chờ phụ',
    content: `(Lấy hàng) ${choice}, line chờ chính gợi ý [${line}]`,
    order,
  }
}
