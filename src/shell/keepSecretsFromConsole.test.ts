import { expect, test } from 'vitest'
import { FailedRequest } from '@/app/Http'
import { testApp } from '@tests/support/testApp'
import { keepSecretsFromConsole } from './keepSecretsFromConsole'

test('the console shows texts, failures and answers without the session’s secrets', () => {
  const { app } = testApp()
  app.config.LogisticAPIAuthenKey = 'bearer-key'
  const written: unknown[] = []
  const output = { warn: (...parts: unknown[]) => written.push(...parts) } as unknown as Console
  for (const name of ['debug', 'log', 'info', 'error'] as const) output[name] = output.warn
  keepSecretsFromConsole(app, output)

  const harmless = { IsError: true }
  const circle = { self: {} }
  circle.self = circle
  output.warn('Authorization: Bearer bearer-key', harmless, circle, undefined)
  expect(written).toEqual(['Authorization: Bearer ', harmless, circle, undefined])
  output.error(new FailedRequest(500, 'no such key: bearer-key'), { Message: 'bearer-key' }, new Error('bearer-key'))
  expect(written.slice(4).join()).toMatch(/request failed with status 500.*no such key: .*{"Message":""}.*Error: /s)
  expect(written.slice(4).join()).not.toContain('bearer-key')
})
