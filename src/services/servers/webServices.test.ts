import { expect, test, vi } from 'vitest'
import { pass } from '@tests/support/pass'
import { workingApp } from '@tests/support/workingApp'
import { operationsAt } from './webOperations'
import { webService } from './webServices'

const Counter = webService({
  count: operationsAt('/')<{ name: string }, number | string>('count', 'json', 'count', {
    timeout: 1000,
    logsOwnFields: true,
    falsyIsEmpty: true,
    onEmpty: { answer: 'empty' },
    onFailure: { answer: 'failed' },
    onTimeout: { answer: 'late' },
  }),
})

test.each([
  { reply: () => ({ d: '0' }), answer: 0, logged: [] },
  { reply: () => ({ d: 0 }), answer: 'empty', logged: [] },
  { reply: () => new Response('down', { status: 500 }), answer: 'failed', logged: [['count', 'down', '{"name":"a"}']] },
  { reply: () => new Promise(() => {}), answer: 'late', logged: [] },
])('a row with answers of its own gives $answer', async ({ reply, answer, logged }) => {
  const { app, requests } = await workingApp({ instead: (url) => (url.endsWith('/count') ? reply() : undefined) })
  const log = vi.spyOn(app.errorLog, 'AddErrorLocal')
  const counted = app.use(Counter).count({ name: 'a' })
  while (!requests.at(-1)?.url.endsWith('/count')) await pass(0)
  await pass(1000)
  expect([await counted, log.mock.calls]).toEqual([answer, logged])
})
