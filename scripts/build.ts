/*
 * Builds the app and prints the gzipped weight of its scripts against a limit. Too much weight
 * sets exit code 1 without stopping, so the remaining weights are still printed.
 */
import { buildApp } from './buildApp'
import { scriptWeights } from './scriptWeights'

/**
 * In bytes; the report counts 1000 to a KB.
 */
const limits = { start: 110_000, page: 90_000 }

function report(what: string, weight: number, limit: number): void {
  console.log(`${weight > limit ? '✗' : '✓'} ${what}: ${(weight / 1000).toFixed(1)} KB of ${limit / 1000} KB`)
  if (weight > limit) process.exitCode = 1
}

const scripts = await buildApp()
console.log('Built into dist. Script, gzipped:')
const { start, pages } = scriptWeights(scripts)
report('start page and home page', start, limits.start)
// Every page that is too heavy, and the heaviest that isn't.
for (const { name, weight } of pages.sort((one, other) => other.weight - one.weight)) {
  report(`further, for ${name}`, weight, limits.page)
  if (weight <= limits.page) break
}
