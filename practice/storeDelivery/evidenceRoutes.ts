/*
 * Books evidence that arrives with a session token into the shared Deliveries state, and gives its
 * pictures out again. The list for a delivery builds each address from photoPath and the record's
 * ID, and the last route resolves that ID to the JPEG bytes.
 */
import type { Hono } from 'hono'
import type { PhotoRow } from '@/module/delivery/shared/portal/rows'
import { picturesPath } from '../deployment/pictures'
import type { World } from '../World'
import { Deliveries, type Evidence } from './Deliveries'
import { portal } from './portalRoutes'

export const photoPath = picturesPath + '/delivery/'

/** Takes the evidence from the online half, and hands its photos out again. */
export function evidenceRoutes(routes: Hono, world: World): void {
  const state = world.use(Deliveries)

  routes.post('/online/evidence', async (c) => {
    const { Token, record, picture } = await c.req.json<Omit<Evidence, 'user'> & { Token: string }>()
    // The user is taken from the session and not from the body. A token without a session books
    // nothing and gets the request to sign in again.
    const user = world.sessions.find(({ currentUser }) => currentUser.Token === Token)?.currentUser.UserName
    return c.text(user ? state.book({ user, record, picture }) : 'Vui lòng đăng nhập lại')
  })

  routes.post(portal + 'GetImageByDelivery', async (c) => {
    const { lDeliveryID } = JSON.parse(await c.req.text())
    // Records without a file name or for another order are dropped. The ID comparison is strict,
    // so lDeliveryID must arrive as a number.
    const photos = state.evidence.flatMap(({ record: { SaleOrderID, ImageBO, ID } }): PhotoRow[] =>
      ImageBO?.Filename && state.find(SaleOrderID)?.id === lDeliveryID
        ? [{ TYPEID: ImageBO.TypeID, IMAGENAME: ImageBO.Filename, IMAGEPATH: new URL(c.req.url).host + photoPath + ID }]
        : [],
    )
    return c.json({ d: JSON.stringify(photos) })
  })

  routes.get(photoPath + ':id', (c) => {
    const picture = state.evidence.find(({ record }) => record.ID === c.req.param('id'))?.picture
    // An unknown ID and a record without a picture both end as 404.
    return picture ? c.body(Buffer.from(picture, 'base64'), 200, { 'Content-Type': 'image/jpeg' }) : c.notFound()
  })
}
