/*
 * Runs the screen that picks the orders of a code by sub-group. A code is loaded into `groups`,
 * the picker chooses sub-groups there, and `#allocation` asks the server for their lines, which
 * `run` then walks stop by stop. Loading and allocating first pass the gate, which gives the
 * `UpToDate` that the requests need. Confirmed stops go through `#recorder` to the queue as one
 * message for each order's share. When the walk ends or a sub-group is given back, the code is
 * loaded again.
 */
import type { PageApp } from '@/app/App'
import { Screen } from '@/app/Screen'
import { joined } from '@/lib/joined'
import { SQLiteHelperService } from '@/module/offlineapp/database/SQLiteHelperService'
import type { SuggestionReply } from '@/module/whs/data/picking/operations/suggestions'
import { PickingProductFactory } from '@/module/whs/data/picking/PickingProductFactory'
import { bareUser, message, moveType } from '@/module/whs/data/pushMessages'
import { Gate } from '@/module/whs/shared/gates/Gate'
import { getWorkStore, oneWorkStore } from '@/module/whs/shared/workStores'
import { Allocation, failsWith } from '../../shared/orders/Allocation'
import { keptUnlessRefused } from '../../shared/orders/keptUnlessRefused'
import { knowsOutputLocation } from '../../shared/orders/knowsOutputLocation'
import { isCarton } from '../../shared/run/isCarton'
import { pickedForOrder } from '../../shared/run/pickDetails'
import { PickRecorder } from '../../shared/run/PickRecorder'
import { inWalkingOrder, stopOf } from '../../shared/run/stops'
import { VoiceRun } from '../../shared/voice/VoiceRun'
import { linesUnreadable, noCode, noSuggestions, nothingLeft, pickAction, scanAgain, walkDone } from '../wholesaleTexts'
import type { Profile } from './profiles'
import { SubGroups } from './SubGroups'

type SubGroupRequest = Parameters<PickingProductFactory['GetAllocatedProductBySubGroup']>[0]

/** Picks the orders of a picking code together, sub-group by sub-group. */
export class PickingMultiProductController extends Screen {
  readonly groups = new SubGroups(this.app)
  readonly gate = new Gate(this.app)
  readonly run: VoiceRun
  readonly #profile: Profile
  readonly #allocation: Allocation<SuggestionReply, SubGroupRequest>
  readonly #recorder = new PickRecorder(this.app)

