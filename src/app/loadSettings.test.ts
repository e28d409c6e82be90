/*
 * Plays starts of the app against a stubbed web server and settings cache. `answer` decides what
 * the next fetch gives; the cache lives for one test, so what one start keeps is there for the
 * next. `platform` tells whose settings serve.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pass, settled } from '@tests/support/pass'
import example from '../../settings.example.json'
import { loadSettings } from './loadSettings'

const good = (platform: string) => new Response(JSON.stringify({ ...example, platform }))
const silent = () => new Promise<Response>(() => {})

/** What the web server answers next. */
let answer: () => Response | Promise<Response>

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const kept = new Map<string, Response>()
  vi.stubGlobal('caches', {
    open: async () => ({ put: async (key: string, reply: Response) => void kept.set(key, reply) }),
    // A body can be read only once, so each start gets a copy; otherwise the second would find
    // nothing usable.
    match: async (key: string) => kept.get(key)?.clone(),
  })
  // Looks `answer` up at each call, so a test can change it between starts.
  vi.stubGlobal('fetch', async () => answer())
})
afterEach(() => void vi.useRealTimers())

const start = () => settled(loadSettings())

// The patterns match message and cause joined by a space, hence the 503 at the end. That row's
// body is valid: the status alone must rule it out.
test.each<[string, typeof answer, RegExp]>([
  ['is in maintenance', () => new Response(JSON.stringify(example), { status: 503 }), /^Không tải được .* 503$/],
  ['has a page in its place', () => new Response('<h1>Bảo trì</h1>'), /JSON/],
  ['gives settings that lack something', () => new Response('{}'), /thiếu/],
  ['can’t be reached', () => Promise.reject(new TypeError('Failed to fetch')), /^Không tải được/],
  ['is silent', silent, /no answer/],
])('when the web server %s, the last good settings serve, at every start', async (_, trouble, reason) => {
  answer = () => good('first')
  expect(await start()).toEqual({ settings: expect.objectContaining({ platform: 'first' }) })
  answer = trouble
  const last = { settings: expect.objectContaining({ platform: 'first' }), trouble: expect.stringMatching(reason) }
  expect([await start(), await start()]).toEqual([last, last])
})

test('an answer that comes too late serves at the next start', async () => {
  answer = () => good('first')
  await start()
  let come = (_: Response) => {}
  answer = () => new Promise((resolve) => (come = resolve))
  expect((await start())?.settings.platform).toBe('first')
  come(good('second'))
  await pass()
  // With the server silent, 'second' can only come from the cache, where the late answer was put.
  answer = silent
  expect((await start())?.settings.platform).toBe('second')
})

test('a phone that has never had any says what is wrong', async () => {
  answer = () => new Response('', { status: 503 })
  await expect(start()).rejects.toThrow('Không tải được tệp settings.json.')
})
