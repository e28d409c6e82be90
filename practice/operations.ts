import type { Context, Hono } from 'hono'
import type { Session } from './common/session'

declare module 'hono' {
  interface ContextVariableMap {
    /** Who sent a logistics call. */
    session: Session
  }
}

/** text: the reply travels as JSON text inside JSON; record: as it is. */
type ReplyForm = 'text' | 'record'

/** An answer that leaves the call to the area above, which knows the same operation. */
export const pass = Symbol('pass')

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
    async (c, next) => {
      const reply = await answer(await fieldsOf<Fields>(c), c.get('session'), new URL(c.req.url).origin)
      if (reply === pass) return next()
      return reply instanceof Response ? reply : c.json(form === 'text' ? JSON.stringify(reply) : reply)
    },
  )
}

type Call<Operation> = Operation extends (fields: infer Fields, ...rest: never[]) => Promise<infer Reply>
  ? (fields: Fields, session: Session) => Written<Reply> | typeof pass
  : never

/** A list may travel as its JSON text. */
export type Written<Reply> = Reply extends unknown[]
  ? Reply
  : { [Member in keyof Reply]: NonNullable<Reply[Member]> extends unknown[] ? Reply[Member] | string : Reply[Member] }

/**
 * Declares logistics operations that reply in one `form`, with the fields and replies of the app's own `Service`. What an
 * answer throws is why it refuses.
 */
export function operationsOf<Service>(routes: Hono, form: ReplyForm = 'text') {
  return <Name extends keyof Service & string>(name: Name, answer: Call<Service[Name]>): void =>
    logistics(routes, name, form, (fields, session) => {
      try {
        return answer(fields, session)
      } catch (error) {
        return { IsError: true, Message: error instanceof Error ? error.message : String(error) }
      }
    })
}

/** One operation of the web services, by its whole path: "/mobile/Common/SystemSvc.asmx/GetMenu". */
export function webService<Fields = Record<string, unknown>>(
  routes: Hono,
  path: string,
  form: ReplyForm,
  answer: (fields: Fields, origin: string) => unknown,
): void {
  routes.post(path, async (c, next) => {
    const reply = await answer(await fieldsOf<Fields>(c), new URL(c.req.url).origin)
    if (reply === pass) return next()
    return reply instanceof Response ? reply : c.json({ d: (form === 'text' ? JSON.stringify(reply) : reply) ?? null })
  })
}

async function fieldsOf<Fields>(c: Context): Promise<Fields> {
  const body = await c.req.text()
  return { ...c.req.query(), ...(body && JSON.parse(body)) }
}
