import { webOperation, webService } from '@/services/servers/webServices'

const path = '/BIDashboard/BIDashboard.asmx/'

/** Dashboards and data loads that a user may open in the report portal, as the server's whole reply. */
export class RightMenuService extends webService({
  GetMenuBIDashboard: webOperation<{ strUserName: string }, { d: unknown }>({
    path: path + 'GetMenuBIDashboard',
    auth: false,
    take: 'reply',
    caption: 'Lỗi lấy BI menu - service.GetMenuBIDashboard',
    onEmpty: 'null',
    onFailure: 'null',
  }),
  GetMenuETLData: webOperation<{ strUserName: string }, { d: unknown }>({
    path: path + 'GetMenuETLData',
    auth: false,
    take: 'reply',
    caption: 'Lỗi lấy ETL DATA menu - service.GetMenuETLData',
    onEmpty: 'null',
    onFailure: 'null',
  }),
}) {}
