/*
 * Stands in front of three groups of routes and answers 401 unless the request belongs to a
 * session in `world.sessions`. The gateway and the logistics services recognise a person by a
 * header, the mobile services by an encrypted string in the body. Each door has to be registered
 * before the routes behind it, since Hono runs handlers in the order in which they were added.
 */
import type { Hono } from 'hono'
import { decrypt } from '@/lib/cipher'
import type { World } from '../World'
import { isNow, mayImpersonate } from './checks'

/** Operations of the mobile web services that are open to everyone. */
const openOperations =
  /^\/mobile\/(HandShake\.asmx|BIDashboard|file)\/|\/(GetLastestVersion|GetTopVersionInfo|AddErrorLog|InsertUserNotifySetting|DeleteCurrentUser)$/

/** Lets only people who signed in through to the logistics operations. */
export function logisticsDoors(routes: Hono, world: World): void {
  routes.use('/gateway/*', async (c, next) => {
    const guid = c.req.header('Guidgateway')
    const session = world.sessions.find(({ currentUser }) => currentUser.Guidgateway === guid)
    if (!session)
      return c.json(
        {
          error: 'Unauthorized',
          toastMessage: 'com.kaltu.app.exception.GUIDException: GUID invalid !: GUID invalid !',
        },
        401,
      )
    // Handlers behind this door read the session from the context, so it is set before `next`.
    c.set('session', session)
    await next()
  })
  routes.use('/logistics/apisso/*', async (c, next) => {
    const key = c.req.header('Authorization')
    // The header has to be "Bearer ", with its space, followed by the exact token of a session.
    const session = world.sessions.find(({ currentUser }) => 'Bearer ' + currentUser.BearerToken === key)
    if (!session) return c.json({ Message: 'Authorization has been denied for this request.' }, 401)
    c.set('session', session)
    await next()
  })
}

/** Lets only bodies with an auth string of a signed-in user through to the mobile web services. */
export function mobileDoors(routes: Hono, world: World): void {
  routes.use('/mobile/*', async (c, next) => {
    // Open paths are let through before the body is read; signing in needs this, as no session
    // exists yet.
    if (openOperations.test(c.req.path) || (await isKnown(world, await c.req.text()))) return next()
    return c.json({ Message: 'Authentication failed.' }, 401)
  })
}

async function isKnown(world: World, body: string): Promise<boolean> {
  try {
    const { strAuthenData, strGUID } = JSON.parse(body)
    const [token = '', time = ''] = (await decrypt(strAuthenData, world.keys.get(strGUID)!)).split('|')
    const [name = '', secret] = token.split('.')
    const session = world.sessions.find(({ currentUser }) => currentUser.Token.endsWith(`.${secret}`))
    const { UserName } = session!.currentUser
    // The session tells who signed in, the string for whom the request is made. If the two differ,
    // the right is looked up for the one who signed in.
    return isNow(time) && (name === UserName || (world.users.has(name) && mayImpersonate(world.users.get(UserName)!)))
  } catch {
    return false
  }
}
