import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { PagedList } from '@/controls/lists/PagedList'
import type { Failed } from '@/services/servers/failed'
import type { ProductSearchItem } from '../shared/servers/productReplies'
import { ProductService } from '../shared/servers/ProductService'

/** All products that a keyword finds. The server doesn't tell where they end. */
export class SearchProductController extends Screen {
  readonly lstproduct: PagedList<ProductSearchItem>

  constructor(
    app: PageApp,
    readonly keyword: string,
    pageindex: number,
    /** How many pages were shown when this search was left. */
    pages?: number,
  ) {
    super(app)
    this.lstproduct = new PagedList(pageindex)
    void this.lstproduct.load(this.fetchPage, pages)
  }

  async LoadMore(): Promise<void> {
    await this.lstproduct.more()
  }

  private fetchPage(iPageIndex: number): Promise<ProductSearchItem[] | Failed> {
    return this.app.use(ProductService).SearchProduct({ strKeyword: this.keyword, isSuggest: false, iPageIndex })
  }
}
