import { exact } from '@/lib/exact'
import { share, type Share } from '@/module/whs/shared/units/quantities'
import type { Task, TaskLine } from './tasks'

// To keep a carton whole, a picker may take up to a fifth of it more than the orders ask for.

export interface TaskShare extends Share<TaskLine> {
  /** The line's extra after this pick. A short pick may leave it negative. */
  ExtraQuantity: number
  /** 1: this pick gave it some. */
  ExecExtraCount: 0 | 1
}

/** Why so much can't be taken; undefined when it can. */
export function tooMuch(
  { Quantity, MaxExchangedQuantity }: Task,
  picked: number,
  mayOverPick: boolean,
): string | undefined {
  if (picked <= Quantity) return undefined
  if (!mayOverPick || MaxExchangedQuantity <= 1)
    return `Số lượng thực lấy (${picked}) không được lớn hơn số lượng yêu cầu (${Quantity}).`
  if (picked <= Quantity + capOf(MaxExchangedQuantity)) return undefined
  return `Số lượng thực lấy (${picked}) đã vượt quá số lượng yêu cầu + [20% quy cách thùng cao nhất (${MaxExchangedQuantity})].`
}

/** What each line gets of the pick, or why it can't be dealt out. */
export function sharesOf(task: Task, picked: number): TaskShare[] | string {
  const shares = picked > task.Quantity ? ProductQuantityDivision(task, picked) : split(task, picked)
  if (shares) return CheckCross20Percent(shares) ?? shares
  return (
    `Phân bổ thêm sản phẩm ${task.ProductName} (${task.ProductID} bị vượt quá 20% số lượng quy cách thùng cao nhất. ` +
    'Vui lòng lấy đúng số lượng gợi ý, xin cảm ơn!)'
  )
}

/** The lines are filled in their order. What one misses comes off its extra. */
function split({ lines }: Task, picked: number): TaskShare[] {
  return share(picked, lines, ({ InstockQuantity }) => InstockQuantity).map(({ line, share }) => {
    const cut = line.MaxExchangedQuantity > 1 ? line.InstockQuantity - share : 0
    return { line, share, ExtraQuantity: exact(extraOf(line) - cut), ExecExtraCount: 0 }
  })
}

/**
 * Each line gets of the over-pick in proportion to its request, rounded up, those with the most extra first. What a line
 * can't take within its cap is offered to the next ones. Null when some is left, or a line would have to give back more
 * than is picked for it.
 */
function ProductQuantityDivision({ lines, Quantity, MaxExchangedQuantity }: Task, picked: number): TaskShare[] | null {
  const cap = capOf(MaxExchangedQuantity)
  const over = exact(picked - Quantity)
  const given = new Map<TaskLine, number>()
  let left = over
  let refused = 0
  for (const line of lines.toSorted((one, other) => extraOf(other) - extraOf(one))) {
    const extra = extraOf(line)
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
    given.set(line, more)
    left = exact(left - more)
  }
  const shares = lines.map((line): TaskShare => {
    const more = given.get(line) ?? 0
    const share = exact(line.InstockQuantity + more)
    return { line, share, ExtraQuantity: exact(extraOf(line) + more), ExecExtraCount: more > 0 ? 1 : 0 }
  })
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

function extraOf({ ExtraQuantity }: TaskLine): number {
  return ExtraQuantity ?? 0
}
