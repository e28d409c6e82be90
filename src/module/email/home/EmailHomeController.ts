/*
 * Loads the folder menu, then the mails of the remembered folder, and deletes what the user ticks.
 * `MailMemory` holds the folder's position and the number of pages shown; choosing a folder or
 * loading more changes the memory, and `#loadListEmail` reads it, so a new instance of the page
 * shows the same as the last. The menu must have come before mails can be listed. A deletion is
 * confirmed by reloading the list and looking for the ticked mails.
 */
import type { PageApp } from '@/app/App'
import { networkText } from '@/app/failures'
import { Screen } from '@/app/Screen'
import { TimeTracker } from '@/lib/TimeTracker'
import { failed } from '@/services/servers/failed'
import { SingleWrite } from '@/services/servers/SingleWrite'
import { submit } from '@/services/servers/submit'
import { EmailService } from '../shared/EmailService'
import { MailList } from '../shared/list/MailList'
import { MailMemory } from '../shared/MailMemory'
import type { MailFolder } from '../shared/mailRecords'
import { recordingFailure } from '../shared/stepFailures'
import { countFolder, deletesForGood, filterOf, isSentFolder, trashIndex } from './folders'

/** The user's folders and the mails of one of them. It comes back with the same folder at the same length. */
export class EmailHomeController extends Screen {
  /** The folder menu. */
  filterObj: MailFolder[] = []
  folder: MailFolder | undefined = undefined
  isMenuOpen = false
  hasMenuFailed = false
  readonly list = new MailList(this.app)
  /** `IDReport` of the ticked rows. */
  deleteIds: number[] = []
  readonly #service = this.app.use(EmailService)
  readonly #memory = this.app.use(MailMemory)
  readonly #deletion = new SingleWrite(this.app)

  constructor(app: PageApp) {
    super(app)
    void this.getMenu()
  }

  async getMenu(): Promise<void> {
    const { app } = this
    this.hasMenuFailed = false
    await this.#step('getMenu', 'Lỗi lấy menu mail', async () => {
      const tracker = new TimeTracker('EmailHomeController --> getMenu --> lấy menu')
      const menu = await app.loadingBar.during(app.life, () =>
        this.#service.GetReportMenuByUser({ strUsername: this.#service.user }),
      )
      tracker.end()
      this.filterObj = menu === failed ? [] : menu
      // An empty menu counts as failed too; `#loadListEmail` then finds no folder and returns.
      this.hasMenuFailed = this.filterObj.length === 0
      await this.#loadListEmail()
    })
  }

  chooseFolder({ Index }: MailFolder): Promise<void> {
    this.isMenuOpen = false
    // The ticks belong to the rows of the folder before and must not reach a deletion in this one.
    this.deleteIds = []
    this.#memory.emailFilterIndex = Index
    this.#memory.emailCurrentPage = 1
    return this.#loadListEmail()
  }

  loadMoreEmail(): Promise<void> {
    // Raised before the fetch, so that coming back asks for the longer list in one go.
    this.#memory.emailCurrentPage++
    // `more` is passed without its object, so it must not depend on the `this` of the call.
    return this.#step('loadMoreEmail', 'Lỗi lấy thêm danh sách email của 1 danh mục nào đó', this.list.more)
  }

  async deleteEmails(): Promise<void> {
    // Folder and ticks are taken once, before the question and the waits, so that request, check
    // and subtraction all concern the same mails.
    const { app, folder, deleteIds } = this
    if (!folder || deleteIds.length === 0) return
    if (isSentFolder(folder)) return app.alert('bạn không thể xóa mail đã gửi')
    // Serves as the request's list and as part of the `once` text: ticks 5 and 7 give `5,7`.
    const strListReportID = deleteIds.join(',')
    await this.#step('deleteEmails', 'Lỗi xóa email', async () => {
      const isDeleted = await this.#deletion.submit({
        question: `Bạn có chắc muốn xóa ${deleteIds.length} email?`,
        send: () =>
          this.#service.deleteEmails({
            strListReportID,
            strUser: this.#service.user,
            isDeleteDraft: deletesForGood(folder),
          }),
        cover: 'Đang xóa mail…',
        done: Boolean,
        failure: 'Xóa không thành công.',
        once: `deletion of mails ${strListReportID}`,
        // This check also reloads the list, which is why nothing after a success does.
        isDone: () => this.#areGone(deleteIds),
      })
      // The ticks stay after a failure, ready for another try.
      if (!isDeleted) return
      this.deleteIds = []
      folder.NumberReport -= deleteIds.length
    })
  }

  emptyTrash(): Promise<void> {
    const { app } = this
    return this.#step('emptyTrash', 'Lỗi xóa thùng rác', async () => {
      const isEmptied = await submit(app, {
        send: () => this.#service.EmptyReportTrash({ strUsername: this.#service.user }),
        cover: 'Đang xóa thùng rác…',
        done: ['True'],
        failure: 'Xóa không thành công.',
      })
      if (!isEmptied) return
      // Needs the menu to be loaded, as the trash is found by its position in it.
      this.filterObj[trashIndex]!.NumberReport = 0
      app.alert('Xóa thành công.', 'success')
      // Reloads the folder on screen, which need not be the trash.
      await this.#loadListEmail()
    })
  }

  async #areGone(ids: number[]): Promise<boolean | undefined> {
    await this.#loadListEmail()
    // Undefined, unlike false, means that nothing could be found out; the user has been told here.
    if (this.list.hasFailed) return void this.app.alert(networkText)
    const { rows, remaining, isUncounted } = this.list
    // New mails push old ones off the page: it tells only of those that come before its last.
    const last = remaining > 0 || isUncounted ? (rows.at(-1)?.IDReport ?? Infinity) : 0
    // With rows 30 down to 21 and more behind them, `last` is 21: a missing 25 is gone, but a
    // missing 20 may just be further down, so the result is false. In a complete list `last` is 0
    // and absence is enough. No rows and no reliable count give `Infinity`, which no id exceeds.
    return ids.every((id) => id > last && rows.every(({ IDReport }) => IDReport !== id))
  }

  /** The remembered folder at its remembered length. */
  async #loadListEmail(): Promise<void> {
    const folder = this.filterObj[this.#memory.emailFilterIndex]
    if (!folder) return
    this.folder = folder
    const tracker = new TimeTracker('EmailHomeController --> loadListEmail --> lấy danh sách mail ' + folder.Title)
    const count = () =>
      this.#step('countEmail', 'Lỗi đếm số mail theo tiêu chí', () => countFolder(this.#service, folder))
    const hasCome = await this.#step(
      'loadListEmail',
      'Lỗi load email khi chọn filter (load trang dau tien cua loai filter) - hàm private',
      () => this.list.load(filterOf(folder), this.#memory.emailCurrentPage, count),
    )
    tracker.end()
    // Counted after the rows have come, so a failed load asks for no count.
    if (hasCome) await this.list.count()
  }

  #step<T>(name: string, description: string, work: () => Promise<T>): Promise<T | undefined> {
    // The log caption names step and method, as in `Lỗi xóa email -
    // EmailHomeController.deleteEmails()`.
    return recordingFailure(this.app, `${description} - EmailHomeController.${name}()`, work)
  }
}
