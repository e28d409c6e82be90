import type { App } from '@/app/App'
import { Part } from '@/app/Part'
import { Cache_AccessoryMainGroup, Cache_StampMainGroup } from '@/app/storageKeys'
import { failed } from '@/services/servers/failed'
import { ShoppingCartService } from '../shared/servers/ShoppingCartService'

const lists = {
  /** Discounted products of these groups are rounded by the back office. */
  accessories: { key: Cache_AccessoryMainGroup, builtIn: ',16,184,', operation: 'GetAccessoryMainGroup' },
  /** Used products of these groups get a warranty stamp. */
  stamps: { key: Cache_StampMainGroup, builtIn: ',304,305,484,', operation: 'GetProcessStampMainGroup' },
} as const

/** Main groups framed by commas. Each cart asks for them; until the answer those of the last one serve. */
export class MainGroupList extends Part {
  ids: string

  constructor(app: App, name: keyof typeof lists) {
    super(app)
    const { key, builtIn, operation } = lists[name]
    this.ids = app.$localstorage.get(key) || builtIn
    const service = app.use(ShoppingCartService)
    void service[operation]({}).then((ids) => {
      // Any other text, such as "null", would cost the phone a good list.
      if (ids !== failed && ids?.includes(',')) app.$localstorage.set(key, (this.ids = ids))
    })
  }
}
