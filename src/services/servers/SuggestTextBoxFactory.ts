import { Lookups, type UserRow } from './lookups'
import { webOperation, webService } from './webServices'

/** A search of the warehouse web service. reply: it answers with the rows; text: with their JSON. */
function search<Narrowed>(path: string, take: 'reply' | 'text') {
  return webOperation<{ strKeyword: string } & Narrowed, unknown>({
    server: 'UrlMobileService',
    path: '/WHSService.asmx/' + path,
    auth: false,
    take,
    onEmpty: 'null',
    onFailure: 'null',
  })
}

/** What search boxes find. Null stands for no answer. */
export class SuggestTextBoxFactory extends webService({
  searchDeliveryUser: search<{ lstStoreID: string }>('SearchDeliveryUser', 'text'),
  searchStore: search<object>('SearchStore', 'reply'),
  searchStoreByQombAreaID: search<{ intQombAreaID: number }>('SearchStoreByQombAreaID', 'reply'),
  searchStoreBIReport: search<{ intIsCheckPermission: number }>('SearchStoreBIReport', 'text'),
  searchMenu: search<object>('searchMenu', 'text'),
  searchProductCode: search<object>('SearchProductCode', 'reply'),
  /** Staff who have left. */
  searchUserOff: search<object>('SearchUserOff', 'text'),
  searchStoreByCompanyID: search<{ strCompanyIDList: string; strStoreIDList: string }>(
    'SearchStoreByCompanyID',
    'text',
  ),
}) {
  /** Colleagues by user name or name. Rejects when the server can't be asked. */
  async searchUser(strKeyword: string): Promise<UserRow[] | null> {
    const { IsError, lstUser } = await this.app.use(Lookups).SearchUser({ strKeyword })
    return IsError ? null : JSON.parse(lstUser)
  }
}
