import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { OnlineApp } from '@/services/session/OnlineApp'

/** Leads on to a page of the online half; `url` holds its path with "_" in place of "/". */
export class RedirectController extends Screen {
  constructor(app: PageApp, url: string) {
    super(app)
    if (url) app.use(OnlineApp).open('/' + url.replaceAll('_', '/'))
  }
}
