import type { App } from '@/app/App'
import { Life } from '@/app/Life'
import { Part } from '@/app/Part'
import type { Point } from '@/device/maps'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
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

  constructor(
    app: App,
    private readonly position: DriverPosition,
    private readonly order: DeliverySaleOrder,
  ) {
    super(app)
    this.stop = stopOf(order)
    this.#life.atEnd(app.life.atEnd(this.end))
    void told(app, this.#DrawDirectionsMap())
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
    // The driver can do nothing about a failure.
    const measured = await this.#life.hold(measureOnFoot(this.app, [from, stop]).catch(console.warn))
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
}
