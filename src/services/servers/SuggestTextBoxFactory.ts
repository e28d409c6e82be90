import { listOrNone } from './listIn'
import { Lookups, type UserRow } from './lookups'
import { operationsAt } from './webOperations'
import { webService } from './webServices'

const row = operationsAt('/WHSService.asmx/', { server: 'UrlMobileService', auth: false })

/** A search of the warehouse web service. reply: it answers with the rows; text: with their JSON. */
const search = <Narrowed>(name: string, take: 'reply' | 'text') =>
  row<{ strKeyword: string } & Narrowed, object>(name, take)

/** What search boxes find. */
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
    const reply = await this.app.use(Lookups).SearchUser({ strKeyword })
    return reply.IsError ? null : listOrNone(reply, 'lstUser')
  }
}
