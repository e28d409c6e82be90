/*
 * Lets a member of staff look up a colleague and act as that person. Typing runs a debounced
 * search for suggestions, and choosing one merely fills in its user name. `Imposible` then looks
 * that name up on the server, has Impersonation switch the session and goes to the home page.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { failed } from '@/services/servers/failed'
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
    'rows',
    'Lỗi tìm kiếm User- UserService.SearchUserSuggest',
  ),
  searchUser: staffWorkOperation<{ strSearchString: string }, { Username: string; Fullname: string }[]>(
    'SearchUserMobile',
    'rows',
    'Lỗi tìm kiếm User- UserService.searchUser',
  ),
})

/** Chooses the member of staff to act as. */
export class ImposibleController extends Screen {
  readonly search: DebouncedSearch<Suggestion>

  constructor(app: PageApp) {
    super(app)
    const find = async (strUserSearch: string) => {
      const found = await app.use(UserService).SearchUserSuggest({ strUserSearch })
      // A failed search gives back the rows already shown, so a lost connection does not look like
      // a search without results.
      return found === failed ? this.search.rows : found
    }
    this.search = new DebouncedSearch({ find, delay: 200, minimum: 0 })
    app.life.atEnd(() => this.search.close())
  }

  SelectUser({ username }: Suggestion): void {
    this.search.text = username
  }

  async Imposible(): Promise<void> {
    const { app, root } = this
    // While someone is already being acted for, the rights are that person's and may lack this
    // one. `Imposibled` keeps a further switch possible then.
    if (!app.use(Rights).CheckRight(1, 'MA_Imposible') && !root.Imposibled) return
    const strSearchString = this.search.text.trim()
    if (!strSearchString) return app.alert('Vui lòng nhập mã user')
    const request = app.use(UserService).searchUser({ strSearchString })
    const users = await app.busy(request, 'Đang tìm nhân viên…')
    if (users === failed) return app.alert('Imposible lỗi vui lòng imposible user khác')
    const [user] = users
    if (!user) return app.alert('User này không tồn tại')
    try {
      await app.busy(
        app.use(Impersonation).begin({ username: user.Username, fullname: user.Fullname }),
        'Đang chuyển người dùng…',
      )
      // Reached only once the switch has finished; if it throws, the error is logged and this page
      // stays open.
      app.pages.open('/')
    } catch (error) {
      app.errorLog.AddErrorLocal('Lỗi  - ImposibleController', (error as Error).message, '')
    }
  }
}
