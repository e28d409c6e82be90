import type { Point } from '@/device/maps'
import { getDistance } from '@/lib/distance'
import { exact } from '@/lib/exact'

/** Two stops at one place still take the time to get from one to the other. */
const shortestWay = 0.1

export function twoDecimals(value: number): number {
  return Math.round(exact(value * 100)) / 100
}

/** Kilometres from each point to each. What wasn't measured, a whole row or a cell of 0, is estimated. */
export function distanceMatrix(points: Point[], measured: number[][]): number[][] {
  return points.map((from, row) =>
    points.map((to, column) =>
      row === column
        ? 0
        : twoDecimals(measured[row]?.[column] ?? 0) ||
          twoDecimals(getDistance(from.lat, from.lng, to.lat, to.lng)) ||
          shortestWay,
    ),
  )
}

/**
 * Goes from point 0 always to the nearest point that is left, the lowest among equals. Gives the other points in that
 * order, and the length of the way. Despite its name it seeks no shortest way.
 */
export function Dijkstra(matrix: number[][]): { visits: number[]; total: number } {
  const left = new Set([...matrix.keys()].slice(1))
  const visits: number[] = []
  let total = 0
  while (left.size > 0) {
    const ways = matrix[visits.at(-1) ?? 0]!
    const next = [...left].reduce((nearest, point) => (ways[point]! < ways[nearest]! ? point : nearest))
    left.delete(next)
    visits.push(next)
    total += ways[next]!
  }
  return { visits, total: twoDecimals(total) }
}