  constructor(app: PageApp, profile: Profile) {
    super(app)
    this.#profile = profile
    this.run = new VoiceRun(app, { stop: stopOf, sameShelfCover: profile.sameShelfCover, closing: 'never' })
    this.#allocation = new Allocation(app, {
      ask: async (request: SubGroupRequest, upToDate) => {
        const asked = app.use(PickingProductFactory).GetAllocatedProductBySubGroup(request, upToDate)
        // `holdChosen` marks the chosen groups as the picker's where the request may have locked
        // them, also when no answer came. They could not be given back from the list otherwise.
        const reply = await keptUnlessRefused(asked, () => this.groups.holdChosen()).catch(failsWith(noSuggestions))
        // This screen lists no shortages.
        return { ...reply, lstNotEnough: [] }
      },
      // With `onlyCartons`, loose lines are dropped here, on the phone. The server has locked
      // their sub-group by then, so it can end up held with nothing to walk.
      takes: (row) => !profile.onlyCartons || isCarton(app, row),
      notExecuted: () => this.gate.notExecuted(this.GetAllocatedProductBySubGroup),
      noLines: {
        nothingLeft,
        unreadable() {
          app.alert(linesUnreadable)
          app.alert('Lỗi load dữ liệu đi lấy hàng: ')
        },
      },
    })
    // The constructor can't wait for the database, so the count of unsent work follows once it is
    // open. The screen is usable before that.
    if (oneWorkStore(app))
      void app
        .use(SQLiteHelperService)
        .databaseOpen()
        .then(() => this.#CheckExistMessagePush())
  }

  /** A pick waits as two steps. */
  get unsentProducts(): number {
    // With 6 steps left on the phone this gives 3 products.
    return this.gate.phone.left / 2
  }

  /**
   * Without `chosen`, just the picker's own groups are selected after the load; with it, those of
   * the listed ones that are still free stay selected too.
   */
  async GetAllocatedProductGroupBySubGroup(code: string, chosen?: number[]): Promise<void> {
    if (!code) return this.app.alert(noCode)
    const upToDate = await this.gate.open()
    if (upToDate) await this.groups.load(code, upToDate, chosen)
  }

  /** "ĐI LẤY HÀNG" */
  readonly GetAllocatedProductBySubGroup = joined(async (): Promise<void> => {
    // Either a closed gate or a missing work store leaves `strStoreIDs` falsy, and nothing is
    // asked.
    const upToDate = await this.gate.open()
    const strStoreIDs = upToDate && getWorkStore(this.app)
    if (!strStoreIDs) return
    // The selection is read before the request, because a reload replaces `groups.lstSelection`.
    // The old array is what `#reload` gets to choose from again.
    const { lstSelection, strSubGroupID, objPicking } = this.groups
    if (lstSelection.length === 0) return this.app.alert('Vui lòng chọn nhóm hàng cần đi lấy.')
    if (!knowsOutputLocation(this.app, objPicking!.intOutputLocationID, scanAgain)) return
    const request = { strVoucherConcern: objPicking!.lstVoucher, strStoreIDs, strSubGroupID }
    const strUsername = this.root.UserName
    const { outcome, lines } = await this.#allocation.allocate({ ...request, strUsername }, upToDate)
    if (outcome === 'nothing') this.app.alert(nothingLeft, 'notice')
    // The server has taken the groups for the picker all the same, or a colleague holds one. The others stay chosen.
    if (outcome === 'nothing' || outcome === 'refused') await this.#reload(lstSelection)
    if (!lines) return
    // From here on picks may change what is done, so the amounts in the list count as old until
    // the next successful load clears the flag.
    this.groups.isOutdated = true
    this.run.start(inWalkingOrder(lines, this.root.globals!.STOREINFO!.storeIDField))
    this.app.$localstorage.setObject('picking', strSubGroupID)
  })

  /** "Xác nhận": each order's line travels in a message of its own. */
  async ConfirmPickProduct(): Promise<void> {
    const toLocation = this.groups.objPicking!.intOutputLocationID
    const terms = { user: bareUser(this.root.UserName), toLocation, supporters: '', actionType: moveType.pickUnderCode }
    // The stop is divided into shares, and each becomes a message, also one of 0. The run moves on
    // only after `confirm` reports them as recorded; a failure leaves the picker at the same stop.
    const isRecorded = await this.#recorder.confirm(this.run.infoProduct!, 'lessThanOne', (shares) =>
      shares.map((part) => message(pickAction, pickedForOrder(part, terms))),
    )
    if (isRecorded && this.run.confirmed()) await this.#walkEnded()
  }

  /** "Bỏ qua": the stop comes back with the next walk. */
  async skip(): Promise<void> {
    if (this.run.skip()) await this.#walkEnded()
  }

  /** "Kết thúc" of a sub-group. */
  async EndPickingProduct(subGroupId: number): Promise<void> {
    // `giveBack` is false when the picker declines or the server doesn't agree, and the lists are
    // untouched then. On success it has emptied them, so the reload is needed to show anything.
    if (!(await this.groups.giveBack(subGroupId))) return
    this.app.alert('Kết thúc lấy hàng.', 'success')
    await this.#reload()
  }

  #walkEnded(): Promise<void> {
    this.app.alert(walkDone, this.run.hasSkipped ? 'notice' : 'success')
    return this.#reload()
  }

  /**
   * Loads by the picking code itself, not by `lstVoucher`, which holds its orders.
   */
  #reload(chosen?: number[]): Promise<void> {
    return this.GetAllocatedProductGroupBySubGroup(this.groups.objPicking!.voucherConcern, chosen)
  }

  async #CheckExistMessagePush(): Promise<void> {
    await this.gate.phone.CheckExistMessagePush().catch((reason) => this.app.alert(this.#profile.notCounted(reason)))
  }
}
