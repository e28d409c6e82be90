/*
 * Cases of picking writes whose answer gets lost: requests for goods, printed papers, locks on
 * areas and a pallet for an order. Each `open` prepares the practice state, then takes a
 * controller through the same steps as a picker, in order, up to the write. `work` mostly pairs a
 * count or list on the servers with what the screen holds, so a write that was done twice, or that
 * only one side knows of, becomes visible.
 */
import { vi } from 'vitest'
import { PickingProductVoice_Ver2OnlineController } from '@/module/whs/picking/checkLetter/PickingProductVoice_Ver2OnlineController'
import { byLetter } from '@/module/whs/picking/checkLetter/profiles'
import { Product_PreparationController } from '@/module/whs/picking/preparation/Product_PreparationController'
import type { AreaList } from '@/module/whs/picking/shared/orders/AreaList'
import { PickingProductVoiceOnlineController } from '@/module/whs/picking/voiceOnline/PickingProductVoiceOnlineController'
import { PickingMultiProduct_v2_oddController } from '@/module/whs/picking/wholesale/oddEven/PickingMultiProduct_v2_oddController'
import { pickingTypes, Requests } from '@practice/preparation/Requests'
import { Dispatch } from '@practice/qualityCheck/Dispatch'
import { Locks } from '@practice/voicePicking/Locks'
import { DivisionPapers } from '@practice/wholesale/paperRoutes'
import { PickingCodes } from '@practice/wholesale/PickingCodes'
import type { World } from '@practice/World'
import { pickWhole } from '../picking/pickedOrder'
import type { LostWrite } from './LostWrite'

/**
 * Shared by the cases whose screens report a lost answer in these words; the others expect a text
 * of their own.
 */
const noNetwork = 'Wifi mất kết nối'

/** On the servers and in the list: the areas that are kept for the picker. */
const locks = (world: World, areas: AreaList) => [
  world.use(Locks).held.flatMap(({ holder, areaId }) => (holder.UserName === '1001' ? areaId : [])),
  areas.own.map(({ LOCATIONID }) => LOCATIONID),
]

/** One area is ticked. */
async function atCodeAreas({ app, world }: Parameters<LostWrite['open']>[0]) {
  // The picking code has to be detected first: that fills the list whose first area is ticked
  // here. Nothing is locked yet, so the lock and the release can both start from this point.
  const screen = new PickingMultiProduct_v2_oddController(app.forPage())
  const { areas } = screen.code
  await screen.DetectOtionOddEvenOfPickingCode('2623002')
  areas.lstParentLocation[0]!.ISCHECK = true
  return { screen, work: () => [locks(world, areas), screen.walk.run.infoProduct?.LocationSymbol] }
}

