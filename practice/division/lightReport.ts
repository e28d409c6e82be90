/*
 * Serves the light report: lines with their zones and errors, the orders on those lines, and the
 * fresh goods divided on a given day. The reading operations select from LightLines or
 * FreshDivisions, while ResetZone and UpdateFinal act on LightLines, which the guide's tables also
 * read. The fresh goods come straight from the state of the fresh division area, so nothing has to
 * be copied between the two.
 */
import type { Hono } from 'hono'
import { day } from '@/lib/dates'
import type { ErrorLogFactory, FreshRow } from '@/module/whs/division/lightReport/ErrorLogFactory'
import { serverDate } from '../common/serverDate'
import { serverPaths } from '../deployment/settings'
import type { Guide } from '../guide/Guide'
import { webService, type Written } from '../operations'
import type { PracticeArea } from '../PracticeArea'
import type { World } from '../World'
import { FreshDivisions } from './FreshDivisions'
import { LightLines } from './LightLines'

/** The evaluation service on the warehouse's own server. */
export const lightReport: PracticeArea = {
  routes: evaluationRoutes,
  warehouseMenu: [
    {
      MenuID: 234,
      MenuName: 'Báo cáo đèn',
      URL: 'errorlog',
      IsOffline: true,
      CSSClass: 'icon-light',
      Color: '#6a4c93',
    },
  ],
  guides: (world) => [guide(world.use(LightLines))],
}

/**
 * Ties the operations to the app's own factory: names, request fields and results in answers are
 * checked against it, so a change there shows up here as a type error.
 */
type Operations = Omit<ErrorLogFactory, 'app'>

function evaluationRoutes(routes: Hono, world: World): void {
  const lights = world.use(LightLines)
  // A negative id selects every line. Number() lets "3" and 3 find the same line, and an id that
  // is not a number matches none.
  const linesOf = (id: number | string) => lights.lines.filter(({ LINEID }) => Number(id) < 0 || LINEID === Number(id))

  /** The app's address of this server ends in "/", and the service's path begins with one. */
  function answers<Name extends keyof Operations>(
    name: Name,
    answer: (fields: Parameters<Operations[Name]>[0]) => Written<Awaited<ReturnType<Operations[Name]>>>,
  ): void {
    // Both spellings get the same answer function, so it makes no difference to the state which
    // one a request uses.
    for (const slashes of ['/', '//'])
      webService(routes, `${serverPaths.local}/ServiceLocal${slashes}EvaluationServices.asmx/${name}`, 'text', answer)
  }

  // Result is a JSON string here and in GetFreshDivisionData, but a plain array in the two reports
  // that follow. The forms are not interchangeable for the reader.
  answers('GetLineByZoneStoreID', () => ({
    IsError: false,
    Result: JSON.stringify(lights.lines.map(({ LINEID, LINENAME }) => ({ LINEID, LINENAME }))),
  }))
  answers('ReportErrorZone', ({ intLineID }) => ({
    IsError: false,
    Result: linesOf(intLineID)
      .map(({ LINENAME, MESSAGE, zones }) => ({
        LINENAME,
        MESSAGE,
        lstZoneModel: zones.filter((zone) => intLineID !== -2 || zone.MESSAGE),
      }))
      .filter(({ lstZoneModel }) => lstZoneModel.length > 0),
  }))
  answers('ReportVoucherconcern', ({ intLineID }) => ({
    IsError: false,
    Result: linesOf(intLineID).map(({ LINENAME, orders }) => ({ LINENAME, lstVoucherconcern: orders })),
  }))
  answers('ResetZone', ({ zoneid }) =>
    lights.reset(zoneid) ? { status: true } : { status: false, message: `Không có zone ${zoneid}` },
  )
  answers('UpdateFinal', ({ voucherconcern }) =>
    lights.complete(voucherconcern)
      ? { IsError: false }
      : { IsError: true, Message: `Đơn hàng ${voucherconcern} không còn ở trên line` },
  )
  answers('GetFreshDivisionData', ({ inputDate, pageIndex, pageSize }) => {
    // Both sides go through day(), so the time within inputDate does not matter. Nothing is sorted
    // here: the pages follow the order of divided.
    const ofDay = world
      .use(FreshDivisions)
      .divided.filter(({ time }) => day(new Date(time)) === day(new Date(inputDate)))
    // Pages count from 1: with a pageSize of 20, page 2 is slice(20, 40), the 21st to 40th row.
    // TOTALNUMBERCOUNT is taken from ofDay rather than from the page, so it stays the same on
    // every page.
    const rows = ofDay
      .slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
      .map(({ line, realquantity, time }): FreshRow => ({
        PICKUPORDER: line.shop,
        DIVISIONDATE: serverDate(time),
        PRODUCTNAME: line.productname,
        QUANTITYUNITNAME: line.unit,
        QUANTITY: line.quantity,
        DIVISIONQUANTITY: realquantity,
        TOTALNUMBERCOUNT: ofDay.length,
      }))
    // The total travels inside the rows, so a page past the end is just "[]" and carries no count.
    return { IsError: false, Result: JSON.stringify(rows) }
  })
}

function guide({ lines }: LightLines): Guide {
  return {
    id: 'errorlog',
    family: 'Chia hàng',
    title: 'Báo cáo đèn',
    steps: [
      'Đăng nhập bằng `1001`, mật khẩu `1`, rồi mở "Báo cáo đèn".',
      'Ở thẻ "LỖI", Zone 11 đang lỗi: nhấn "RESET ZONE" rồi "Đồng ý".',
      'Ở thẻ "ĐƠN HÀNG", tìm `SC2623000803`, nhấn "HOÀN TẤT" rồi "Đồng ý".',
      'Thẻ "CHIA HÀNG TƯƠI" liệt kê các dòng đã chia trong ngày, mới nhất trước.',
    ],
    tables: [
      {
        title: 'Zone',
        columns: ['Line', 'Zone', 'Lỗi'],
        rows: lines.flatMap(({ LINENAME, zones }) =>
          zones.map((zone) => [LINENAME, zone.ZONENAME, zone.MESSAGE ?? '']),
        ),
      },
      {
        title: 'Đơn hàng',
        columns: ['Đơn hàng', 'Trạng thái'],
        rows: lines
          .flatMap(({ orders }) => orders)
          .map(({ VOUCHERCONCERN, ISFINAL }) => [VOUCHERCONCERN, ISFINAL ? 'Đã hoàn tất' : 'Chưa hoàn tất']),
      },
    ],
  }
}
