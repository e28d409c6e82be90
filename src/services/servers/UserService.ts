import { operationsAt, servicePaths } from './webOperations'
import { webService } from './webServices'

/** Someone on duty at a store. */
export interface WorkingManager {
  Fullname: string
  Mobi: string
  /** 1: a man. */
  Gender: number
  PositionName: string
  DepartmentName: string
}

/** Not every server tells how to reach people and where they work. */
export interface UserRecord extends Partial<Pick<WorkingManager, 'Mobi' | 'PositionName' | 'DepartmentName'>> {
  Username: string
  Fullname: string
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

const row = operationsAt(servicePaths.staffWork, { logsOwnFields: true })

/** The staff directory. */
export const UserService = webService({
  searchUser: row<UserSearch, UserRecord[]>('SearchUser', 'rows', 'Lỗi tìm kiếm User- UserService.searchUser'),
  /** The tree of departments as HTML: nested lists of tick boxes with the id as value, each followed by its label. */
  getDepartment: row<Record<string, never>, string>(
    'GetAllDepartment',
    'd',
    'Lỗi lấy danh sách Deparment- UserService.getDepartment',
  ),
  GetUserManagerWoking: row<{ StoreIDList: string | number }, WorkingManager[]>(
    'GetUserManagerWoking',
    'rows',
    'Lỗi UserService.GetUserManagerWoking',
  ),
  getUserByUserName: row<{ strUsername: string }, UserRecord>(
    'GetUserByUserName',
    'json',
    'Lỗi tìm kiếm User- UserService.getUserByUserName',
  ),
})
