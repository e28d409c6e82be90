/*
 * Answers the portal's web service calls from the shared Deliveries state. The read half lists,
 * searches and describes deliveries, and answers 503 while isDown is set; the write half assigns
 * drivers, changes type and status and books evidence, and ignores that switch. Writes report
 * their outcome as text, so a refusal is an ordinary answer and not an HTTP error.
 */
import type { Hono } from 'hono'
import { foldVietnamese } from '@/lib/text'
import type { StatusBO } from '@/module/delivery/shared/evidence/records'
import { webService } from '../operations'
import type { World } from '../World'
import { Deliveries, portalDate } from './Deliveries'
import { outsideOrder, staff, store, type Delivery } from './sampleDeliveries'
import { otherStatuses, statuses, statusOf } from './statuses'

export const portal = '/mobile/ERP/Wendo.asmx/'
const pageSize = 10
const noSuchOrder = 'Không tìm thấy đơn hàng'

/** What the list and the detail page read. */
export function readRoutes(routes: Hono, world: World): void {
  const state = world.use(Deliveries)
  // Tests isDown on every request and not at registration, so the switch in the guide works at
  // once.
  const reads = <Fields>(name: string, answer: (fields: Fields) => unknown) =>
    webService<Fields>(routes, portal + name, 'text', (fields) =>
      state.isDown ? new Response('', { status: 503 }) : answer(fields),
    )
  // Pages count from 0: the driver's 14 sample deliveries give 10 rows for index 0, 4 for index 1
  // and an empty list from index 2 on.
  const page = (rows: Delivery[], index: number) =>
    rows.slice(index * pageSize, (index + 1) * pageSize).map((row) => state.row(row))

  reads<{ intStoreID: number; strSearch: string; intDeliverTypeID: number; isFinal: number; intPage: number }>(
    'LoadDeliveryForManager',
    ({ intStoreID, strSearch, intDeliverTypeID, isFinal, intPage }) => {
      // Both sides of the search go through the same folding, so they stay comparable. isFinal is
      // compared strictly with the 0 or 1 in the status table: of the 16 samples, 13 are open and
      // 3 are final.
      const found = state.all.filter(
        ({ type, status, phone, customer, code }) =>
          intStoreID === store &&
          type === intDeliverTypeID &&
          statusOf(status)!.ISFINAL === isFinal &&
          foldVietnamese(`${phone} ${customer} ${code}`).includes(foldVietnamese(strSearch.trim())),
      )
      return page(found, intPage)
    },
  )
  // Filters by driver alone, so finished deliveries stay in the driver's list.
  reads<{ strUsername: string; intPage: number }>('LoadDeliveryForUser', ({ strUsername, intPage }) =>
    page(
      state.all.filter(({ drivers }) => drivers.includes(strUsername)),
      intPage,
    ),
  )
  // Registered without the reads helper because it answers as "record" and not as "text", hence
  // its own isDown test. The sample deliveries are tried first, then the one order outside the
  // portal; an unknown code gives an empty text.
  webService<{ sSaleOrderID: string }>(routes, portal + 'GetDeliveryDetail', 'record', ({ sSaleOrderID }) => {
    if (state.isDown) return new Response('', { status: 503 })
    const delivery = state.find(sSaleOrderID)
    if (delivery) return JSON.stringify(state.row(delivery))
    return sSaleOrderID === outsideOrder.SALEORDERID ? JSON.stringify(outsideOrder) : ''
  })
  // Steps come in order of arrival, which may differ from the order of their times, because
  // setStatus appends a late step at the end. An unknown ID gives an empty list.
  reads<{ lDeliveryID: number }>('GetDeliveryHistory', ({ lDeliveryID }) =>
    (state.all.find(({ id }) => id === lDeliveryID)?.history ?? []).map(({ at, status, user }) => ({
      UPDATEDDATE: portalDate(at),
      STATUSNAME: statusOf(status)!.STATUSNAME,
      FULLNAME: world.users.get(user)?.FullName,
      MOBI: staff.find(({ UserName }) => UserName === user)?.phone ?? '',
    })),
  )
  reads<{ strStoreID: number }>('SearchUser', ({ strStoreID }) =>
    (Number(strStoreID) === store ? staff : []).map(({ UserName, FullName, isAtWork }) => ({
      Username: UserName,
      Fullname: FullName,
      DepartmentName: 'Giao nhận',
      IsTimeKeeping: Number(isAtWork),
    })),
  )
  reads('GetAllStatus', () => statuses)
  reads('GetStatusOther', () => otherStatuses)
  reads('GetUserType', () => 1)
}

