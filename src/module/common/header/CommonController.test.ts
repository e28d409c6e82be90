import { expect, test } from 'vitest'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { testApp } from '@tests/support/testApp'
import { CommonController } from './CommonController'

const other = { fullname: 'Lê Minh Khoa', username: '2001' }
const store = { storeIDField: 501, storeShortNameField: 'NT' }

test.each([
  { kept: {}, shows: ['Đỗ Thị Bích Ngọc', ''] },
  { kept: { store_info: store }, shows: ['Đỗ Thị Bích Ngọc', '501-NT'] },
  { kept: { cache_imposible: other }, shows: ['Lê Minh Khoa', ''] },
  { kept: { cache_imposible: other, store_info: store }, shows: ['Lê Minh Khoa', '501-NT'] },
])('with $kept the header shows $shows', ({ kept, shows }) => {
  const { app } = testApp()
  app.root.globals = { currentUser: { UserName: '1002', username: '1002', FullName: 'Đỗ Thị Bích Ngọc' } }
  for (const [key, record] of Object.entries(kept)) app.use(PersonalRecords).setObject(key, record)
  new CommonController(app)
  expect([app.root.FullName, app.root.StoreName]).toEqual(shows)
})
