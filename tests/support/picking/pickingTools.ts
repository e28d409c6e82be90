/*
 * Brings the picking screens into one shape, so that the same steps can be run against any of
 * them. A tool names its orders and opens a visit, which wraps a new controller on a page of its
 * own; the controller holds all state, and the visit's functions only pass calls on to it. A visit
 * goes from `start`, where there is one, through `take` and `walk` to `pick`, with `enter` and
 * `finish` where the screen has them. Three helpers build what related screens have in common, and
 * the list at the end adds or replaces what differs.
 */
import type { Screen } from '@/app/Screen'
import { PickingProductVoice_Ver2OnlineController } from '@/module/whs/picking/checkLetter/PickingProductVoice_Ver2OnlineController'
import { byLetter } from '@/module/whs/picking/checkLetter/profiles'
import { GreenBoxVoiceController } from '@/module/whs/picking/greenBox/GreenBoxVoiceController'
import { boxedOrders, divisionOrders, wholesale, type GreenBoxProfile } from '@/module/whs/picking/greenBox/profiles'
import { PickingProductController } from '@/module/whs/picking/scanner/PickingProductController'
import { SearchLocationPickingPackage_Ver2Controller } from '@/module/whs/picking/searchLocation/bins/SearchLocationPickingPackage_Ver2Controller'
import type { SaleOrderJob } from '@/module/whs/picking/searchLocation/job/SaleOrderJob'
import { SearchLocationPickingLightController } from '@/module/whs/picking/searchLocation/light/SearchLocationPickingLightController'
import { plain } from '@/module/whs/picking/searchLocation/profiles'
import { SearchLocationPickingController } from '@/module/whs/picking/searchLocation/SearchLocationPickingController'
import type { AreaList } from '@/module/whs/picking/shared/orders/AreaList'
import { PickingProductVoiceController } from '@/module/whs/picking/voice/PickingProductVoiceController'
import { PickingProductVoiceOnlineController } from '@/module/whs/picking/voiceOnline/PickingProductVoiceOnlineController'
import { PickingMultiProduct_v2_oddController } from '@/module/whs/picking/wholesale/oddEven/PickingMultiProduct_v2_oddController'
import { PickingMultiProductController } from '@/module/whs/picking/wholesale/subGroups/PickingMultiProductController'
import { allGoods } from '@/module/whs/picking/wholesale/subGroups/profiles'
import { saleOrder } from '@practice/saleOrders/SaleOrders'
import type { workingApp } from '../workingApp'

type Phone = Awaited<ReturnType<typeof workingApp>>

/** What a picker does on any picking screen. */
export interface PickingVisit {
  screen: Screen
  run: { infoProduct: { ProductID: string; Quantity: number } | null }
  /** Before anything else can be done. */
  start?: () => Promise<unknown>
  /** The orders on the page that can be picked without another scan. Absent: the screen never takes up an order again. */
  shown?: () => string[]
  /**
   * Takes a single order, so a tool with two orders needs a call for each. The walk comes after
   * the last of them.
   */
  take: (order: string) => Promise<unknown>
  /** In all areas. */
  walk: () => Promise<unknown>
  /** All that the stop asks for. */
  pick: () => Promise<unknown>
  /** Enters for the orders what is never sent. */
  enter?: () => unknown
  /**
   * Clears what the screen has taken up. Callers must allow for its absence, as with the
   * sub-groups.
   */
  finish?: () => Promise<unknown>
  /** The green box that the next pick would go into. */
  openBox?: () => string | null
}

export interface PickingTool {
  name: string
  /** No two tools have the same. */
  orders: string[]
  /** To pick when those are finished. */
  next: string
  /**
   * The green box that the goods go into. For tools made by `greenBox`, leaving it out also drops
   * the box scan before a pick and makes `openBox` give null.
   */
  box?: string
  open: (phone: Phone) => PickingVisit
}

function tickAll({ lstParentLocation }: AreaList): void {
  // Sets every tick anew instead of only adding some: an area that is disabled or done loses a
  // tick it had before.
  for (const area of lstParentLocation) area.ISCHECK = !area.DISABLE && !area.ISDONE
}

/**
 * For screens whose job holds order codes and a list of areas. `run`, `take` and `pick` differ too
 * much between them and are left to the caller. Methods handed over bare, such as `ClearAll`, are
 * later called on the visit and not on their controller, so they must not depend on `this`.
 */
function byAreas(
  screen: Screen & Pick<PickingProductController, 'GetAllocatedProductByParentLocationID' | 'ClearAll'>,
  job: { codes: string[]; areas: AreaList },
) {
  return {
    screen,
    // Trimmed, so that a code kept with spaces around it still equals the one in the tool's
    // `orders`.
    shown: () => job.codes.map((code) => code.trim()),
    // The ticks have to be set first, since the request that follows is about the chosen areas.
    // The comma hands its promise to the caller.
    walk: () => (tickAll(job.areas), screen.GetAllocatedProductByParentLocationID()),
    finish: screen.ClearAll,
  }
}

