import { exec, type ExecException } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { promisify } from 'node:util'
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { buildWhenChanged } from '../../scripts/buildApp'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the one Chromium of a test run is reached. */
    chromium: string
  }
}

/** Before the first road: the app is built and one Chromium runs for all of them. */
export default async function setup({ provide }: TestProject) {
  await buildWhenChanged()
  const server = await (findChromium() ? launch() : launch().catch(fetchAndLaunch))
  provide('chromium', server.wsEndpoint())
  return () => server.close()
}

const launch = () =>
  chromium.launchServer({
    executablePath: findChromium(),
    args: [
      // Nothing but this machine can be reached, whatever a page asks for.
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost',
      '--disable-quic',
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      // Drawing through an emulated graphics card costs more than all that the app does.
      '--disable-gpu',
      '--disable-software-rasterizer',
    ],
  })

/** The machine's browser. Where it has none, Playwright takes the one that it fetched itself. */
export function findChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  // The first has no window to draw, which halves what a phone costs.
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome']
  const folders = (process.env.PATH ?? '').split(delimiter)
  return [
    ...names.flatMap((name) => folders.map((folder) => join(folder, name))),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
  ].find(isProgram)
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

async function fetchAndLaunch() {
  console.log('Fetching Chromium for the browser tests …')
  const apt = 'apt-get -qq install --no-install-recommends fonts-dejavu-core'
  const playwright = 'npx playwright-core install --only-shell chromium'
  const ways = [
    // Only Debian itself packs a real Chromium, and an older one has only the whole browser.
    `grep -qx ID=debian /etc/os-release && apt-get -qq update && (${apt} chromium-headless-shell || ${apt} chromium)`,
    // What the browser needs of the system can be there already where root can't install it.
    ...(process.getuid?.() === 0 ? [`${playwright} --with-deps`] : []),
    playwright,
  ]
  try {
    // Not `execSync`: Vitest would show the line above only afterwards.
    await promisify(exec)(`(${ways.join(') || (')})`, { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
    return await launch()
  } catch (error) {
    const { stdout, stderr, message } = error as ExecException
    // Each way that failed has told its reason. The last one will do.
    console.error((stderr || stdout || message).split('\n').slice(-8).join('\n'))
    console.error(
      'The browser tests have no Chromium and could fetch none that runs: install Chrome, or name the program of a Chromium in CHROMIUM.',
    )
    process.exit(1)
  }
}
