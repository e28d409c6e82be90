// Runs one of the project's commands, as package.json names them. Plain JavaScript without packages, since it
// first installs those of the lock file where they are missing.
import { execSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

process.chdir(new URL('..', import.meta.url).pathname)
if (!installed()) execSync('npm ci --no-audit --no-fund', { stdio: 'inherit' })
const { register } = await import('tsx/esm/api')
register()
await import(`./${process.argv[2]}.ts`)

/** Every package stands in the version of the lock file; one for other systems may be absent. */
function installed() {
  const packages = (path) => JSON.parse(readFileSync(path, 'utf8')).packages
  try {
    const present = packages('node_modules/.package-lock.json')
    return Object.entries(packages('package-lock.json')).every(
      ([path, { version, optional }]) => path === '' || present[path]?.version === version || (optional && !present[path]),
    )
  } catch {
    return false
  }
}