const waitingPlace = 'S01-01-01'

/**
 * Makes a tool for one profile of the green box screen. The profiles differ here in whether a box
 * has to be scanned, which `box` decides.
 */
function greenBox(
  name: string,
  profile: GreenBoxProfile,
  { box, ...codes }: Pick<PickingTool, 'orders' | 'next' | 'box'>,
): PickingTool {
  return {
    name,
    ...codes,
    box,
    open({ app, device }) {
      const screen = new GreenBoxVoiceController(app.forPage(), profile)
      return {
        ...byAreas(screen, screen.job),
        run: screen.run,
        take: screen.GetAllocatedProductGroupByParentLocation,
        async pick() {
          // The code must lie ready in the device before `ScanBox` runs. With a box already open
          // nothing is pushed, as an unread code would be left over for a later scan.
          if (box && !screen.boxes.boxnumberID) await (device.codes.push(box), screen.boxes.ScanBox())
          await screen.ConfirmPickProduct()
        },
        enter: () => (screen.wayOut.output.outputLocation = waitingPlace),
        openBox: () => (box ? screen.boxes.boxnumberID : null),
      }
    },
  }
}

/**
 * For screens that work on a `SaleOrderJob`. `take` is missing here, because each of them takes up
 * its orders in another way.
 */
function bySaleOrders(
  screen: Screen,
  job: SaleOrderJob,
  walk: Pick<SearchLocationPickingController['walk'], 'run' | 'PickingProduct' | 'ConfirmPickProduct'>,
) {
  // Looks at the first order of a line alone, and needs every line to have one. A held order
  // without any line is left out of `shown`, as there is nothing to pick for it yet.
  const hasLines = (code: string) =>
    job.lines.lstRequestProduct.some(({ VoucherConcernList }) => VoucherConcernList[0]!.VoucherConcern === code)
  return {
    screen,
    run: walk.run,
    shown: () => job.held.codes.filter(hasLines),
    async walk() {
      await job.SuggestedLocation()
      // Areas can be ticked only once the job has reached step 2. Otherwise the walk ends here,
      // without an error and without a stop.
      if (job.step !== 2) return
      // These areas spell their tick `IsCheck`, so `tickAll` doesn't serve them. Every one is
      // ticked, whatever its state.
      for (const area of job.areas.lstParentLocation) area.IsCheck = true
      await walk.PickingProduct()
    },
    pick: () => walk.ConfirmPickProduct(),
    finish: job.ClearAll,
  }
}

