/*
 * Holds light lines with their zones and orders, and lets a zone be reset or an order completed.
 * Completing an order goes through `reset` for its zones, while resetting a zone leaves the orders
 * as they are. Orders refer to zones by name, so `zone` and `order` must build the same text, such
 * as `Zone 11`.
 */
import type { LightLine, LightOrder, Zone } from '@/module/whs/division/lightReport/ErrorLogFactory'

interface Line extends LightLine {
  MESSAGE: string
  zones: Zone[]
  orders: LightOrder[]
}

/**
 * Spread over a zone to clear it. ZONEID and ZONENAME are absent, so the zone keeps its identity.
 */
const idle = { MESSAGE: '', VALUESZONE: '', COMPLETEVALUESZONE: '', USERNAME: '', WARNINGLEVEL: 0 }

/** The light lines of the warehouse: zones in error, orders that are late, and some that are complete. */
export class LightLines {
  readonly lines: Line[] = [
    {
      LINEID: 1,
      LINENAME: 'Line 1',
      MESSAGE: 'Có zone mất kết nối',
      zones: [
        { ...zone(11, 'SC2623000802', 2), MESSAGE: 'Đèn không phản hồi' },
        zone(12, 'SC2623000803', 1),
        { ...idle, ZONEID: 13, ZONENAME: 'Zone 13' },
      ],
      orders: [order('SC2623000801', [], 0), order('SC2623000802', [11], 2), order('SC2623000803', [12], 1)],
    },
    {
      LINEID: 2,
      LINENAME: 'Line 2',
      MESSAGE: '',
      zones: [zone(21, 'SC2623000804', 0), zone(22, 'SC2623000804', 0)],
      orders: [order('SC2623000804', [21, 22], 0)],
    },
  ]

  /** False for a zone that no line has. */
  reset(zoneId: number): boolean {
    const line = this.lines.find(({ zones }) => zones.some(({ ZONEID }) => ZONEID === zoneId))
    if (!line) return false
    line.zones = line.zones.map((one) => (one.ZONEID === zoneId ? { ...one, ...idle } : one))
    // The line's message goes with the last zone message: resetting zone 12 first keeps it,
    // resetting zone 11 clears it.
    if (!line.zones.some(({ MESSAGE }) => MESSAGE)) line.MESSAGE = ''
    return true
  }

  /** False for an order that isn't open. */
  complete(code: string): boolean {
    const line = this.lines.find(({ orders }) => orders.some((one) => one.VOUCHERCONCERN === code && !one.ISFINAL))
    if (!line) return false
    const open = line.orders.find(({ VOUCHERCONCERN }) => VOUCHERCONCERN === code)!
    // `reset` replaces `line.zones`, but the loop goes on over the array it started with.
    // Completing SC2623000804 clears zones 21 and 22.
    for (const { ZONEID, ZONENAME } of line.zones) if (open.LISTZONE!.includes(ZONENAME)) this.reset(ZONEID)
    // Must follow the loop, since it empties LISTZONE. It also sets ISFINAL to 1, so completing
    // the same order again returns false.
    Object.assign(open, order(code, [], 0))
    return true
  }
}

function zone(ZONEID: number, code: string, WARNINGLEVEL: number): Zone {
  return {
    ZONEID,
    ZONENAME: `Zone ${ZONEID}`,
    MESSAGE: '',
    VALUESZONE: `Đang chia <b>${code}</b>: ô 3 (4 chai), ô 5 (2 chai)`,
    COMPLETEVALUESZONE: 'Đã xong: <i>ô 1, ô 2</i>',
    USERNAME: '1002',
    WARNINGLEVEL,
  }
}

/** It is complete when no zone has it. */
function order(VOUCHERCONCERN: string, zones: number[], WARNINGLEVEL: number): LightOrder {
  return {
    VOUCHERCONCERN,
    ISFINAL: Number(zones.length === 0),
    LISTZONE: zones.map((id) => `Zone ${id}`),
    WARNINGLEVEL,
  }
}
