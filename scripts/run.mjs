// Runs one of the commands beside it, on a fresh clone too: node scripts/run.mjs start
import './install.mjs'

// No top-level `await`: a Node too old for it couldn't even say so.
import('tsx/esm/api').then(({ register }) => {
  register()
  return import(`./${process.argv[2]}.ts`)
})