/** The screens that keep orders, boxes or pick lines on the phone. Profiles that store the same are left out. */
export const pickingTools: PickingTool[] = [
  {
    name: 'scanner',
    orders: ['SC2603000102'],
    next: 'SC2603000101',
    open({ app }) {
      const screen = new PickingProductController(app.forPage())
      return {
        ...byAreas(screen, screen.job),
        run: screen.run,
        take: screen.job.scan,
        pick: () => screen.ConfirmQuantity(1),
        enter: () => (screen.output.outputLocation = waitingPlace),
      }
    },
  },
  {
    name: 'voice',
    orders: ['SC2612000101', 'SC2612000102'],
    next: 'SC2612000201',
    open({ app }) {
      const screen = new PickingProductVoiceController(app.forPage())
      return {
        ...byAreas(screen, screen.job),
        run: screen.run,
        take: screen.job.load,
        pick: screen.ConfirmPickProduct,
        // Besides the output location, this screen takes a skip with its note, so both are filled
        // in as well.
        enter() {
          screen.output.outputLocation = waitingPlace
          screen.skip.IsSkip = true
          screen.skip.Skip.Note = 'Thùng 10'
        },
      }
    },
  },
  {
    name: 'voice online',
    orders: ['SC2612000201'],
    next: 'SC2612000101',
    open({ app }) {
      const screen = new PickingProductVoiceOnlineController(app.forPage())
      return {
        ...byAreas(screen, screen.job),
        run: screen.run,
        take: screen.job.scan,
        pick: screen.ConfirmPickProduct,
        enter: () => (screen.output.outputLocation = waitingPlace),
      }
    },
  },
  greenBox('green boxes', boxedOrders, {
    orders: ['SC2612000301', 'SC2612000302'],
    next: 'SC2612000303',
    box: 'TXL0000001',
  }),
  greenBox('division orders', divisionOrders, { orders: ['SC2612000401', 'SC2612000402'], next: 'SC2612000301' }),
  greenBox('wholesale boxes', wholesale, {
    orders: ['SC2612000501', 'SC2612000502'],
    next: 'SC2612000401',
    box: 'TXL0000002',
  }),
  {
    name: 'check letters',
    orders: ['SC2616000101'],
    next: 'SC2616000102',
    box: 'TXL1600001',
    open({ app }) {
      const screen = new PickingProductVoice_Ver2OnlineController(app.forPage(), byLetter)
      const { job, walk } = screen
      return {
        screen,
        run: walk.run,
        take: job.scan,
        walk: () => (tickAll(job.areas), screen.goPicking()),
        // The order counts: first the arrival at the shelf, then the box to fill, then the
        // quantity. The box is the same as the tool's `box`, and the two must be changed together.
        async pick() {
          walk.run.SpeechRecognitionLocation()
          await walk.filling.ScanBox('TXL1600001')
          await walk.confirmation.ConfirmQuantity()
        },
        // Returns the lookup of the waiting place, so the entries are complete only once the
        // caller has awaited it.
        enter() {
          screen.wayOut.output.outputLocation = waitingPlace
          walk.seals.ChoiceActiveSeal('TXL1600001')
          return screen.wayOut.standby.GetLocationBySymbol(waitingPlace)
        },
        async finish() {
          await screen.orderEnd.ClearAll()
          // `ClearAll` may leave a question about an incomplete order open. It can be seen only
          // afterwards, and is answered so that the visit really ends.
          if (screen.completion.incomplete) await screen.completion.answer()
        },
      }
    },
  },
  {
    name: 'sub-groups',
    orders: ['2623001'],
    next: '2623002',
    open({ app }) {
      const screen = new PickingMultiProductController(app.forPage(), allGoods)
      const { groups } = screen
      return {
        screen,
        run: screen.run,
        take: screen.GetAllocatedProductGroupBySubGroup,
        walk() {
          // Groups that another picker works on are passed over. Of three groups, one without a
          // picker, one of one's own and one of somebody else, the first two are selected.
          const free = groups.lstSubGroup.filter((group) => !group.PICKINGUSER || groups.isOwn(group))
          groups.lstSelection = free.map(({ SUBGROUPID }) => SUBGROUPID)
          return screen.GetAllocatedProductBySubGroup()
        },
        pick: screen.ConfirmPickProduct,
      }
    },
  },
  {
    name: 'odd and even',
    orders: ['2623002'],
    next: '2623003',
    // The areas belong to the scanned code here and not to a job with a list of codes, so
    // `byAreas` doesn't fit and the visit is written out.
    open({ app }) {
      const screen = new PickingMultiProduct_v2_oddController(app.forPage())
      return {
        screen,
        run: screen.walk.run,
        take: screen.DetectOtionOddEvenOfPickingCode,
        walk: () => (tickAll(screen.code.areas), screen.GetAllocatedProductByParentID()),
        pick: () => screen.walk.ConfirmQuantity(),
        finish: screen.ClearAll,
      }
    },
  },
  {
    name: 'sale orders',
    orders: [saleOrder(1)],
    next: saleOrder(4),
    open({ app }) {
      const screen = new SearchLocationPickingController(app.forPage(), plain)
      return { ...bySaleOrders(screen, screen.job, screen.walk), take: screen.GetAllocatedProductBySO }
    },
  },
  {
    name: 'green bins',
    orders: [saleOrder(5)],
    next: saleOrder(8),
    open({ app, device }) {
      const screen = new SearchLocationPickingPackage_Ver2Controller(app.forPage(), false)
      return {
        ...bySaleOrders(screen, screen.job, screen.walk),
        // The box is scanned only if the order was accepted. After a refusal its code would stay
        // in the device, and the next scan would read it.
        async take(order) {
          await screen.intake.ScanSO(`${order}-1-M,N`)
          if (screen.intake.SaleOrderID) await (device.codes.push('TXL1900001'), screen.intake.ScanPackageNumber())
        },
      }
    },
  },
  {
    name: 'lights',
    orders: [saleOrder(11)],
    next: saleOrder(12),
    open({ app }) {
      const screen = new SearchLocationPickingLightController(app.forPage())
      const { job, walk } = screen
      return {
        ...bySaleOrders(screen, job, walk),
        start: screen.connect,
        take: screen.orders.GetAllocatedProductBySO,
        // Replaces the `pick` from `bySaleOrders`, as `finish` below does with its own: this
        // screen wants the product scanned before the confirmation. It needs a current stop, so
        // `walk` must have led to one.
        async pick() {
          await walk.scanProduct(walk.run.infoProduct!.ProductID)
          await walk.ConfirmPickProduct()
        },
        finish: screen.orders.ClearAll,
      }
    },
  },
]
