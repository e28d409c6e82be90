import type { App } from '@/app/App'
import { Life } from '@/app/Life'
import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import { Status, type DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { failsAs } from '@/module/offlineapp/delivery/failsAs'
import { measureOnFoot } from '../route/measureOnFoot'
import { groupOf } from '../route/routePlan'
import { minutesToMove } from '../route/travelTime'
import { told } from '../run/attempt'
import { asPoint, type DriverPosition } from '../run/DriverPosition'
import { stopOf } from '../run/orderFacts'

const estimateEvery = 30_000

/** The way from the driver to one order's stop: what the map shows, and how long it takes. */
export class WayToCustomer extends Part {
  readonly stop: Point | null
  driver: Point | null = null
  route: Point[] | null = null
  /** Kilometres and minutes; absent until they are estimated. */
  distance?: number = undefined
  time?: number = undefined
  readonly #life = new Life()
  #isFailureTold = false

  constructor(
    app: App,
    private readonly position: DriverPosition,
    private readonly order: DeliverySaleOrder,
    private readonly isShown: () => boolean,
  ) {
    super(app)
    this.stop = stopOf(order)
    this.#life.atEnd(app.life.atEnd(this.end))
    void told(app, this.#DrawDirectionsMap())
  }

  /** At the door nobody needs the distance and the time any more. */
  get showsEstimate(): boolean {
    return this.stop !== null && this.order.statusID < Status.arrived
  }

  /** Nothing more is asked or told. */
  end(): void {
    this.#life.end()
  }

  async #DrawDirectionsMap(): Promise<void> {
    const driver = (this.driver = asPoint(await this.#life.hold(this.position.recent())))
    if (!this.stop) return
    void this.app.device.maps.walkingRoute(driver, this.stop).then((route) => (this.route = route), console.warn)
    await this.#calTimeToMove(driver, this.stop)
  }

  /** Estimates again and again while the driver is expected there, until the map service has no distance. */
  async #calTimeToMove(from: Point, stop: Point): Promise<void> {
    const asked = failsAs('geoCodeHelper.calDistanceByLatLng', measureOnFoot(this.app, [from, stop]))
    const measured = await this.#life.hold(asked).catch((failure) => this.#tellOnce(failure))
    if (measured) {
      const distance = measured[0]?.[1]
      if (distance === undefined) return
      this.distance = distance
      this.time = minutesToMove(distance)
    }
    // An order that was put off needs only one, until the driver sets off for it again.
    do await this.#life.wait(estimateEvery)
    while (this.time !== undefined && groupOf(this.order) === 'other')
    // Nobody has asked for this one, so where none is found the last serves.
    await this.#calTimeToMove(await this.#life.hold(this.position.fresh().then(asPoint, () => from)), stop)
  }

  /** Why the page still shows no estimate. With a weak signal the next tries fail too; without a network a strip tells it. */
  #tellOnce(failure: string): void {
    const isMissed = this.time === undefined && this.showsEstimate && this.isShown()
    if (this.#isFailureTold || !isMissed || !this.app.root.IsOnline) return
    this.#isFailureTold = true
    this.app.alert(failure)
  }
}
