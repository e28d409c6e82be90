import type { Context, Hono } from 'hono'
import type { Session, World } from './World'

declare module 'hono' {
  interface ContextVariableMap {
    /** Who sent a logistics call. */
    session: Session
  }
}

/** text: the reply travels as JSON text inside JSON; record: as it is. */
type ReplyForm = 'text' | 'record'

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
    c.set('session', session)
    await next()
  })
  routes.use('/logistics/*', async (c, next) => {
    const key = c.req.header('Authorization')
    const session = world.sessions.find(({ currentUser }) => 'Bearer ' + currentUser.BearerToken === key)
    if (!session) return c.json({ Message: 'Authorization has been denied for this request.' }, 401)
    c.set('session', session)
    await next()
  })
}

/**
 * One operation of the logistics API, for calls through the gateway and for straight ones. `fields` holds
 * the body of a post and what the address's query says, `origin` the address of these servers. A `Response` goes out
 * as it is.
 */
export function logistics<Fields = Record<string, unknown>>(
  routes: Hono,
  name: string,
  form: ReplyForm,
  answer: (fields: Fields, session: Session, origin: string) => unknown,
): void {
  routes.on(
    ['GET', 'POST'],
    [`/gateway/apisso/api/AppofflineSSO/${name}`, `/logistics/apisso/api/:controller/${name}`],
    async (c) => {
      const reply = await answer(await fieldsOf<Fields>(c), c.get('session'), new URL(c.req.url).origin)
      return reply instanceof Response ? reply : c.json(form === 'text' ? JSON.stringify(reply) : reply)
    },
  )
}

/** One operation of the web services, by its whole path: "/mobile/Common/SystemSvc.asmx/GetMenu". */
export function webService<Fields = Record<string, unknown>>(
  routes: Hono,
  path: string,
  form: ReplyForm,
  answer: (fields: Fields) => unknown,
): void {
  routes.post(path, async (c) => {
    const reply = await answer(await fieldsOf<Fields>(c))
    return c.json({ d: form === 'text' ? JSON.stringify(reply) : reply })
  })
}

async function fieldsOf<Fields>(c: Context): Promise<Fields> {
  const body = await c.req.text()
  return { ...c.req.query(), ...(body && JSON.parse(body)) }
}
