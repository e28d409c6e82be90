/*
 * Declares the calls of the portal's delivery service as a table, from which `DeliveryService` is
 * built. Each entry gives the types of its parameters and its answer, then the operation's name at
 * the service, the form in which the answer is read, the text for the error log and, for some, a
 * time limit. The key that the app calls and the name at the service often differ, so
 * `UpdateStatusAndUploadImage` is seen in requests as `UpdateStatusFromFile`.
 */
import { operationsAt, servicePaths } from '@/services/servers/webOperations'
import type { StatusBO } from '../evidence/records'
import type { DeliveryRow, DeliveryUser, HistoryRow, OrderDetail, OtherStatus, PhotoRow, StatusRow } from './rows'

/**
 * Parameter names are sent as they are written in the types below, so renaming one changes the
 * request.
 */
const row = operationsAt(servicePaths.erp, { logsOwnFields: true })

/** A driver who waits longer for the list is better off with the copy on the device. */
const list = { timeout: 10_000, onTimeout: 'timeout', forgetsTimeout: true } as const
/**
 * A caller has to compare with "timeout" before it treats the answer as rows: the text has a
 * `length` too, and would pass for a list of seven.
 */
type Page = DeliveryRow[] | 'timeout'

/**
 * Here the status is a number, whereas a stored `StatusBO` may hold it as text. Whoever fills
 * these fields from a record has to convert it, as `DeliveryPortal` does.
 */
interface StatusFields {
  intStatusID: number
  strSaleOrderID: string
  lDeliveryID: number
  strNote: string
  strTimeNew: string
  strDeliveryAddress: string
  dtmUpdateDate: string
  isLastStatus: boolean
}

/** The portal's delivery service. An update that it took answers "succeed". */
export const deliveryOperations = {
  /** `intIsFinal` -1: finished and open deliveries alike. */
  GetDeliveryByUser: row<{ strUsername?: string; intIsFinal: -1; intPage: number }, Page>(
    'LoadDeliveryForUser',
    'rows',
    'Lỗi lấy thông tin giao hàng theo nhân viên - DeliveryService.GetDeliveryByUser',
    list,
  ),
  SetDeliveryUser: row<{ strDeliveryUserList: string; strCreatedUser?: string; strSaleOrderID: string }, boolean>(
    'SetDeliveryUser',
    'json',
    'Lỗi cập nhật người giao hàng - DeliveryService.SetDeliveryUser',
  ),
  DeleteDeliveryUser: row<{ strSaleOrderID: string; sDeliveryUser: string; sDeleteUser?: string }, string>(
    'DeleteDeliveryUser',
    'd',
    'Lỗi khi xóa nhân viên gio - DeleteDeliveryUser.',
  ),
  UpdateDeliveryStatusOffline: row<{ strUsername?: string } & StatusFields, string>(
    'UpdateDeliveryStatusOffline',
    'd',
    'Lỗi cập nhật trạng thái giao hàng - DeliveryService.UpdateDeliveryStatusOffline',
  ),
  UpdateStatusAndUploadImage: row<{ strUsername?: string; objStatusBO: StatusBO }, string>(
    'UpdateStatusFromFile',
    'd',
    'Lỗi cập nhật trạng thái giao hàng - DeliveryService.UpdateStatusAndUploadImage',
  ),
  UploadImage: row<
    {
      /**
       * The picture travels within the request as text. The ten-second limit below applies to the
       * whole upload, and a photo that isn't answered with "succeed" stays in the queue of
       * `UpImageMore`.
       */
      strImageData: string
      lDeliveryID: number
      strUserName?: string
      strFileName: string
      intTypeID: number
      /**
       * An ISO text in UTC, as `newShot` writes it.
       */
      dtmShotTime: string
    },
    string
  >('UploadImage', 'd', 'Lỗi upload hình - UploadImage.', { timeout: 10_000 }),
  GetUserType: row<{ strUsername?: string }, number | string>(
    'GetUserType',
    'json',
    'Lỗi khi lấy loại nhân viên - GetUserType.',
  ),
  /** In how long the driver will be back at the store. */
  InsertUserAvailable: row<{ intHour: number; intMinute: number; strUserName?: string }, string>(
    'UpdateUserAvailableTime',
    'd',
    'Lỗi Cap nhat thoi gian ve toi sieu thi - InsertUserAvailable.',
    { timeout: 10_000 },
  ),
  GetDeliveryByStore: row<
    { intStoreID?: number; strSearch: string; intDeliverTypeID: number; isFinal: 0 | 1; intPage: number },
    Page
  >(
    'LoadDeliveryForManager',
    'rows',
    'Lỗi lấy thông tin giao hàng theo kho - DeliveryService.GetDeliveryByStore',
    list,
  ),
  GetDeliveryUser: row<{ strStoreID?: number }, DeliveryUser[]>(
    'SearchUser',
    'rows',
    'Lỗi lấy nhân viên giao hàng - DeliveryService.GetDeliveryUser',
  ),
  GetAllStatus: row<object, StatusRow[]>(
    'GetAllStatus',
    'rows',
    'Lỗi lấy danh sách trạng thái giao hàng - DeliveryService.GetAllStatus',
  ),
  GetStatusOther: row<object, OtherStatus[]>(
    'GetStatusOther',
    'rows',
    'Lỗi lấy danh sách trạng thái giao hàng - DeliveryService.GetStatusOther',
  ),
  GetImageByDelivery: row<{ lDeliveryID: number }, PhotoRow[]>(
    'GetImageByDelivery',
    'rows',
    'Lỗi lấy danh sách hình - GetImageByDelivery.',
  ),
  GetDeliveryHistory: row<{ lDeliveryID: number }, HistoryRow[]>(
    'GetDeliveryHistory',
    'rows',
    'Lỗi khi lấy lịch sử giao hàng - GetDeliveryHistory.',
  ),
  GetDeliveryDetail: row<{ sSaleOrderID: string }, OrderDetail>(
    'GetDeliveryDetail',
    'json',
    'Lỗi khi lấy chi tiết giao hàng - GetDeliveryDetail.',
  ),
  UpdateDeliveryType: row<{ strSaleOrderID: string; intDeliverTypeID: number }, string>(
    'UpdateDeliveryType',
    'd',
    'Lỗi khi cập nhật chuyển đổi hình thức giao - UpdateDeliveryType.',
  ),
}
