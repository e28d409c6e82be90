/*
 * Declares the lookup of packages for a phone number and the registration of one of them. The
 * registration takes its product and service codes from the package that the lookup returned, so
 * both have to be kept as they came.
 */
import { erpOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'

export interface VASPackage {
  PRODUCTID: string
  PRODUCTNAME: string
  /** Its price, in words. */
  PRODUCTDESCRIPTION: string
  /** The carrier's own code. */
  BRANDPRODUCTCODE: string
}

interface Registration {
  strPhoneNumber: string
  strProductID: string
  strUsername?: string
  /**
   * The store of the signed-in user, absent when there is none.
   */
  intDefaultStoreID?: number | string
  strServiceID: string
}

export const VASService = webService({
  /** A text says why the number can take no package. */
  GetProductVAS: erpOperation<{ strPhoneNumber: string }, VASPackage[] | string>(
    'GetProductRegisterVAS',
    'json',
    'Lỗi lấy danh sách đăng ký dịch vụ VAS - VASService.GetProductVAS',
  ),
  CreateSaleOrderAndOutputVoucherVAS: erpOperation<Registration, string>(
    'CreateSaleOrderAndOutputVoucherVAS',
    'd',
    'Lỗi đăng ký dịch vụ VAS - VASService.CreateSaleOrderAndOutputVoucherVAS',
  ),
})
export type VASService = InstanceType<typeof VASService>
