// Runs one of the commands beside it, on a fresh clone too: node scripts/run.mjs start
import './install.mjs'

const { register } = await import('tsx/esm/api')
register()
await import(`./${process.argv[2]}.ts`)
