import { expect, test, vi } from 'vitest'
import type { DistanceMatrix, Point } from '@/device/maps'
import { testApp } from '@tests/support/testApp'
import { geoCodeHelper } from './geoCodeHelper'

/** Places on a line; a maps service that takes their difference as metres. */
const places = (count: number) =>
  Array.from({ length: count }, (_, Lat) => ({ Lat, Lng: 0, Distances: [] as number[] }))

function withMaps(answer?: Partial<DistanceMatrix> | null) {
  const { app, device } = testApp()
  const ask = vi.fn(async (origins: Point[], destinations: Point[]) => {
    const rows = origins.map(({ lat }) => ({
      elements: destinations.map((to) => ({ status: 'OK', distance: { value: 500 * Math.abs(lat - to.lat) } })),
    }))
    return answer === null ? null : { status: 'OK', rows, ...answer }
  })
  device.maps.walkingDistances = ask
  return { helper: app.use(geoCodeHelper), ask }
}

test.each([
  [3, 3],
  [11, 9],
  [100, 1],
])('of %i places the first %i get their distances', async (count, measured) => {
  const list = await withMaps().helper.calDistanceByLatLng(places(count))
  expect(list.filter(({ Distances }) => Distances.length === count)).toHaveLength(measured)
  expect(list[0]!.Distances.slice(0, 3)).toEqual([0, 0.5, 1])
})

test.each([
  [{ status: 'OVER_QUERY_LIMIT' }, places(2)],
  [
    { rows: [{ elements: [{ status: 'NOT_FOUND' }, { status: 'OK', distance: { value: 1234 } }] }] },
    [{ Lat: 0, Lng: 0, Distances: [0, 1.234] }, places(2)[1]],
  ],
])('an answer of %j gives %j', async (answer, list) => {
  expect(await withMaps(answer).helper.calDistanceByLatLng(places(2))).toEqual(list)
})

test('a refusal rejects with its status', async () => {
  await expect(withMaps({ status: 'REQUEST_DENIED' }).helper.calDistanceByLatLng(places(2))).rejects.toBe(
    'REQUEST_DENIED',
  )
})

test('without a maps service it asks six times, a second apart', async () => {
  vi.useFakeTimers()
  const { helper, ask } = withMaps(null)
  const refused = expect(helper.calDistanceByLatLng(places(2))).rejects.toBe('Không load được google api')
  await vi.advanceTimersByTimeAsync(5000)
  await refused
  expect(ask).toHaveBeenCalledTimes(6)
  vi.useRealTimers()
})
