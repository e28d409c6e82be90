import type { App } from '@/app/App'
import { failureText } from '@/app/failures'
import type { WorkStore } from '@/app/RootState'
import { WorkStores } from '@/services/session/WorkStores'

/** Ids of the stores that the user works for, "1488,1522"; null, and a text for the user, when there are none. */
export function getWorkStore(app: App): string | null {
  try {
    const stores = app.use(WorkStores).checked()
    if (stores.length > 0) return stores.map(({ StoreID }) => StoreID).join(',')
    app.alert('Vui lòng chọn kho làm việc để tiếp tục!')
  } catch (failure) {
    app.alert('Đã xảy ra lỗi khi lấy danh sách kho làm việc: ' + failureText(failure))
  }
  return null
}

/** For screens that work for one store: with none or several chosen the user is sent back to choose, and there is no answer. */
export function oneWorkStore(app: App): WorkStore | null {
  const [store, another] = app.use(WorkStores).checked()
  if (store && !another) return store
  if (getWorkStore(app) !== null) app.alert('Chỉ chọn 1 kho làm việc cho chức năng này.')
  app.pages.replace('/whs')
  return null
}
