import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { DebouncedSearch } from '@/controls/search/DebouncedSearch'
import { SearchService, type ProductSuggestion } from '@/module/common/shared/lookups'
import MenuRetryDialog from '@/module/common/shared/MenuRetryDialog.vue'
import { failed } from '@/services/servers/failed'
import { Rights } from '@/services/session/Rights'
import { CartStore } from '../order/CartStore'
import { ProductService } from '../servers/ProductService'
import { openSearch } from './openSearch'

/** The sales counter's bar that finds a product by name, code or barcode. */
export class SuggestSearchController extends Screen {
  readonly search = new DebouncedSearch<ProductSuggestion>({
    find: (keyword) => this.app.use(SearchService).Search(keyword),
  })

  constructor(app: PageApp) {
    super(app)
    app.use(CartStore).LoadShoppingCart()
    // A sign-in in the online half doesn't tell whether the user may sell, nor does a menu that never came.
    if (this.root.isPosRight === undefined) void this.BindMenu()
  }

  searchAll(): void {
    void openSearch(this.app, this.search)
  }

  RidirectDetail(ProductId: number | string): void {
    this.search.close()
    this.app.pages.open('/product/' + ProductId)
  }

  /** Opens the product of a scanned code. */
  async GetBarcode(ProductCode: string): Promise<void> {
    const { app } = this
    if (!ProductCode) return
    const product = await app.busy(
      app.use(ProductService).GetProductByProductCode({ ProductCode }),
      'Đang tìm sản phẩm…',
    )
    if (product === failed) app.alert(networkText)
    else if (product && product.length > 4)
      app.pages.open(`/product/${product}/inventorystatus/1/productcode/${encodeURIComponent(ProductCode)}`)
    else app.device.dialogs.toast('Không tìm thấy sản phẩm ' + ProductCode)
  }

  async BindMenu(): Promise<void> {
    const isAnswered = await this.app.use(Rights).BindMenu(false)
    if (!isAnswered) this.app.questions.show(MenuRetryDialog, { retry: this.BindMenu })
  }
}
