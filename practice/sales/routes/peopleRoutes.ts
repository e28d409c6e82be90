import type { Hono } from 'hono'
import type { UserRecord, WorkingManager } from '@/services/servers/UserService'
import { webService } from '../../operations'
import type { World } from '../../World'
import { company, customer, districts, provinces, wards } from '../customers'
import { erp } from './paths'

const places = '/mobile/Common/SystemSvc.asmx/'
const staff = '/mobile/Pelqa/Pelqa.asmx/'

/** Customers, where they live, and the colleagues that a seller needs. */
export function peopleRoutes(routes: Hono, world: World): void {
  webService<{ strMobile: string }>(routes, erp + 'GetCRMCustomerInfo', 'record', ({ strMobile }) =>
    strMobile === customer.MAINMOBILE ? customer : null,
  )
  webService<{ strTaxCode: string }>(routes, erp + 'SearchCompanyByTaxNo', 'record', ({ strTaxCode }) =>
    strTaxCode === company.TAXNO ? company : { TAXNO: 'NOTVALID' },
  )
  webService(routes, places + 'GetAllProvince', 'text', () => provinces)
  webService<{ ProvinceId: number }>(
    routes,
    places + 'GetAllDistrictByProvinceId',
    'text',
    (asked) => districts[asked.ProvinceId],
  )
  webService<{ DistrictId: number }>(
    routes,
    places + 'GetAllWardByDistrictId',
    'text',
    (asked) => wards[asked.DistrictId],
  )

  webService<{ StoreIDList: number }>(
    routes,
    staff + 'GetUserManagerWoking',
    'text',
    ({ StoreIDList }): WorkingManager[] => {
      const DepartmentName = world.stores.get(Number(StoreIDList))?.name ?? ''
      return [
        { Fullname: 'Đặng Quốc Huy', Gender: 1, Mobi: '0903555666 ', PositionName: 'Quản lý', DepartmentName },
        { Fullname: 'Bùi Thị Lan', Gender: 0, Mobi: '0903777888', PositionName: 'Thủ kho', DepartmentName },
      ]
    },
  )
  webService<{ strUsername: string }>(
    routes,
    staff + 'GetUserByUserName',
    'text',
    ({ strUsername }): UserRecord | undefined => {
      const person = world.users.get(strUsername)
      return person && { Username: person.UserName, Fullname: person.FullName }
    },
  )
}
