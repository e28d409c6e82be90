import type { Hono } from 'hono'
import { addDays } from '@/lib/dates'
import { foldVietnamese } from '@/lib/text'
import { serverDate } from '../../common/serverDate'
import { erpEntry } from '../../deployment/menus'
import type { Switch } from '../../guide/Guide'
import { toggle } from '../../guide/switches'
import { webService } from '../../operations'
import type { PracticeArea } from '../../PracticeArea'
import type { World } from '../../World'
import { shop } from './managers'

/** The operations whose next call fails, by their name on the server. */
export class Outages {
  readonly next = new Set<string>()
}

export function failOnce(world: World, label: string, operation: string): Switch {
  const { next } = world.use(Outages)
  return toggle(label, next.has(operation), (isOn) => (isOn ? next.add(operation) : next.delete(operation)))
}

type Answer<Call> = Call extends (fields: infer Fields) => Promise<infer Reply>
  ? (fields: Fields, origin: string) => Reply
  : never

/** Declares operations below `base`, each with the fields and the reply of the app's own call: `answers<Service['x']>`. */
export function operationsAt(routes: Hono, world: World, base: string) {
  return <Call>(name: string, form: 'text' | 'record', answer: Answer<Call>): void =>
    webService(routes, `/mobile${base}/${name}`, form, (fields, origin) =>
      world.use(Outages).next.delete(name)
        ? new Response('Service unavailable', { status: 503 })
        : answer(fields, origin),
    )
}

/** An entry of the side bar for everyone who works in a shop. */
export function shopMenu(...entry: Parameters<typeof erpEntry>): PracticeArea['erpMenu'] {
  return (person, { stores }) => (stores.get(person.StoreID)?.isWarehouse ? [] : [erpEntry(...entry)])
}

/** The first step of a guide. */
export function openAs(user: string, entry: string): string {
  return `Đăng nhập \`${user}\` (mật khẩu \`1\`) ở siêu thị ${shop}, mở menu bên phải và chọn "${entry}".`
}

/** So many days from now, as the web services write a date. */
export function inDays(days: number): string {
  return serverDate(addDays(new Date(), days).getTime())
}

export function holds(text: string, keyword: string): boolean {
  return foldVietnamese(text).includes(foldVietnamese(keyword))
}
