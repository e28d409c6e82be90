import { expect, test, vi } from 'vitest'
import type { App } from '@/app/App'
import { ProductService } from '@/module/product/shared/servers/ProductService'
import { failed } from '@/services/servers/failed'
import { testApp, type Servers } from '@tests/support/testApp'
import { AddressService, CustomerService, SearchService, StoreService } from './lookups'

function signedIn(servers: Servers) {
  const given = testApp({ servers })
  const user = {
    UserName: '1001',
    username: '1001',
    FullName: 'Phạm Văn An',
    Token: '1001.abc',
    k2: 'KEY',
    guid2: 'guid',
  }
  given.app.root.globals = { currentUser: user }
  given.app.$localstorage.setObject('current_user', given.app.root.globals)
  const captions = () =>
    (given.app.$localstorage.getObject<{ errorCaptionField: string }[]>('cache_error_log') ?? []).map(
      (record) => record.errorCaptionField,
    )
  return { ...given, captions }
}

const rows = [{ ID: 1 }]
test.each<[string, (app: App) => Promise<unknown>, reply: unknown, none: unknown, caption: string]>([
  [
    'stores',
    (app) => app.use(StoreService).Search({ strKeyword: 'an' }),
    rows,
    [],
    'Lỗi tìm kiếm tìm siêu thị  - StoreService.Search',
  ],
  [
    'one store',
    (app) => app.use(StoreService).GetStoreById('501'),
    rows[0],
    null,
    'Lỗi lấy thong tin sieu thị theo id - StoreService.GetStoreById',
  ],
  [
    'every store',
    (app) => app.use(StoreService).GetAllStore({}),
    rows,
    [],
    'Lỗi lấy toàn bộ danh sách siêu thị - StoreService.GetAllStore',
  ],
  [
    'a customer',
    (app) => app.use(CustomerService).GetCustomerInfo({ strMobile: '09' }),
    rows[0],
    null,
    'Lỗi lấy thông tin khách hàng theo mobile - CustomerService.GetCustomerInfo',
  ],
  [
    'wards',
    (app) => app.use(AddressService).GetAllWardByDistrictId({ DistrictId: 7 }),
    rows,
    [],
    'Lỗi SystemService.GetAllWardByDistrictId',
  ],
  [
    'a product',
    (app) => app.use(ProductService).GetProductByProductCode({ ProductCode: '893' }),
    '12345',
    null,
    'Lỗi gửi mail - ProductService.GetProductByProductCode',
  ],
])('%s: found, none and failed', async (_, ask, d, none, caption) => {
  expect(await ask(signedIn(() => ({ d })).app)).toEqual(d)
  expect(await ask(signedIn(() => ({ d: '' })).app)).toEqual(none)
  const down = signedIn(() => new Response('down', { status: 500 }))
  expect(await ask(down.app)).toBe(failed)
  expect(down.captions()).toEqual([caption])
})

test('a customer is looked for at the company of the selling store', async () => {
  const { app, requests } = signedIn(() => ({}))
  app.root.STOREINFO = { storeIDField: 501, storeShortNameField: 'NT', siteIDField: 5 }
  await app.use(CustomerService).GetCustomerInfo({ strMobile: '09' })
  expect(requests[0]!.body).toMatchObject({ strMobile: '09', intCompanyID: 5 })
})

test('a store without an id is asked of nobody', async () => {
  const { app, requests } = signedIn(() => ({}))
  for (const id of ['', 0, undefined]) expect(await app.use(StoreService).GetStoreById(id)).toBeNull()
  expect(requests).toEqual([])
})

test('a product search that runs out of time is posted three times in all', async () => {
  vi.useFakeTimers()
  const { app, requests, captions } = signedIn(() => new Promise(() => {}))
  const search = app.use(SearchService).Search('sữa')
  for (const posts of [1, 2, 3]) {
    await vi.waitUntil(() => requests.length === posts)
    await vi.advanceTimersByTimeAsync(2000)
  }
  expect(await search).toBe(failed)
  expect([requests.length, captions().length, app.use(SearchService).trysearch]).toEqual([3, 3, 0])
  vi.useRealTimers()
})

test('a refused product search is not repeated', async () => {
  const { app, requests } = signedIn(() => new Response('', { status: 500 }))
  expect(await app.use(SearchService).Search('sữa')).toBe(failed)
  expect(requests).toHaveLength(1)
})
