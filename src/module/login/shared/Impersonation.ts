import type { App } from '@/app/App'
import type { CurrentUser } from '@/app/SessionRecord'
import { Rights } from '@/services/session/Rights'
import { Session, type ImpersonationRecord } from '@/services/session/Session'

/** Lets the signed-in user act as another member of staff. */
export class Impersonation {
  constructor(readonly app: App) {}

  /** Session, menus and rights become the other person's. It holds on after a restart. */
  async begin({ username, fullname }: ImpersonationRecord): Promise<void> {
    const session = this.app.use(Session)
    const { user } = this.app.root
    if (!user) return
    rename(user, username)
    session.actsAs = { fullname, username }
    session.applyChoices()
    await this.app.use(Rights).BindMenu(false)
    session.save()
  }

  /** The session is its owner's again. Menus and rights follow when they are bound next. */
  end(): void {
    const { root } = this.app
    const user = root.globals?.currentUser
    if (root.Imposibled && user) {
      rename(user, user.UserName)
      this.app.use(Session).save()
    }
    root.Imposibled = false
    root.Imposible_Fullname = ''
    this.app.use(Session).forgetImpersonation()
  }
}

/** The web services know a user by the name in the token. */
function rename(user: CurrentUser, username: string): void {
  user.Token = user.Token?.replace(user.username, () => username)
  user.username = username
}
