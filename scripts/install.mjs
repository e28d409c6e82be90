// Refuses a Node that is too old, and installs the packages of the lock file where they are missing. Runs before all else:
// JavaScript that such a Node still reads, and no packages.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const read = (path) => JSON.parse(readFileSync(path, 'utf8'))
/** What npm writes last: all that it has installed. */
const installedList = 'node_modules/.package-lock.json'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
const { node } = read('package.json').engines
if (!node.split(' || ').some(includesThisNode)) {
  console.error(`The app needs Node.js ${node}, and this is ${process.versions.node}: install another one.`)
  process.exit(1)
}
if (!installed()) {
  // After Ctrl-C npm would go on for half a minute, and then take away what a start in that time installs.
  const endAtOnce = "process.removeAllListeners('SIGINT');process.kill(process.pid,'SIGINT')"
  const listener = `--import=data:text/javascript,process.on('SIGINT',()=>{${endAtOnce}})`
  console.log('Installing the packages …')
  // With its progress shown, npm 10 never ends without a network.
  const { status } = spawnSync('npm ci --include=dev --no-audit --no-fund --no-progress --loglevel=error', {
    shell: true,
    stdio: 'inherit',
    env: { ...process.env, NODE_OPTIONS: `${process.env.NODE_OPTIONS || ''} ${listener}` },
  })
  // Without a network some releases of npm 10 install nothing and report no failure.
  if (status !== 0 || !existsSync(installedList)) {
    console.error('The packages could not be installed. Does npm reach its registry?')
    process.exit(1)
  }
}

/** Reads the two forms that `engines` uses: ^20.19.0 and >=24. */
function includesThisNode(range) {
  const [, from, major, minor = 0] = /^(\^|>=)(\d+)(?:\.(\d+))?/.exec(range)
  const [thisMajor, thisMinor] = process.versions.node.split('.').map(Number)
  return thisMajor === Number(major) ? thisMinor >= minor : from === '>=' && thisMajor > major
}

/** Every package stands in the version of the lock file, and none is for another system, as in a folder from there. */
function installed() {
  const { glibcVersionRuntime } = process.report.getReport().header
  const system = { os: process.platform, cpu: process.arch, libc: glibcVersionRuntime ? 'glibc' : 'musl' }
  const runsHere = (needs) => Object.keys(system).every((part) => !needs[part] || needs[part].includes(system[part]))
  try {
    const present = read(installedList).packages
    return Object.entries(read('package-lock.json').packages).every(([path, needed]) => {
      if (path === '') return true
      return present[path] ? present[path].version === needed.version && runsHere(needed) : needed.optional
    })
  } catch {
    return false
  }
}
