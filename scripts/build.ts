import { buildApp } from './buildApp'
import { scriptWeights } from './scriptWeights'

const limits = { start: 100_000, page: 80_000 }

/** Pages that miss their budget. The build says so every time, and fails when they grow beyond this. */
const tolerated: Record<string, number> = { 'whs-picking-checkLetter': 112_000 }

function report(what: string, weight: number, limit: number, most = limit): void {
  const mark = weight > most ? '✗' : weight > limit ? '! over budget:' : '✓'
  console.log(`${mark} ${what}: ${(weight / 1000).toFixed(1)} KB of ${limit / 1000} KB`)
  if (weight > most) process.exitCode = 1
}

const scripts = await buildApp()
console.log('Built into dist. Script, gzipped:')
const { start, pages } = scriptWeights(scripts)
report('start page and home page', start, limits.start)
for (const { name, weight } of pages.sort((one, other) => other.weight - one.weight)) {
  report(`further, for ${name}`, weight, limits.page, tolerated[name])
  if (weight <= limits.page) break
}
