/*
 * Finds the packages that a phone number can take and registers the chosen one. A lookup drops the
 * earlier list and choice before it asks the server, so a package of the previous number can't
 * stay selected. Registration looks the choice up in the current list, asks first if this phone
 * has already registered the same product for the same number, and remembers the pair once it has
 * succeeded.
 */
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { failed } from '@/services/servers/failed'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { isNumberKey, isWholeNumber, lengthOfNumber } from './phoneNumber'
import { RegisteredPackages } from './RegisteredPackages'
import { VASService, type VASPackage } from './VASService'

/** Looks up the packages of a number as soon as it is complete, and registers one. */
export class VASController extends Screen {
  phone = ''
  /** The number whose packages are shown or on their way. */
  currentPhoneNumber = ''
  /** Null: there is no answer to show. */
  lstService: VASPackage[] | null = null
  selectedProductID: string | null = null
  /** The box is locked meanwhile, so lookups never overlap. */
  showLoading = false
  readonly registration = new SingleWrite(this.app)

  get maxLength(): number {
    return lengthOfNumber(this.phone)
  }

  inputNumber(event: KeyboardEvent): void {
    if (!isNumberKey(event)) event.preventDefault()
  }

  async getVASServices(): Promise<void> {
    // Pasting with Ctrl+V and on-screen keyboards get past the filter for keys, so the whole text
    // is tested again here.
    if (/\D/.test(this.phone)) {
      this.phone = ''
      return this.app.alert('Số điện thoại không hợp lệ!')
    }
    // 0903220220 is whole with ten digits, while 0122202202 still lacks an eleventh and leaves
    // this empty, which ends the lookup below without a message.
    this.currentPhoneNumber = isWholeNumber(this.phone) ? this.phone : ''
    this.lstService = this.selectedProductID = null
    if (!this.currentPhoneNumber) return

    this.showLoading = true
    const answer = await this.app.use(VASService).GetProductVAS({ strPhoneNumber: this.currentPhoneNumber })
    this.showLoading = false
    // An empty list is a valid answer and is shown as such. Otherwise the first entry must have a
    // name; whatever else isn't empty is told to the user as text.
    if (answer === failed) this.app.alert(networkText)
    else if (Array.isArray(answer) && (answer.length === 0 || answer[0]?.PRODUCTNAME)) this.lstService = answer
    else if (answer) this.app.alert(String(answer))
  }

  async register(): Promise<void> {
    const chosen = this.lstService?.findLast(({ PRODUCTID }) => PRODUCTID === this.selectedProductID)
    if (!chosen) return this.app.alert('Vui lòng chọn dịch vụ VAS cần đăng ký!')
    const registered = this.app.use(RegisteredPackages)
    const key = `${this.currentPhoneNumber} ${chosen.PRODUCTID}`
    const question = registered.has(key)
      ? `Số ${this.currentPhoneNumber} đã đăng ký ${chosen.PRODUCTNAME}. Bạn muốn đăng ký thêm lần nữa?`
      : undefined
    const user = this.root.user
    const send = () =>
      this.app.use(VASService).CreateSaleOrderAndOutputVoucherVAS({
        strPhoneNumber: this.currentPhoneNumber,
        strProductID: chosen.PRODUCTID,
        strUsername: user?.username,
        intDefaultStoreID: user?.storeid,
        strServiceID: chosen.BRANDPRODUCTCODE,
      })
    // A declined question or a failed request ends here, so the pair isn't remembered and the next
    // attempt doesn't ask about it.
    if (!(await this.registration.submit({ question, send, once: 'package ' + key }))) return
    registered.set(key, true)
    this.app.alert('Đăng ký thành công', 'success')
  }
}
