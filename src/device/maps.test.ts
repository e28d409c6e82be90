/*
 * Runs the maps client with a fake `fetch`, pinning the addresses it builds, how it turns a good
 * reply round, and what failures become.
 */
import { expect, test, vi } from 'vitest'
import { browserMaps } from './maps'

const here = { lat: 10.8, lng: 106.7 }
const there = { lat: 10.9, lng: 106.6 }

test('asks for distances and ways with the longitude first, and reads them back', async () => {
  const routes = [{ geometry: { coordinates: [[106.7, 10.8]] } }]
  // One reply serves both calls, as each reads only its own part of it.
  const send = vi.fn<typeof fetch>(async () => Response.json({ code: 'Ok', distances: [[12.5, null]], routes }))
  const maps = browserMaps('https://routing.test', send)
  expect(await maps.walkingDistances([here], [here, there])).toEqual({
    status: 'OK',
    rows: [{ elements: [{ status: 'OK', distance: { value: 12.5 } }, { status: 'ZERO_RESULTS' }] }],
  })
  expect(await maps.walkingRoute(here, there)).toEqual([here])
  // Origins and destinations share one list: the single origin is 0, so the destinations are 1 and
  // 2.
  expect(send.mock.calls.map(([url]) => url)).toEqual([
    'https://routing.test/table/v1/foot/106.7,10.8;106.7,10.8;106.6,10.9?sources=0&destinations=1;2&annotations=distance',
    'https://routing.test/route/v1/foot/106.7,10.8;106.6,10.9?overview=full&geometries=geojson',
  ])
})

// A 429 is told by its status, so its body needn't be JSON; a 400 is still parsed for its code.
test.each<[string, typeof fetch]>([
  ['OVER_QUERY_LIMIT', async () => new Response('slow down', { status: 429 })],
  ['NoSegment', async () => Response.json({ code: 'NoSegment' }, { status: 400 })],
  ['Không kết nối được với dịch vụ bản đồ.', () => Promise.reject(new TypeError('no network'))],
])('a failure is told as %s, and gives no way', async (status, send) => {
  const maps = browserMaps('https://routing.test', send)
  expect(await maps.walkingDistances([here], [there])).toEqual({ status, rows: [] })
  expect(await maps.walkingRoute(here, there)).toBeNull()
})
