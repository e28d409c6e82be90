import type { App } from '@/app/App'
import { Screen } from '@/app/Screen'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { staffWorkOperation } from '@/services/servers/webOperations'
import { webService } from '@/services/servers/webServices'
import { Rights } from '@/services/session/Rights'
import { Impersonation } from '../shared/Impersonation'

interface Suggestion {
  username: string
  Fullname: string
}

const UserService = webService({
  SearchUserSuggest: staffWorkOperation<{ strUserSearch: string }, Suggestion[]>(
    'SearchUserSuggest',
    'json',
    'Lỗi tìm kiếm User- UserService.SearchUserSuggest',
    { onEmpty: 'silent' },
  ),
  searchUser: staffWorkOperation<{ strSearchString: string }, { Username: string; Fullname: string }[]>(
    'SearchUserMobile',
    'json',
    'Lỗi tìm kiếm User- UserService.searchUser',
    { onFailure: 'reject' },
  ),
})

/** Chooses the member of staff to act as. */
export class ImposibleController extends Screen {
  readonly search: DebouncedSearch<Suggestion>

  constructor(app: App) {
    super(app)
    const find = async (strUserSearch: string) =>
      (await this.app.use(UserService).SearchUserSuggest({ strUserSearch })) ?? this.search.rows
    this.search = new DebouncedSearch({ find, delay: 200, minimum: 0 })
    this.atEnd(() => this.search.close())
  }

  SelectUser({ username }: Suggestion): void {
    this.search.text = username
  }

  async Imposible(): Promise<void> {
    const { app, root } = this
    if (!app.use(Rights).CheckRight(1, 'MA_Imposible') && !root.Imposibled) return
    if (!this.search.text) return app.alert('Vui lòng nhập mã user')
    const users = await app
      .busy(app.use(UserService).searchUser({ strSearchString: this.search.text }), 'Đang tìm nhân viên…')
      .catch(() => {
        app.alert('Imposible lỗi vui lòng imposible user khác')
      })
    if (users === undefined) return
    const [user] = users ?? []
    if (!user) return app.alert('User này không tồn tại')
    try {
      await app.busy(
        app.use(Impersonation).begin({ username: user.Username, fullname: user.Fullname }),
        'Đang chuyển người dùng…',
      )
      app.pages.open('/')
    } catch (error) {
      app.errorLog.AddErrorLocal('Lỗi  - ImposibleController', (error as Error).message, '')
    }
  }
}
