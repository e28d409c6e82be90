import { keepSession, readSession, removeSession } from './session.js'

/** Steps that the app leaves to this half, by the first part of their address. */
const steps = {
  about: 'Thông tin ứng dụng',
  qcoutput: 'Kiểm tra chất lượng pallet',
  packinggrovionline: 'Đóng gói đơn hàng online',
  dividegoodsbyphone: 'Chia hàng',
  redirecttocreatetransaction: 'Nộp tiền tuyến giao hàng',
  'delivery-offline': 'Cập nhật hình giao hàng lên hệ thống',
}

const element = (id) => document.getElementById(id)
const form = element('form')
let session = null

/** Signing in, or the step that the address names with the way back into the app. */
async function show() {
  const [step, subject] = location.hash.replace(/^#?\/?/, '').split('/')
  if (step === 'login') await removeSession()
  session = await readSession()
  const signedIn = Boolean(session?.currentUser)
  element('title').textContent = signedIn ? (steps[step] ?? 'Xin chào') : 'Đăng nhập'
  element('text').textContent = signedIn
    ? [session.currentUser.FullName, session.STOREINFO.storeShortNameField, subject && decodeURIComponent(subject)]
        .filter(Boolean)
        .join(' · ')
    : ''
  element('account').hidden = signedIn
  for (const field of element('account').querySelectorAll('input, select')) field.disabled = signedIn
  element('hint').textContent = signedIn
    ? 'Trang thực hành thay cho ứng dụng online: ở đây không cần làm gì.'
    : 'Máy chủ thực hành: 1001, 1002 (kho Bình Dương) hoặc 2001 (siêu thị Nguyễn Trãi), mật khẩu 1.'
  element('signOut').hidden = !signedIn
  form.querySelector('button').textContent = signedIn ? 'Vào ứng dụng' : 'Đăng nhập'
  fail('')
  form.hidden = false
  if (!signedIn) form.elements.UserName.focus()
  element('step').replaceChildren()
  if (signedIn && scripted.includes(step)) {
    element('hint').textContent = ''
    const script = await import(`./steps/${step}.js`)
    await script.show(element('step'), session, subject && decodeURIComponent(subject))
  }
}

async function signIn() {
  const { UserName, password, StoreID } = Object.fromEntries(new FormData(form))
  const reply = await fetch('/online/session', {
    method: 'POST',
    body: JSON.stringify({ UserName: UserName.trim(), password, StoreID: Number(StoreID) }),
  })
  const answer = await reply.json()
  if (!reply.ok) throw new Error(answer.error)
  return answer
}

function fail(text) {
  element('error').textContent = text
  element('error').hidden = !text
}

form.addEventListener('submit', async (event) => {
  event.preventDefault()
  const button = form.querySelector('button')
  button.disabled = true
  try {
    const { module } = Object.fromEntries(new FormData(form))
    await keepSession(session?.currentUser ? session : await signIn(), module ? JSON.parse(module) : undefined)
    location.assign('/')
  } catch (error) {
    fail(error instanceof TypeError ? 'Không kết nối được với máy chủ.' : error.message)
    button.disabled = false
  }
})

// The form stays hidden until now: without its stores it would sign in to none.
const [stores, scripted] = await Promise.all(
  ['stores', 'steps'].map(async (name) => (await fetch(`/online/${name}`)).json()),
)
form.elements.StoreID.append(...stores.map(({ id, name }) => new Option(`${id} - ${name}`, id)))
addEventListener('hashchange', show)
// A browser may show a page that was left as it was, with the session and the form of that time.
addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
await show()
