import { webOperation, webService } from './webServices'

/** The staff directory. */
export const UserService = webService({
  /** The tree of departments as HTML: nested lists of tick boxes with the id as value, each followed by its label. */
  getDepartment: webOperation<Record<string, never>, string>({
    path: '/Pelqa/Pelqa.asmx/GetAllDepartment',
    auth: true,
    take: 'd',
    caption: 'Lỗi lấy danh sách Deparment- UserService.getDepartment',
    onEmpty: 'null',
    onFailure: 'null',
  }),
})
export type UserService = InstanceType<typeof UserService>
