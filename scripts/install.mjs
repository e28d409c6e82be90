// Installs the packages of the lock file where they are missing. Runs before all else: plain JavaScript, no packages.
import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
if (!installed()) {
  const { status } = spawnSync('npm ci --no-audit --no-fund --loglevel=error', { shell: true, stdio: 'inherit' })
  if (status !== 0) process.exit(1)
}

/** Every package stands in the version of the lock file; one for other systems may be absent. */
function installed() {
  const packages = (path) => JSON.parse(readFileSync(path, 'utf8')).packages
  try {
    const present = packages('node_modules/.package-lock.json')
    return Object.entries(packages('package-lock.json')).every(
      ([path, { version, optional }]) =>
        path === '' || present[path]?.version === version || (optional && !present[path]),
    )
  } catch {
    return false
  }
}
