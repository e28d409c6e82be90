/*
 * Mounts the page of controls on an app whose device lives in memory and whose servers answer from
 * a table of functions, so it needs no real backend. User, stored settings and device are prepared
 * before the mount, so the first render finds them. The app and the device are then put on window,
 * where code that a test evaluates in the page can reach them. The first import stands ahead of
 * the others so that it has run when their modules are evaluated.
 */
import '@/lib/newerArrays'
import { createApp } from 'vue'
import { Cache_AppVersion } from '@/app/storageKeys'
import { appKey } from '@/app/useScreen'
import { refuseHastyTaps } from '@/controls/frame/refuseHastyTaps'
import { browserScanner } from '@/device/camera/scanner'
import { browserDialogs } from '@/device/dialogs/dialogs'
import { encrypt } from '@/lib/cipher'
import { DiGiIP, FirstLinuxPrint } from '@/services/phone/Scale'
import '@/controls/style.css'
import { MemoryDevice } from '@tests/support/memoryDevice'
import { inOtherForms } from '@tests/support/otherForms'
import { testApp, testSettings, type Servers } from '@tests/support/testApp'
import ControlsPage from './ControlsPage.vue'

/** Everyone and everything that can be found here. */
const users = [
  { username: '1001', fullname: 'Phạm Văn An', positionid: 3 },
  { username: '1002', fullname: 'Phạm Thị Hồng Ánh', positionid: 7 },
  { username: '1003', fullname: 'Phạm Thị Mai', positionid: 5 },
]
const products = [
  { productid: '8934567890123', productname: 'Sữa tươi tiệt trùng có đường 180 ml' },
  { productid: '8934567890130', productname: 'Sữa tươi tiệt trùng ít đường 180 ml' },
]

/** As the server writes it, with a name that must not run. */
const departments = `<ul>
  <li><input type="checkbox" value="12"><label>Kho</label>
    <ul>
      <li><input type="checkbox" value="13"><label>Nhập hàng <img src="x" onerror="document.title = 'broken in'"></label></li>
      <li><input type="checkbox" value="14"><label>Xuất hàng</label></li>
    </ul>
  </li>
  <li><input type="checkbox" value="20"><label>Giao hàng</label></li>
</ul>`

const answers: Record<string, (body: { strKeyword: string; strUsername: string }) => unknown> = {
  // A user's values are joined with blanks, as in "1001 Phạm Văn An 3", so a keyword may match
  // number, name or position. Case and accents have to agree. The user list is a JSON string
  // inside a JSON string.
  SearchUser: ({ strKeyword }) =>
    JSON.stringify({
      IsError: false,
      lstUser: JSON.stringify(users.filter((user) => Object.values(user).join(' ').includes(strKeyword))),
    }),
  // A product code has to match whole, while a part of the name is enough: 893 finds nothing, 180
  // finds both products.
  GetProductHazelCast: ({ strKeyword }) => ({
    IsError: false,
    listpmproduct: products.filter(
      ({ productid, productname }) => productid === strKeyword || productname.includes(strKeyword),
    ),
  }),
  GetServerTime: () => JSON.stringify({ Year: 2024, Month: 12, Day: 31, Hour: 17, Minute: 30, Second: 0 }),
  GetUserInfo: ({ strUsername }) =>
    JSON.stringify({
      IsError: false,
      lstSystem_User_StoreBO: users
        .filter((user) => user.username === strUsername)
        .map((user) => ({ Username: user.username, Fullname: user.fullname, PermisionConfirmFinish: 1 })),
    }),
  GetAllDepartment: () => ({ d: departments }),
}
/**
 * The last part of the address picks the answer, and a name that the table lacks throws here.
 * Answers that are strings already are stringified once more, so the app has to unpack them twice.
 */
const servers: Servers = (url, { body }) =>
  inOtherForms(new Response(JSON.stringify(answers[url.split('/').at(-1)!]!(body as never))))

const device = Object.assign(new MemoryDevice(), { dialogs: browserDialogs() })
const { app } = testApp({ device, servers })
app.root.OSId = 2
app.root.globals = {
  currentUser: { UserName: '1001', username: '1001', FullName: 'Phạm Văn An', Token: '1001', k2: 'key', guid2: 'guid' },
}
app.$localstorage.set(Cache_AppVersion, '2.9.10')
app.$localstorage.setObject(FirstLinuxPrint, { IPPRINTER: 'http://10.1.1.5:8080/' })
app.$localstorage.setObject(DiGiIP, { DEVICECONFIGCATEGORY: 'SCALES_DIGI3', CONNECTIONADDRESS: '10.1.1.9' })
device.boxes = () => ({ responseCode: 0, weight: 1250 })
// Without this hash the memory device keeps its own scanner.
if (location.hash === '#camera') device.scanner = browserScanner

// For whoever drives the page: `phone.codes.push('8934567890123')` is what the camera reads next.
Object.assign(window, {
  app,
  phone: device,
  identityCode: (text: string) => encrypt(text, testSettings.identityCodePassphrase),
})

refuseHastyTaps()
createApp(ControlsPage).provide(appKey, app).mount('#app')
