/*
 * Gives two operations of one small service the same replies and compares what a decoded value and
 * a list make of each. Both rows share a limit of 1000 ms, which the reply that never settles runs
 * into. A second test follows a failure into the error log.
 */
import { expect, test, vi } from 'vitest'
import { pass } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { failed } from './failed'
import { operationsAt } from './webOperations'
import { webService } from './webServices'

const row = operationsAt('/', { timeout: 1000 })
const Shelf = webService({
  count: row<{ name: string }, number>('count', 'json', 'count', { logsOwnFields: true }),
  list: row<{ name: string }, string[] | 'timeout'>('list', 'rows', 'list', {
    onTimeout: 'timeout',
    forgetsTimeout: true,
  }),
})

const down = () => new Response('down', { status: 500 })
// Empty and failed stay apart: '' gives null for the json row and [] for the rows row, while {}
// has no d at all and fails in both.
test.each([
  { reply: () => ({ d: '0' }), count: 0, list: [] },
  { reply: () => ({ d: 0 }), count: 0, list: [] },
  { reply: () => ({ d: '["a"]' }), count: ['a'], list: ['a'] },
  { reply: () => ({ d: '' }), count: null, list: [] },
  { reply: () => ({ d: null }), count: null, list: [] },
  { reply: () => ({ d: 'null' }), count: null, list: [] },
  { reply: () => ({ d: '<html>' }), count: failed, list: failed },
  { reply: () => ({}), count: failed, list: failed },
  { reply: () => new Response('null'), count: failed, list: failed },
  { reply: () => 'error', count: failed, list: failed },
  { reply: down, count: failed, list: failed },
  { reply: () => new Promise(() => {}), count: failed, list: 'timeout' },
])('none is not a failure: $count, $list', async ({ reply, count, list }) => {
  const { app, requests } = await workingApp({ instead: (url) => (/\/(count|list)$/.test(url) ? reply() : undefined) })
  for (const [name, answer] of Object.entries({ count, list })) {
    const asked = app.use(Shelf)[name as 'count' | 'list']({ name: 'a' })
    // The request leaves some asynchronous steps after the call, so its 1000 ms may pass only once
    // it is the newest.
    while (!requests.at(-1)?.url.endsWith('/' + name)) await pass(0)
    await pass(1000)
    expect(await asked).toEqual(answer)
  }
})

test('a failure is recorded under its caption', async () => {
  const { app } = await workingApp({ instead: (url) => (url.endsWith('/count') ? down() : undefined) })
  const log = vi.spyOn(app.errorLog, 'AddErrorLocal')
  await app.use(Shelf).count({ name: 'a' })
  // logsOwnFields keeps the auth pair out of the third argument.
  expect(log.mock.calls).toEqual([['count', 'down', '{"name":"a"}']])
})
