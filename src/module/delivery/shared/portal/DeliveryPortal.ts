/*
 * Fills in the user and the field names that the portal's update and list operations expect, so
 * that pages pass only what they know themselves. Each method goes through `UserOperations` and
 * returns its promise unchanged. The user is read from the globals at every call, so a change of
 * user counts from the next request on. The stored records of the evidence folder are translated
 * here into the portal's parameters.
 */
import type { Photo, StatusBO } from '../evidence/records'
import { StoreOperations, UserOperations } from './operations'

/** The portal's delivery service. An update that it took answers "succeed", a failed request null. */
export class DeliveryPortal extends StoreOperations {
  get #operations() {
    return this.app.use(UserOperations)
  }

  /** Whom the user works as: another person while impersonating. */
  get #acting() {
    // Differs from the getter below by the case of its letters only: `username` here, `UserName`
    // there. Mixing them up compiles and sends the wrong person.
    return this.app.root.globals?.currentUser?.username
  }

  /** Who signed in. */
  get #account() {
    return this.app.root.globals?.currentUser?.UserName
  }

  /** Finished and open deliveries alike. */
  GetDeliveryByUser(intPage: number) {
    return this.#operations.GetDeliveryByUser({ strUsername: this.#acting, intIsFinal: -1, intPage })
  }

  SetDeliveryUser(strDeliveryUserList: string, strSaleOrderID: string) {
    return this.#operations.SetDeliveryUser({ strDeliveryUserList, strCreatedUser: this.#account, strSaleOrderID })
  }

  DeleteDeliveryUser(strSaleOrderID: string, sDeliveryUser: string) {
    return this.#operations.DeleteDeliveryUser({ strSaleOrderID, sDeliveryUser, sDeleteUser: this.#acting })
  }

  UpdateDeliveryStatusOffline(record: StatusBO, isLastStatus: boolean) {
    // A status may be stored as text and the order may be the number 0, hence the conversions:
    // "10" goes out as 10, and 0 as "0". Missing texts go out empty.
    return this.#operations.UpdateDeliveryStatusOffline({
      strUsername: this.#account,
      intStatusID: Number(record.StatusID),
      strSaleOrderID: String(record.SaleOrderID),
      lDeliveryID: record.DeliveryID,
      strNote: record.Note ?? '',
      strTimeNew: record.DeliveryTime ?? '',
      strDeliveryAddress: record.DeliveryAddress ?? '',
      dtmUpdateDate: record.UpdatedDate,
      isLastStatus,
    })
  }

  UpdateStatusAndUploadImage(record: StatusBO) {
    // A copy, so that the caller's record stays as it is.
    const objStatusBO = { ...record, DeliveryAddress: record.DeliveryAddress ?? '' }
    return this.#operations.UpdateStatusAndUploadImage({ strUsername: this.#account, objStatusBO })
  }

  UploadImage(photo: Photo) {
    return this.#operations.UploadImage({
      strImageData: photo.ImageData,
      lDeliveryID: photo.DeliveryID,
      strUserName: this.#acting,
      strFileName: photo.Filename,
      intTypeID: photo.TypeID,
      dtmShotTime: photo.ShotTime,
    })
  }

  GetUserType() {
    return this.#operations.GetUserType({ strUsername: this.#acting })
  }

  /** In how long the driver will be back at the store. */
  InsertUserAvailable(intHour: number, intMinute: number) {
    return this.#operations.InsertUserAvailable({ intHour, intMinute, strUserName: this.#acting })
  }
}
