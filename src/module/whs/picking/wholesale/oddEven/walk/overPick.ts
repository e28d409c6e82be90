import { exact, sum } from '@/lib/exact'
import { share, type Share } from '@/module/whs/shared/units/quantities'
import { orderOf } from '../../../shared/run/pickDetails'
import type { Task, TaskLine } from './tasks'

// To keep a carton whole, a picker may take up to a fifth of it more than the orders ask for.

export interface TaskShare extends Share<TaskLine> {
  /** The extra of the line's order after this pick. A short pick may leave it negative. */
  ExtraQuantity: number
  /** 1: this pick gave it some. */
  ExecExtraCount: 0 | 1
}

/** Why so much can't be taken; undefined when it can. `earlier`: what the walk has taken at other shelves. */
export function tooMuch(
  { lines, Quantity, MaxExchangedQuantity }: Task,
  picked: number,
  mayOverPick: boolean,
  earlier: Share<TaskLine>[],
): string | undefined {
  if (picked <= Quantity) return undefined
  if (!mayOverPick || MaxExchangedQuantity <= 1)
    return `Số lượng thực lấy (${picked}) không được lớn hơn số lượng yêu cầu (${Quantity}).`
  const orders = [...new Set(lines.map(countedBy))]
  const takenOver = sum(orders, (order) => Math.max(0, beyondRequest(order, earlier)))
  if (picked <= exact(Quantity + capOf(MaxExchangedQuantity) - takenOver)) return undefined
  return `Số lượng thực lấy (${picked}) đã vượt quá số lượng yêu cầu + [20% quy cách thùng cao nhất (${MaxExchangedQuantity})].`
}

/** What each line gets of the pick, or why it can't be dealt out. */
export function sharesOf(task: Task, picked: number, earlier: Share<TaskLine>[]): TaskShare[] | string {
  const shares =
    picked > task.Quantity
      ? ProductQuantityDivision(task, picked, earlier)
      : share(picked, task.lines, ({ InstockQuantity }) => InstockQuantity)
  if (!shares)
    return (
      `Phân bổ thêm sản phẩm ${task.ProductName} (${task.ProductID} bị vượt quá 20% số lượng quy cách thùng cao nhất. ` +
      'Vui lòng lấy đúng số lượng gợi ý, xin cảm ơn!)'
    )
  const soFar = [...earlier, ...shares]
  const counted = shares.map(({ line, share }): TaskShare => ({
    line,
    share,
    ExtraQuantity: extraOf(line, soFar),
    ExecExtraCount: share > line.InstockQuantity ? 1 : 0,
  }))
  return CheckCross20Percent(counted) ?? counted
}

/**
 * Each line gets of the over-pick in proportion to its request, rounded up, those with the most extra first. What a line
 * can't take within its order's cap is offered to the next ones. Null when some is left, or a line would have to give back
 * more than is picked for it.
 */
function ProductQuantityDivision(
  { lines, Quantity, MaxExchangedQuantity }: Task,
  picked: number,
  earlier: Share<TaskLine>[],
): Share<TaskLine>[] | null {
  const cap = capOf(MaxExchangedQuantity)
  const over = exact(picked - Quantity)
  const given: Share<TaskLine>[] = []
  let left = over
  let refused = 0
  for (const line of lines.toSorted((one, other) => extraOf(other, earlier) - extraOf(one, earlier))) {
    const extra = extraOf(line, [...earlier, ...given])
    let more = Math.min(left, Math.ceil(exact((over * line.InstockQuantity) / Quantity)))
    if (more <= 0) continue
    if (extra + more > MaxExchangedQuantity / 5) {
      refused += extra + more - cap
      more = cap - extra
    } else if (refused > 0) {
      const taken = Math.min(refused, cap - extra - more)
      refused -= taken
      more = Math.min(left, more + taken)
    }
    given.push({ line, share: exact(line.InstockQuantity + more) })
    left = exact(left - more)
  }
  const shares = lines.map((line) => given.find((one) => one.line === line) ?? { line, share: line.InstockQuantity })
  return left > 0 || shares.some(({ share }) => share < 0) ? null : shares
}

function CheckCross20Percent(shares: TaskShare[]): string | undefined {
  const beyond = shares.find(
    ({ line, ExtraQuantity }) => line.MaxExchangedQuantity > 1 && ExtraQuantity > capOf(line.MaxExchangedQuantity),
  )
  if (!beyond) return undefined
  const { ProductName, ProductID, MaxExchangedQuantity } = beyond.line
  return (
    `Lỗi kiểm tra số lượng lấy thêm (${beyond.ExtraQuantity}) của sản phẩm [${ProductName}] (${ProductID}) ` +
    `vượt quá 20% của quy cách lớn nhất [${MaxExchangedQuantity}] (${capOf(MaxExchangedQuantity)})`
  )
}

function capOf(carton: number): number {
  return Math.floor(carton / 5)
}

/** What the line's order has got of the product beyond its requests: before the walk, and in these picks of it. */
function extraOf(line: TaskLine, picks: Share<TaskLine>[]): number {
  return exact((line.ExtraQuantity ?? 0) + beyondRequest(countedBy(line), picks))
}

/** Below 0 when the order lacks some. Products without cartons have no extra. */
function beyondRequest(order: string, picks: Share<TaskLine>[]): number {
  const counted = picks.filter(({ line }) => line.MaxExchangedQuantity > 1 && countedBy(line) === order)
  return sum(counted, ({ line, share }) => share - line.InstockQuantity)
}

/** The server keeps one extra for all lines that agree in this, at whatever shelves. */
function countedBy(line: TaskLine): string {
  return [orderOf(line), line.ProductID, line.InventoryStatusID].join()
}
