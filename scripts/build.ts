import { buildApp } from './buildApp'
import { startWeight } from './startWeight'

const limit = 100_000

await buildApp()
const weight = startWeight()
console.log(
  `Built into dist. Start page and home page load ${(weight / 1000).toFixed(1)} KB of script, gzipped; the limit is ${limit / 1000} KB.`,
)
if (weight >= limit) process.exitCode = 1