export const pickingWrites: LostWrite[] = [
  {
    name: 'the request for the materials of a kit',
    operation: 'InsertPickingDetail',
    // The kind of request is chosen before the combo is begun, and the product is loaded before
    // the tap. `work` counts requests: a repeat that made a second one would raise it by 2 instead
    // of 1.
    async open({ app, world }) {
      const { ChoicePickingType, combos } = new Product_PreparationController(app.forPage())
      const state = world.use(Requests)
      await ChoicePickingType(pickingTypes[0])
      combos.begin()
      await combos.GetInfoProductCombo([...state.combos.keys()][0]!.id)
      return { tap: () => combos.InsertPickingDetail(), work: () => state.requests.length }
    },
    told: [noNetwork],
  },
  {
    name: 'the request for an order that goes back to its supplier',
    operation: 'InsertPickingDetail',
    async open({ app, world }) {
      const { ChoicePickingType, areas, orders, model } = new Product_PreparationController(app.forPage())
      await ChoicePickingType(pickingTypes[1])
      // Picked out once, before the tap, so that the repeat asks for the same order whatever the
      // list shows by then.
      const order = orders.withStatus(-1)[0]!
      return {
        tap: () => areas.ChoicePicking(order),
        work: () => [world.use(Requests).requests.length, model.Step],
      }
    },
    told: [noNetwork],
  },
  {
    name: 'the end of a request',
    operation: 'DeletePicking',
    async open({ app, world }) {
      const { ChoicePickingType, requests } = new Product_PreparationController(app.forPage())
      const state = world.use(Requests)
      // The request has to exist before the kind is chosen, because the list is read right after
      // that.
      state.add({ typeId: pickingTypes[0]!.PICKINGTYPEID, creator: world.users.get('1001')!, storeId: 1488, lines: [] })
      await ChoicePickingType(pickingTypes[0])
      const request = requests.ListPicking[0]!
      // A request that has ended stays in the servers' list with a mark. On the screen, a row that
      // is marked as deleted counts the same as one that is gone.
      return {
        tap: () => requests.DeletePicking(request),
        work: () => [
          state.requests.map(({ isCancelled }) => isCancelled),
          requests.ListPicking.filter(({ ISDELETED }) => !ISDELETED),
        ],
      }
    },
    told: [noNetwork],
  },
  {
    name: 'shares of packages whose papers are printed',
    operation: 'AddProductDividedPackage',
    async open({ app, world }) {
      const { code, orders } = world.use(PickingCodes).find('2623004')
      // The first line of each order counts as picked, 24 pieces, before the screen detects the
      // code, so that there are shares to print.
      for (const { lines } of orders) lines[0]!.picked = 24
      const { DetectOtionOddEvenOfPickingCode, papers } = new PickingMultiProduct_v2_oddController(app.forPage())
      await DetectOtionOddEvenOfPickingCode(code)
      // The printer is set and the packages are loaded beforehand; the tap then prints the details
      // of the first one.
      papers.printers.printer = 'Máy in kho A'
      await papers.StartGetProductDividedPackage()
      return {
        tap: () => papers.PrintProductDividedPackage(papers.objProductDividedPrintBO![0]!.lstDetail),
        // Counts the records that are marked as printed anew, so a second set from the repeated
        // tap would show.
        work: () => world.use(DivisionPapers).records.filter(({ IsPrintNew }) => IsPrintNew).length,
      }
    },
    told: ['Bị lỗi lấy danh sách sản phẩm chia', 'In giấy chia thành công'],
  },
  {
    name: 'the lock of an order’s area',
    operation: 'GetAllocatedProductByParentLocationIDv1',
    async open({ app, world }) {
      const screen = new PickingProductVoiceOnlineController(app.forPage())
      const { areas, scan } = screen.job
      await scan('SC2612000201')
      // Only the first area is ticked, and only after the scan has filled the list. The tap asks
      // for the lock on it.
      areas.lstParentLocation[0]!.ISCHECK = true
      return {
        tap: () => screen.GetAllocatedProductByParentLocationID(),
        // The held areas on the servers, the picker's own areas on the screen, and the place to
        // which the picker is sent.
        work: () => [locks(world, areas), screen.run.infoProduct?.LocationSymbol],
      }
    },
    told: ['Kiểm tra lại kết nối mạng'],
  },
  {
    name: 'the lock of a picking code’s area',
    operation: 'SuggestLocationForPickup',
    // The tap itself takes the lock; in the next case it is taken before the tap.
    async open(phone) {
      const { screen, work } = await atCodeAreas(phone)
      return { tap: () => screen.GetAllocatedProductByParentID(), work }
    },
    told: ['Lỗi load danh sách ngành hàng'],
  },
  {
    name: 'the release of a picking code’s area',
    operation: 'UnlockLocation',
    async open(phone) {
      const { screen, work } = await atCodeAreas(phone)
      // Without this lock there would be nothing to release. It is awaited, so the tap sends only
      // the release.
      await screen.GetAllocatedProductByParentID()
      // Reads the area from the list at each tap, so the repeat uses the row that is there by
      // then.
      return { tap: () => screen.UnlockLocation(screen.code.areas.lstParentLocation[0]!), work }
    },
    told: ['Bị lỗi khi mở xóa khu vực lấy hàng', 'Hoàn tất lấy hàng khu'],
  },
  {
    name: 'a fixed pallet for an order',
    operation: 'WHSPakagePrintedInsert',
    phone: {
      // The rule for fixed pallets is switched on for the practice, and the order is picked whole.
      // It must be the same order that is scanned below.
      prepare(world) {
        world.stores.get(1488)!.info = { CompanyID: 1 }
        world.use(Dispatch).rules.add('fixedPallets')
        pickWhole(world, 'SC2617000107')
      },
    },
    async open({ app, world }) {
      const { config, job, pallets } = new PickingProductVoice_Ver2OnlineController(app.forPage(), byLetter)
      const { handOff, codes } = pallets
      // Waits until the setting is known, whichever it is: `false` ends the wait too, only
      // `undefined` doesn't.
      await vi.waitUntil(() => config.isStorePackageTool !== undefined)
      await job.scan('SC2617000107')
      // Comes after the scan of the order and before that of the pallet, which is the tap.
      await handOff.CancelQC()
      return {
        tap: () => handOff.ScanPalletCode('PLCD0001'),
        // The pallet's code would stand twice in the servers' list if the repeat had inserted it
        // again. The other two values are what the screen keeps of it.
        work: () => [world.use(Dispatch).pallets.map(({ code }) => code), codes.PalletCode, codes.claimed],
      }
    },
    told: [noNetwork],
  },
]