/** What a manager and a driver change. */
export function writeRoutes(routes: Hono, world: World): void {
  const state = world.use(Deliveries)
  const writes = <Fields>(name: string, answer: (fields: Fields) => unknown) =>
    webService(routes, portal + name, 'record', answer)

  writes<{ strDeliveryUserList: string; strCreatedUser: string; strSaleOrderID: string }>(
    'SetDeliveryUser',
    (fields) => {
      const { strDeliveryUserList: user } = fields
      const delivery = state.find(fields.strSaleOrderID)
      // Refusing a driver who is already assigned keeps the list free of duplicates. The field is
      // matched as one user name, in spite of being called a list.
      if (!delivery || delivery.drivers.includes(user) || !staff.some(({ UserName }) => UserName === user))
        return 'false'
      delivery.drivers.push(user)
      // Only a new order moves on to status 2. Adding a second driver to an order that is already
      // on its way, say at 10, must not set it back.
      if (delivery.status === 1) state.setStatus(delivery, 2, fields.strCreatedUser)
      return 'true'
    },
  )
  writes<{ strSaleOrderID: string; sDeliveryUser: string }>(
    'DeleteDeliveryUser',
    ({ strSaleOrderID, sDeliveryUser }) => {
      const delivery = state.find(strSaleOrderID)
      if (!delivery) return noSuchOrder
      // Removing someone who isn't assigned succeeds too, and the status stays as it was.
      delivery.drivers = delivery.drivers.filter((user) => user !== sDeliveryUser)
      return 'succeed'
    },
  )
  writes<{ strSaleOrderID: string; intDeliverTypeID: number }>(
    'UpdateDeliveryType',
    ({ strSaleOrderID, intDeliverTypeID }) => {
      const delivery = state.find(strSaleOrderID)
      // An unknown order gives undefined here, which is not 1 either, so it gets the same refusal.
      if (delivery?.status !== 1) return 'Chỉ chuyển được đơn mới'
      delivery.type = intDeliverTypeID
      return 'succeed'
    },
  )
  writes<{ intHour: number; intMinute: number; strUserName: string }>('UpdateUserAvailableTime', (fields) => {
    // isInteger doesn't convert, so a number sent as text, such as "2", is refused.
    if (!Number.isInteger(fields.intHour) || !Number.isInteger(fields.intMinute)) return 'Thời gian không hợp lệ'
    state.returns.push({ user: fields.strUserName, hours: fields.intHour, minutes: fields.intMinute })
    return 'succeed'
  })
  // Here the picture travels inside the record. It is also passed on its own, because book checks
  // that field for a JPEG and the photo route serves it.
  writes<{ strUsername: string; objStatusBO: StatusBO }>('UpdateStatusFromFile', ({ strUsername, objStatusBO }) =>
    state.book({ user: strUsername, record: objStatusBO, picture: objStatusBO.ImageBO?.ImageData }),
  )
  writes<{ strUsername: string; strSaleOrderID: string; intStatusID: number }>(
    'UpdateDeliveryStatusOffline',
    (fields) => {
      const delivery = state.find(fields.strSaleOrderID)
      if (!delivery || !statusOf(fields.intStatusID)) return noSuchOrder
      // Without a time setStatus uses the present moment, so this step takes effect unless the
      // history holds a later one.
      state.setStatus(delivery, fields.intStatusID, fields.strUsername)
      return 'succeed'
    },
  )
  writes<{
    strImageData: string
    lDeliveryID: number
    strUserName: string
    strFileName: string
    intTypeID: number
    dtmShotTime: string
  }>(
    'UploadImage',
    ({
      strImageData: picture,
      lDeliveryID: DeliveryID,
      strUserName: user,
      strFileName: Filename,
      intTypeID: TypeID,
      dtmShotTime: ShotTime,
    }) => {
      const delivery = state.all.find(({ id }) => id === DeliveryID)
      if (!delivery) return noSuchOrder
      const ImageBO = { ImageData: picture, DeliveryID, Filename, ShotTime, TypeID, IsAddMore: true }
      // A StatusID of 0 makes book keep the picture without touching the delivery's status or
      // note. The file name doubles as the ID, so sending the same name again answers "succeed"
      // and stores nothing new.
      const record = {
        StatusID: 0,
        SaleOrderID: delivery.code,
        DeliveryID,
        ID: Filename,
        UpdatedDate: ShotTime,
        ImageBO,
      }
      return state.book({ user, record, picture })
    },
  )
}
