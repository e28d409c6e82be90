/*
 * Answers the driver app's calls over the DeliveryRuns state. `operation` checks the token, turns
 * thrown errors into 400 replies and wraps results as JSON; `action` adds the outcome chosen in
 * the guide. Lookups use `operation` directly, so that switch leaves them working. The token route
 * has to be called before the others accept a request.
 */
import type { Hono } from 'hono'
import { getDistance } from '@/lib/distance'
import type { DeliverySaleOrder } from '@/module/offlineapp/delivery/DeliverySaleOrder'
import { serverPaths } from '../deployment/settings'
import type { World } from '../World'
import { DeliveryRuns, type PointBody, type RatingBody, type StatusBody } from './DeliveryRuns'
import { cashDesks, terminals } from './sampleRuns'

type Whereabouts = Record<'Lat' | 'Lng', number | string>

/** The service of the delivery runs. It has tokens of its own, which a signed-in user gets for the session's token text. */
export function deliveryService(routes: Hono, world: World): void {
  const runs = world.use(DeliveryRuns)

  routes.post(`${serverPaths.logistics}/token`, async (c) => {
    const { grant_type, username, password } = await c.req.parseBody()
    const user = world.sessions.find(({ currentUser }) => currentUser.TokenString === password)?.currentUser
    if (grant_type !== 'password' || !user || user.UserName !== username) return c.json({ error: 'invalid_grant' }, 400)
    const access_token = crypto.randomUUID()
    runs.tokens.set(access_token, user.UserName)
    return c.json({ access_token, '.expires': new Date(Date.now() + 86_400_000).toUTCString() })
  })

  // `answer` must deliver its result synchronously, since a promise would not be awaited. It may
  // return a Response to choose its own status and body.
  function operation<Body>(name: string, answer: (body: Body, driver: string) => unknown): void {
    routes.post(`${serverPaths.logistics}/api/Delivery/${name}`, async (c) => {
      const driver = runs.tokens.get(c.req.header('Authorization')?.replace('Bearer ', '') ?? '')
      if (!driver) return c.json({ Message: 'Authorization has been denied for this request.' }, 401)
      try {
        const given = answer(await c.req.json(), driver)
        // `undefined` becomes null, because Response.json throws on a value that JSON cannot
        // express.
        return given instanceof Response ? given : Response.json(given ?? null)
      } catch (error) {
        // A body that isn't JSON ends up here as well as an error thrown in `answer`.
        const Message = (error as Error).message
        runs.refusals.push(Message)
        return c.json({ Message }, 400)
      }
    })
  }

  function action<Body>(name: string, book: (body: Body, driver: string) => void): void {
    operation<Body>(name, (body, driver) => {
      // Refusal and maintenance come before booking, so nothing is recorded. `unanswered` books
      // first and then sends 504, so a driver who tries again repeats an action that was already
      // booked.
      if (runs.actions === 'refused') throw new Error('Máy chủ từ chối thao tác')
      if (runs.actions === 'maintenance') return new Response('<!DOCTYPE html><title>Bảo trì</title>')
      book(body, driver)
      return runs.actions === 'unanswered' ? new Response(null, { status: 504 }) : null
    })
  }

  operation<{ RouteID: string } & Whereabouts>('ReceiveSaleOrderForDelivery', ({ RouteID, Lat, Lng }) => {
    runs.settleAround({ lat: Number(Lat), lng: Number(Lng) })
    return asAnswered(runs.behind(RouteID))
  })
  // An empty list is passed on as [], since splitting an empty text would give one blank ID.
  operation<{ ListSaleOrderID: string }>('AddAndGetSaleOrderForDelivery', ({ ListSaleOrderID }, driver) =>
    asAnswered(runs.assign(driver, ListSaleOrderID ? ListSaleOrderID.split(',') : [])),
  )
  operation('GetPOSMachines', () => JSON.stringify(terminals))
  operation<Whereabouts>('GetNearStoresByLatLng', ({ Lat, Lng }) => {
    const away = ({ lat, lng }: (typeof cashDesks)[number]) => getDistance(Number(Lat), Number(Lng), lat, lng)
    // toSorted leaves the shared `cashDesks` as it is. Seen from the town centre, Lê Văn Sỹ comes
    // before Nguyễn Trãi.
    return cashDesks.toSorted((one, other) => away(one) - away(other))
  })
  action<StatusBody>('DeliveryUpdateStatus', (body, driver) => runs.setStatus(driver, body))
  action<RatingBody>('DeliveryTutorialRating', (body) => runs.rate(body))
  action<PointBody>('DeliverySavePoint', (body, driver) => runs.savePoint(driver, body))
}

/** The service's column has a fixed width. */
function asAnswered(orders: DeliverySaleOrder[]) {
  // Sample IDs have 19 characters, so each gains one trailing space. The spread makes a copy,
  // which leaves the stored ID unpadded.
  return { result: orders.map((order) => ({ ...order, saleOrderID: order.saleOrderID.padEnd(20) })) }
}
