import { signedOperation, webService } from './webServices'

export interface UserRecord {
  Username: string
  Fullname: string
}

/** Someone on duty at a store. */
export interface WorkingManager {
  Fullname: string
  Mobi: string
  /** 1: a man. */
  Gender: number
  PositionName: string
  DepartmentName: string
}

/** An empty text narrows nothing. */
export interface UserSearch {
  strSearchString: string
  /** Department ids joined by ",". */
  intDepartmentID: string
  /** One store's id. */
  strStoreList: string | number
  /** From 1. */
  PageNumber: number
  RowspPage: number
}

/** The staff directory. */
export const UserService = webService({
  searchUser: staffOperation<UserSearch, UserRecord[]>('SearchUser', 'Lỗi tìm kiếm User- UserService.searchUser'),
  /** The tree of departments as HTML: nested lists of tick boxes with the id as value, each followed by its label. */
  getDepartment: staffOperation<Record<string, never>, string>(
    'GetAllDepartment',
    'Lỗi lấy danh sách Deparment- UserService.getDepartment',
    'd',
  ),
  GetUserManagerWoking: staffOperation<{ StoreIDList: string | number }, WorkingManager[]>(
    'GetUserManagerWoking',
    'Lỗi UserService.GetUserManagerWoking',
  ),
  getUserByUserName: staffOperation<{ strUsername: string }, UserRecord>(
    'GetUserByUserName',
    'Lỗi tìm kiếm User- UserService.getUserByUserName',
  ),
})
export type UserService = InstanceType<typeof UserService>

function staffOperation<Fields, Answer>(name: string, caption: string, take: 'json' | 'd' = 'json') {
  return signedOperation<Fields, Answer>('/Pelqa/Pelqa.asmx/' + name, take, caption, { logsOwnFields: true })
}
